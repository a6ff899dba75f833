namespace Skeln.Map;

/// <summary>
/// The requests that other classes make to the camera. All durations are in seconds. A request does nothing if the map doesn't have its
/// action.
/// </summary>
public static partial class MapCameraMgr
{
    public static void AddGlobalAction(CameraAction action) => globalActions.Add(action);
    public static void AddLocalAction(CameraAction action) => localActions.Add(action);
    public static T? GetGlobalAction<T>() where T : CameraAction => globalActions.Find<T>();
    public static CameraAction? GetGlobalAction(CameraActionType type) => globalActions.Find(type);
    public static T? GetLocalAction<T>() where T : CameraAction => localActions.Find<T>();

    public static void StopAction(CameraActionType type) => GetGlobalAction(type)?.End();

    /// <summary>Skips the actions after the move to a target for one update.</summary>
    public static void BlockOtherActionsWhenCameraMoveToTarget(bool block) =>
        GetGlobalAction(CameraActionType.MoveToTarget)?.blockOtherActions = block;

    public static void EnableCameraDrag(bool enable) => GetGlobalAction<CameraDrag>()?.TurnOn(enable);

    public static void EnableCameraZoom(bool enable)
    {
        GetGlobalAction<CameraZoomAndPan>()?.on = enable;
        GetGlobalAction<CameraScroll>()?.on = enable;
        GetGlobalAction<CameraMayaZoom>()?.on = enable;
    }

    /// <summary>Enables or disables both dragging and zooming for the player.</summary>
    internal static void EnableGestures(bool enable)
    {
        EnableCameraDrag(enable);
        EnableCameraZoom(enable);
    }

    public static void EnableCameraCollisionCheck(bool enable) => GetGlobalAction<CameraCollisionResolve>()?.EnableCollisionCheck(enable);

    /// <summary>Sets whether the wheel stops zooming at the height limits, and two fingers at the minimum height.</summary>
    public static void SetScrollHeightLimit(bool hasLimit)
    {
        GetGlobalAction<CameraScroll>()?.hasHeightLimit = hasLimit;
        GetGlobalAction<CameraZoomAndPan>()?.hasHeightLimit = hasLimit;
    }

    /// <summary>Limits the camera positions that can be reached by dragging. An empty rectangle removes the limit.</summary>
    public static void SetDragRange(float x, float y, float width, float height) =>
        GetGlobalAction<CameraDrag>()?.SetRange(new(x, y, width, height));

    public static void SetCameraDragBounceRange(float range) => GetGlobalAction<CameraDrag>()?.bounceAreaRange = range;
    public static void SetCameraDragBounceDuration(float duration) => GetGlobalAction<CameraDrag>()?.bounceDuration = duration;
    public static void SetCameraDragBounceMinimumSpeed(float speed) => GetGlobalAction<CameraDrag>()?.bounceMinimumSpeed = speed;

    /// <summary>Reports the minimum camera height for the next update.</summary>
    public static void SetAutoUpdateTargetHeight(float height, CameraAutoUpdateState state) =>
        GetGlobalAction<CameraAutoUpdateHeight>()?.SetMinimumHeight(height, state);

    /// <summary>Lets the camera rise while the view moves away from a city.</summary>
    public static void EnableChangeCameraHeight(
        Vector3 targetCenter, float startDistance, Vector2 cameraHeightRange, Vector2 xzDistanceAndHeightRatioRange,
        Vector2 cameraRisingSpeedRange) =>
        GetGlobalAction<CameraHeightChange>()?.StartMoving(
            targetCenter, startDistance, cameraHeightRange, xzDistanceAndHeightRatioRange, cameraRisingSpeedRange);

    public static void DisableChangeCameraHeight() => GetGlobalAction<CameraHeightChange>()?.StopMoving();
    public static void SetCameraHeightChangeTargetHeight(float height) => GetGlobalAction<CameraHeightChange>()?.SetTargetHeight(height);

    public static void Shake(float duration, float range, float speed) =>
        GetLocalAction<CameraShake>()?.StartShaking(duration, range, speed);

    public static void Shake(float duration, Curve range, Curve speed) =>
        GetLocalAction<CameraShake>()?.StartShaking(duration, range, speed);

    /// <summary>Moves at the current height, then zooms.</summary>
    public static void MoveCameraToTarget(
        Vector3 cameraPos, float moveDuration, float zoomDuration, Action? onReach, bool forceMoving, bool clampToBorder)
    {
        if (GetGlobalAction<CameraMoveToTarget>() is not { } move) return;

        move.StartMoving(cameraPos, moveDuration, zoomDuration, onReach, clampToBorder, forceMoving);
        EnableCameraCollisionCheck(false);
    }

    public static void MoveCameraToTarget(
        float x, float z, float zoom, float moveDuration, float zoomDuration, Action? onReach, bool forceMoving, bool clampToBorder) =>
        MoveCameraToTarget(PositionFor(x, z, HeightOf(zoom)), moveDuration, zoomDuration, onReach, forceMoving, clampToBorder);

    public static void MoveCameraToTarget(
        float x, float z, string cameraSettingName, float moveDuration, float zoomDuration, Action? onReach, bool forceMoving,
        bool clampToBorder) =>
        MoveCameraToTarget(
            PositionFor(x, z, GetCameraHeight(cameraSettingName)), moveDuration, zoomDuration, onReach, forceMoving, clampToBorder);

    /// <summary>Moves at the current height without zooming.</summary>
    public static void MoveCameraToTarget(float x, float z, float duration, Action? onReach, bool forceMoving, bool clampToBorder) =>
        MoveCameraToTarget(PositionFor(x, z, updatedCameraPosition.Y), duration, 0, onReach, forceMoving, clampToBorder);

    public static void MoveCameraToTarget2D(
        float targetX, float targetZ, float targetOrthographicSize, float moveDuration, float zoomDuration, Action? onReach,
        bool forceMoving, bool clampToBorder) =>
        GetGlobalAction<CameraMoveToTarget2D>()?.StartMoving(
            targetX, targetZ, targetOrthographicSize, moveDuration, zoomDuration, onReach, clampToBorder, forceMoving);

    /// <summary>Moves at the current height, then down or up along the line of sight.</summary>
    public static void MoveCameraStraightToTarget(
        float x, float z, string cameraSettingName, float moveDuration, float zoomDuration, Action? onReach, bool clampToBorder)
    {
        if (GetGlobalAction<CameraMoveStraightToTarget>() is not { } move) return;

        move.StartMoving(PositionFor(x, z, GetCameraHeight(cameraSettingName)), moveDuration, zoomDuration, onReach);
        EnableCameraCollisionCheck(false);
    }

    /// <summary>Zooms in place, then moves.</summary>
    public static void MoveCameraToTargetRevHeight(
        float x, float z, float height, float moveDuration, float zoomDuration, Action? onReach) =>
        GetGlobalAction<CameraMoveToTargetRev>()?.StartMoving(PositionFor(x, z, height), moveDuration, zoomDuration, onReach);

    /// <inheritdoc cref="MoveCameraToTargetRevHeight"/>
    public static void MoveCameraToTargetRev(
        float x, float z, string cameraSettingName, float moveDuration, float zoomDuration, Action? onReach) =>
        MoveCameraToTargetRevHeight(x, z, GetCameraHeight(cameraSettingName), moveDuration, zoomDuration, onReach);

    /// <inheritdoc cref="MoveCameraToTargetRevHeight"/>
    public static void MoveCameraToTargetRev(float x, float z, float zoom, float moveDuration, float zoomDuration, Action? onReach) =>
        MoveCameraToTargetRevHeight(x, z, HeightOf(zoom), moveDuration, zoomDuration, onReach);

    public static void StopMovingToTargetRev() => GetGlobalAction<CameraMoveToTargetRev>()?.Stop();

    public static void MoveCameraToTargetInstantly(Vector3 cameraPos, Action? onReach = null) =>
        GetGlobalAction<CameraMoveToTargetInstantly>()?.MoveTo(cameraPos, onReach);

    /// <summary>Places the camera itself above this point. Keeps the height.</summary>
    public static void MoveCameraToTargetInstantly(float x, float z, Action? onReach = null) =>
        MoveCameraToTargetInstantly(new Vector3(x, updatedCameraPosition.Y, z), onReach);

    /// <summary>Makes the camera look at this point. Keeps the height.</summary>
    public static void MoveCameraToTargetLookAtInstantly(float x, float z, Action? onReach = null) =>
        MoveCameraToTargetInstantly(PositionFor(x, z, updatedCameraPosition.Y), onReach);

    /// <summary>Saves the running move, so that it can continue after a change of the camera setting.</summary>
    public static void SaveMoveToTargetState(bool keepOriginalDuration) =>
        GetGlobalAction<CameraMoveToTarget>()?.SaveState(keepOriginalDuration);

    public static void RestoreMoveToTargetState(bool angleChanged) => GetGlobalAction<CameraMoveToTarget>()?.RestoreState(angleChanged);

    /// <summary>Follows a point at the current height. A duration of 0 jumps there at once.</summary>
    public static void StartFollowTarget(float x, float z, float catchDuration) =>
        StartFollowTarget(new Vector3(x, 0, z), catchDuration, updatedCameraPosition.Y);

    public static void StartFollowTarget(Vector3 target, float catchDuration, float lookAtHeight) =>
        GetGlobalAction<CameraFollowTarget>()?.StartFollow(target, catchDuration, lookAtHeight);

    /// <param name="lookAtHeight">0 to keep the current height.</param>
    public static void UpdateFollowTarget(Vector3 target, float lookAtHeight = 0) =>
        GetGlobalAction<CameraFollowTarget>()?.UpdateTarget(target, lookAtHeight);

    public static void UpdateFollowTarget(float x, float z) => UpdateFollowTarget(new(x, 0, z));
    public static void StopFollowTarget() => GetGlobalAction<CameraFollowTarget>()?.Cancel();
    public static bool IsFollowing() => GetGlobalAction<CameraFollowTarget>() is { enabled: true };

    /// <summary>Moves the camera to another height while tilting it.</summary>
    public static void StartCurveZoom(float zDistance, float targetHeight, float targetAngle, float duration, Action? onReach) =>
        GetGlobalAction<CameraCurveZoom>()?.StartZooming(zDistance, targetHeight, targetAngle, duration, onReach);

    internal static void InvokeStartMovingCallback() => CameraStartMoveToTargetCallback?.Invoke();
    internal static void InvokeStartMovingRevCallback() => CameraStartMoveToTargetRevCallback?.Invoke();

    static Vector3 PositionFor(float x, float z, float height) => MapCamera?.PositionFor(new(x, 0, z), height) ?? default;
    static float HeightOf(float zoom) => Map.currentMap?.CalculateCameraHeightFromZoom(zoom) ?? 0;
}
