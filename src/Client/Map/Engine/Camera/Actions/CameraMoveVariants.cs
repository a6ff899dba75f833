/*
 * Four actions that bring the camera to a target: over a map without perspective, height first,
 * level and then along the line of sight, or in one jump. In each, a start method stores the
 * request and enables the action, GetTargetPosition returns the next position and sets isFinished
 * at the end, and OnFinishImpl calls the request's callback. Only the 2D move waits for Update to
 * build its path; the others are ready at the request. The three that take time also set
 * MapCameraMgr.isMovingToTarget at the start and clear it in OnFinishImpl.
 */
namespace Skeln.Map;

/// <summary>Moves over a map without perspective, then zooms.</summary>
public sealed class CameraMoveToTarget2D(CameraActionType updateOrder) : ZoomActionBase2D(updateOrder)
{
    /// <summary>The last request.</summary>
    public sealed record MoveState(
        float targetX, float targetZ, float targetOrthographicSize, float moveDuration, float zoomDuration,
        Action? cameraReachTargetCallback, bool clampBorder, bool forceMoving);

    MoveState moveState = new(0, 0, 0, 0, 0, null, false, false);
    CameraMoveToTarget.State state;
    CameraWay way;
    float elapsedTime;
    /// <summary>
    /// Tells the zoom from the path before it. The state remains Moving in both, so the border
    /// setting is put back whichever of them is interrupted.
    /// </summary>
    bool isZooming;
    /// <summary>
    /// The manager's border setting from before the move. It is valid only while the state is
    /// Moving.
    /// </summary>
    bool originalClampBorderValue;

    public void StartMoving(
        float targetX, float targetZ, float targetOrthoGraphicSize, float moveDuration, float zoomDuration, Action? onCameraReachTarget,
        bool clampBorder, bool forceMoving)
    {
        CameraMoves.TakeOver();
        // Runs even if the request is then turned down. Without it, the Update after a forced
        // request would save the interrupted move's border setting as the original one.
        if (state == CameraMoveToTarget.State.Moving) MapCameraMgr.clampBorder = originalClampBorderValue;
        if (enabled && !forceMoving) return;

        moveState = new(
            targetX, targetZ, targetOrthoGraphicSize, moveDuration, zoomDuration, onCameraReachTarget, clampBorder, forceMoving);
        state = CameraMoveToTarget.State.PrepareMoving;
        MapCameraMgr.isMovingToTarget = true;
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos)
    {
        // OnFinishImpl leaves the state Idle, and the next Update disables the action here.
        if (state == CameraMoveToTarget.State.Idle) enabled = false;
        if (state != CameraMoveToTarget.State.PrepareMoving) return;

        MapCameraMgr.InvokeStartMovingCallback();
        Init();
        state = CameraMoveToTarget.State.Moving;
        isZooming = false;
        elapsedTime = 0;

        var end = new Vector3(moveState.targetX, currentCameraPos.Y, moveState.targetZ);
        way = new(currentCameraPos, end, moveState.moveDuration);

        // Has to be read before the next line overwrites it.
        originalClampBorderValue = MapCameraMgr.clampBorder;
        MapCameraMgr.clampBorder = moveState.clampBorder;
    }

    public override Vector3 GetTargetPosition()
    {
        elapsedTime += Clock.Delta;
        if (isZooming)
        {
            if (UpdateZooming()) isFinished = true;
            return MapCameraMgr.updatedCameraPosition;
        }

        var position = way.Advance();
        if (!way.IsOver) return position;

        // Decided on arrival, so it compares the size that the camera has by then, not the one at
        // the request.
        if (NeedZoomCamera())
            Zoom();
        else
            isFinished = true;
        return position;
    }

    /// <summary>
    /// A zoomDuration of exactly 0 means no zoom at all, even if the size differs from the
    /// requested one.
    /// </summary>
    public bool NeedZoomCamera() =>
        moveState.zoomDuration != 0 && !Utils.Approximately(GetCurrentCameraOrthoSize(), moveState.targetOrthographicSize);

    /// <inheritdoc cref="CameraMoveToTarget.SaveState"/>
    public void SaveState(bool keepOriginalDuration)
    {
        // The time counts from the start of the current phase. A zoom of 2 interrupted after 0.5
        // keeps 1.5; a zoom of 1 whose path has already taken 3 keeps 0, and the repeated request
        // then leaves the size alone.
        if (!keepOriginalDuration)
            moveState = moveState with { zoomDuration = MathF.Max(0, moveState.zoomDuration - elapsedTime) };
    }

    public void RestoreState()
    {
        // Kept in a local, because a move requested during OnFinish would replace moveState.
        var noted = moveState;
        isFinished = true;
        OnFinish();
        StartMoving(
            noted.targetX, noted.targetZ, noted.targetOrthographicSize, moveDuration: 0, noted.zoomDuration,
            noted.cameraReachTargetCallback, noted.clampBorder, forceMoving: true);
    }

    protected override void OnFinishImpl()
    {
        // The state must be tested before it becomes Idle, and all of this has to precede the
        // callback, which may request a new move whose state would otherwise be overwritten.
        if (state == CameraMoveToTarget.State.Moving) MapCameraMgr.clampBorder = originalClampBorderValue;
        state = CameraMoveToTarget.State.Idle;
        MapCameraMgr.isMovingToTarget = false;
        moveState.cameraReachTargetCallback?.Invoke();
    }

    void Zoom()
    {
        isZooming = true;
        // Restarts the count, so that SaveState subtracts only time spent zooming.
        elapsedTime = 0;
        AutoZoomToOrthoSize(moveState.targetOrthographicSize, moveState.zoomDuration * 1000);
    }
}

/// <summary>Zooms where it stands, then moves at the new height.</summary>
public sealed class CameraMoveToTargetRev(CameraActionType updateOrder) : ZoomActionBase(updateOrder)
{
    Vector3 endPos;
    float moveDuration;
    CameraWay way;
    bool isZooming;
    Action? cameraReachTarget;

    /// <summary>Ignored while another move is under way.</summary>
    public void StartMoving(Vector3 targetPos, float moveDuration, float zoomDuration, Action? onCameraReachTarget)
    {
        if (enabled) return;

        // The last zoom may have been broken off.
        Init();
        MapCameraMgr.InvokeStartMovingRevCallback();
        endPos = targetPos;
        this.moveDuration = moveDuration;
        cameraReachTarget = onCameraReachTarget;
        // Applies only without a zoom. A target less than 0.01 away gets the duration 0, so the
        // path ends at its first step.
        way = new(mCameraPos, targetPos, CameraMoves.IsThere(mCameraPos, targetPos) ? 0 : moveDuration);
        isZooming = CameraMoves.NeedZoomCamera(mCameraPos, targetPos, zoomDuration);
        if (isZooming)
            AutoZoomToVDF(MapCameraMgr.cameraSetting.GetCameraDXFFromHeight(targetPos.Y), zoomDuration * 1000);

        MapCameraMgr.isMovingToTarget = true;
        enabled = true;
    }

    /// <summary>Ends a running move, for when the camera was put elsewhere.</summary>
    public void Stop()
    {
        if (!enabled) return;

        // Comes before OnFinishImpl, so that a callback that calls StartMoving isn't turned away.
        enabled = false;
        OnFinishImpl();
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        if (!isZooming)
        {
            var position = way.Advance();
            if (way.IsOver) isFinished = true;
            return position;
        }

        if (UpdateZooming())
        {
            isZooming = false;
            // Keeps the view centre but takes the target's height, so the path doesn't inherit a
            // rounding error from the zoom.
            var start = CameraMoves.AtHeight(mCameraPos, endPos.Y);
            way = new(start, endPos, CameraMoves.IsThere(start, endPos) ? 0 : moveDuration);
        }

        return mCameraPos;
    }

    protected override void OnFinishImpl()
    {
        // Cleared before the callback, since a move started there sets the flag again.
        MapCameraMgr.isMovingToTarget = false;
        cameraReachTarget?.Invoke();
    }
}

/// <summary>Moves at the present height, then slides along the line of sight.</summary>
public sealed class CameraMoveStraightToTarget(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 endPos;
    float zoomDuration;
    CameraWay way;
    bool needsZoom;
    Action? cameraReachTarget;

    /// <summary>Ignored while another move is under way.</summary>
    public void StartMoving(Vector3 targetPos, float moveDuration, float zoomDuration, Action? onCameraReachTarget)
    {
        CameraMoves.TakeOver();
        if (enabled) return;

        var start = MapCameraMgr.updatedCameraPosition;
        endPos = targetPos;
        this.zoomDuration = zoomDuration;
        cameraReachTarget = onCameraReachTarget;
        needsZoom = CameraMoves.NeedZoomCamera(start, targetPos, zoomDuration);
        // For a start height of 10 and a target height of 4, the first path stays at 10 and ends
        // where the view centre is already the target's. The second path can then descend without
        // shifting the view.
        way = needsZoom
            ? new(start, CameraMoves.AtHeight(targetPos, start.Y), moveDuration)
            : new(start, targetPos, CameraMoves.IsThere(start, targetPos) ? 0 : moveDuration);

        MapCameraMgr.isMovingToTarget = true;
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        var position = way.Advance();
        if (!way.IsOver) return position;

        // The second path starts where the first ended and leads to the target, clamped to the
        // border.
        if (needsZoom)
            way = new(position, MapCameraMgr.ClampPosition(endPos, clampBorder: true), zoomDuration);
        else
            isFinished = true;

        // Lets the next path that ends finish the action.
        needsZoom = false;
        return position;
    }

    protected override void OnFinishImpl()
    {
        MapCameraMgr.isMovingToTarget = false;
        cameraReachTarget?.Invoke();
    }
}

/// <summary>Jumps to the target.</summary>
public sealed class CameraMoveToTargetInstantly(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 endPos;
    Action? cameraReachTarget;

    /// <summary>Moves the camera to a place. If there are several requests in a frame, the first counts.</summary>
    public void MoveTo(Vector3 targetPos, Action? onCameraReachTarget)
    {
        // A request that arrives before the jump is done is dropped along with its callback.
        if (enabled) return;

        endPos = targetPos;
        cameraReachTarget = onCameraReachTarget;
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        isFinished = true;
        return endPos;
    }

    protected override void OnFinishImpl() => cameraReachTarget?.Invoke();
}
