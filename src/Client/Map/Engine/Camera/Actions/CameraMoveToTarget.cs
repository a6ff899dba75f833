namespace Skeln.Map;

/// <summary>Moves at the current height until the target is in the centre of the view, then zooms.</summary>
public sealed class CameraMoveToTarget(CameraActionType updateOrder) : ZoomActionBase(updateOrder)
{
    public enum State { Idle, PrepareMoving, Moving, Zooming }

    /// <summary>The last request.</summary>
    public sealed record MoveState(
        Vector3 targetPos, float moveDuration, float zoomDuration, Action? cameraReachTargetCallback, bool clampBorder, bool forceMoving);

    readonly CameraMoveProgress progress = new();
    MoveState moveState = new(default, 0, 0, null, false, false);
    Vector3 startPos;
    bool needsZoom;

    /// <summary>
    /// Starts a move. While this action is already running, a request that isn't forced only restores the gestures and the border setting.
    /// </summary>
    public void StartMoving(
        Vector3 targetPos, float moveDuration, float zoomDuration, Action? onCameraReachTarget, bool clampBorder, bool forceMoving)
    {
        if (!progress.Request(this, forceMoving)) return;

        moveState = new(targetPos, moveDuration, zoomDuration, onCameraReachTarget, clampBorder, forceMoving);
        startPos = MapCameraMgr.updatedCameraPosition;
        needsZoom = CameraMoves.NeedZoomCamera(startPos, targetPos, zoomDuration);
    }

    public override void Update(Vector3 currentCameraPos)
    {
        if (progress.State == State.Idle) enabled = false;
        if (progress.State != State.PrepareMoving) return;

        MapCameraMgr.InvokeStartMovingCallback();
        Init();
        var end = needsZoom ? CameraMoves.AtHeight(moveState.targetPos, startPos.Y) : moveState.targetPos;
        progress.StartMoving(new(startPos, end, moveState.moveDuration), moveState.clampBorder);
    }

    public override Vector3 GetTargetPosition()
    {
        progress.AdvanceTime();
        if (progress.State == State.Zooming) return UpdateZooming() ? EndAt(mCameraPos) : mCameraPos;
        if (CameraMoves.HasArrived(startPos, moveState.targetPos)) return EndAt(moveState.targetPos);
        if (!progress.Advance(out var position)) return position;
        if (!needsZoom) return EndAt(position);

        progress.BeginZoom();
        AutoZoomToVDF(MapCameraMgr.cameraSetting.GetCameraDXFFromHeight(moveState.targetPos.Y), moveState.zoomDuration * 1000);
        return position;
    }

    /// <summary>Prepares the last request for <see cref="RestoreState"/>. Without it, the zoom keeps its original duration.</summary>
    /// <param name="keepOriginalDuration">If false, the time that the current phase has taken so far is subtracted from the zoom.</param>
    public void SaveState(bool keepOriginalDuration)
    {
        if (!keepOriginalDuration)
            moveState = moveState with { zoomDuration = progress.GetRemaining(moveState.zoomDuration) };
    }

    /// <summary>Repeats the last request, without any callback for the interruption. Only the zoom takes time.</summary>
    /// <param name="changeAngle">Whether the camera's angle has changed. It must have looked straight down before, since the target is
    /// assumed to be right below the requested position.</param>
    public void RestoreState(bool changeAngle)
    {
        isFinished = true;
        progress.End();

        var noted = moveState;
        var target = noted.targetPos;
        if (changeAngle) target = MapCameraMgr.MapCamera!.PositionFor(target with { Y = 0 }, target.Y);
        StartMoving(
            target, moveDuration: 0, noted.zoomDuration, noted.cameraReachTargetCallback, noted.clampBorder, forceMoving: true);
    }

    protected override void OnFinishImpl()
    {
        progress.End();
        moveState.cameraReachTargetCallback?.Invoke();
    }

    /// <summary>
    /// Finishes the move. Applies the move's border setting here, because the usual one is restored before the last step is taken.
    /// </summary>
    Vector3 EndAt(Vector3 position)
    {
        isFinished = true;
        return MapCameraMgr.ClampPosition(position, moveState.clampBorder);
    }
}
