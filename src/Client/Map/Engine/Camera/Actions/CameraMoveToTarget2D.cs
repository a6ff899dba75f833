/*
 * Carries the camera to a target X and Z at its current height, then changes the orthographic size
 * if that is needed. StartMoving only records the request; Update turns it into a path, and
 * GetTargetPosition then advances first the path and later the zoom. The phase, the elapsed time
 * and the saved border setting are kept in CameraMoveProgress. To resume an interrupted move, call
 * SaveState before RestoreState.
 */
namespace Skeln.Map;

/// <summary>Moves over a map without perspective, then zooms.</summary>
public sealed class CameraMoveToTarget2D(CameraActionType updateOrder) : ZoomActionBase2D(updateOrder)
{
    /// <summary>The last request.</summary>
    public sealed record MoveState(
        float targetX, float targetZ, float targetOrthographicSize, float moveDuration, float zoomDuration,
        Action? cameraReachTargetCallback, bool clampBorder, bool forceMoving);

    readonly CameraMoveProgress progress = new();
    MoveState moveState = new(0, 0, 0, 0, 0, null, false, false);

    /// <inheritdoc cref="CameraMoveToTarget.StartMoving"/>
    public void StartMoving(
        float targetX, float targetZ, float targetOrthoGraphicSize, float moveDuration, float zoomDuration, Action? onCameraReachTarget,
        bool clampBorder, bool forceMoving)
    {
        if (!progress.Request(this, forceMoving)) return;

        moveState = new(
            targetX, targetZ, targetOrthoGraphicSize, moveDuration, zoomDuration, onCameraReachTarget, clampBorder, forceMoving);
    }

    public override void Update(Vector3 currentCameraPos)
    {
        if (progress.State == CameraMoveToTarget.State.Idle) enabled = false;
        if (progress.State != CameraMoveToTarget.State.PrepareMoving) return;

        MapCameraMgr.InvokeStartMovingCallback();
        Init();
        // The path starts where the camera is in this update, not where it was at the request.
        var end = new Vector3(moveState.targetX, currentCameraPos.Y, moveState.targetZ);
        progress.StartMoving(new(currentCameraPos, end, moveState.moveDuration), moveState.clampBorder);
    }

    public override Vector3 GetTargetPosition()
    {
        progress.AdvanceTime();
        if (progress.State == CameraMoveToTarget.State.Zooming)
        {
            if (UpdateZooming()) isFinished = true;
            return MapCameraMgr.updatedCameraPosition;
        }

        if (!progress.Advance(out var position)) return position;

        if (NeedZoomCamera())
        {
            progress.BeginZoom();
            AutoZoomToOrthoSize(moveState.targetOrthographicSize, moveState.zoomDuration * 1000);
        }
        else
        {
            isFinished = true;
        }

        return position;
    }

    public bool NeedZoomCamera() =>
        moveState.zoomDuration != 0 && !Utils.Approximately(GetCurrentCameraOrthoSize(), moveState.targetOrthographicSize);

    /// <inheritdoc cref="CameraMoveToTarget.SaveState"/>
    public void SaveState(bool keepOriginalDuration)
    {
        // With a zoom of 2 and 0.5 spent in the current phase, 1.5 remains. If nothing remains,
        // the result is 0 and the repeated request skips the zoom.
        if (!keepOriginalDuration)
            moveState = moveState with { zoomDuration = progress.GetRemaining(moveState.zoomDuration) };
    }

    public void RestoreState()
    {
        // Copied first, because a move requested during OnFinish would replace moveState.
        var noted = moveState;
        isFinished = true;
        OnFinish();
        StartMoving(
            noted.targetX, noted.targetZ, noted.targetOrthographicSize, moveDuration: 0, noted.zoomDuration,
            noted.cameraReachTargetCallback, noted.clampBorder, forceMoving: true);
    }

    protected override void OnFinishImpl()
    {
        // Must come before the callback, which may request a new move that End would set back to
        // Idle.
        progress.End();
        moveState.cameraReachTargetCallback?.Invoke();
    }
}
