/*
 * Takes the camera to a target over one or two timed paths, depending on whether the height has to
 * change. StartMoving picks the first path and enables the action, GetTargetPosition takes one
 * step per call and swaps in the second path if there is one, and OnFinishImpl clears the shared
 * moving flag before it calls back.
 */
namespace Skeln.Map;

/// <summary>Moves at the current height, then along the line of sight.</summary>
public sealed class CameraMoveStraightToTarget(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 endPos;
    float zoomDuration;
    CameraPath way;
    bool needsZoom;
    Action? onTargetReached;

    /// <summary>Starts a move. While this action is already running, only restores the player's gestures.</summary>
    public void StartMoving(Vector3 targetPos, float moveDuration, float zoomDuration, Action? onCameraReachTarget)
    {
        CameraMoves.RestoreGestures();
        if (enabled) return;

        var start = MapCameraMgr.updatedCameraPosition;
        endPos = targetPos;
        this.zoomDuration = zoomDuration;
        onTargetReached = onCameraReachTarget;
        needsZoom = CameraMoves.NeedZoomCamera(start, targetPos, zoomDuration);
        way = needsZoom
            ? new(start, CameraMoves.AtHeight(targetPos, start.Y), moveDuration)
            : new(start, targetPos, CameraMoves.HasArrived(start, targetPos) ? 0 : moveDuration);

        MapCameraMgr.isMovingToTarget = true;
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        var position = way.Advance();
        if (!way.IsOver) return position;

        // The target is clamped to the border only here, for the second path. A move without a
        // height change heads for targetPos as given.
        if (needsZoom)
            way = new(position, MapCameraMgr.ClampPosition(endPos, clampBorder: true), zoomDuration);
        else
            isFinished = true;

        // Makes the end of the second path finish the action instead of starting another.
        needsZoom = false;
        return position;
    }

    protected override void OnFinishImpl()
    {
        MapCameraMgr.isMovingToTarget = false;
        onTargetReached?.Invoke();
    }
}
