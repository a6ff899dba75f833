/*
 * Changes the camera's height first and covers the distance to the target afterwards. StartMoving
 * prepares a path and, if the heights differ, a zoom; GetTargetPosition runs the zoom to its end,
 * replaces the path with one from the height reached, and follows it from the next call on. The
 * shared moving flag stays set throughout and is cleared in OnFinishImpl, which Stop also calls.
 */
namespace Skeln.Map;

/// <summary>Zooms in place, then moves at the new height.</summary>
public sealed class CameraMoveToTargetRev(CameraActionType updateOrder) : ZoomActionBase(updateOrder)
{
    Vector3 endPos;
    float moveDuration;
    CameraPath way;
    bool isZooming;
    Action? onTargetReached;

    /// <summary>Does nothing while this action is already running.</summary>
    public void StartMoving(Vector3 targetPos, float moveDuration, float zoomDuration, Action? onCameraReachTarget)
    {
        if (enabled) return;

        // The last zoom may have been interrupted.
        Init();
        MapCameraMgr.InvokeStartMovingRevCallback();
        endPos = targetPos;
        this.moveDuration = moveDuration;
        onTargetReached = onCameraReachTarget;
        // Followed only if there is no zoom, since the end of a zoom replaces it.
        way = new(mCameraPos, targetPos, CameraMoves.HasArrived(mCameraPos, targetPos) ? 0 : moveDuration);
        isZooming = CameraMoves.NeedZoomCamera(mCameraPos, targetPos, zoomDuration);
        if (isZooming)
            AutoZoomToVDF(MapCameraMgr.cameraSetting.GetCameraDXFFromHeight(targetPos.Y), zoomDuration * 1000);

        MapCameraMgr.isMovingToTarget = true;
        enabled = true;
    }

    /// <summary>Ends a running move early. Calls the request's callback, but not <see cref="CameraAction.finishedCallback"/>.</summary>
    public void Stop()
    {
        if (!enabled) return;

        // Cleared before the callback, so that the callback can start this action again.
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
            // Uses the target's height rather than the one the zoom ended at, which may be off by
            // a rounding error.
            var start = CameraMoves.AtHeight(mCameraPos, endPos.Y);
            way = new(start, endPos, CameraMoves.HasArrived(start, endPos) ? 0 : moveDuration);
        }

        return mCameraPos;
    }

    protected override void OnFinishImpl()
    {
        MapCameraMgr.isMovingToTarget = false;
        onTargetReached?.Invoke();
    }
}
