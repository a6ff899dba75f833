namespace Skeln.Map;

/// <summary>Moves at the present height to where the target lies in the middle, then zooms.</summary>
public sealed class CameraMoveToTarget(CameraActionType updateOrder) : ZoomActionBase(updateOrder)
{
    public enum State { Idle, PrepareMoving, Moving }

    /// <summary>The last request.</summary>
    public sealed record MoveState(
        Vector3 targetPos, float moveDuration, float zoomDuration, Action? cameraReachTargetCallback, bool clampBorder, bool forceMoving);

    MoveState moveState = new(default, 0, 0, null, false, false);
    State state;
    CameraWay way;
    Vector3 startPos;
    float elapsedTime;
    bool needsZoom;
    bool isZooming;
    bool originalClampBorderValue;

    /// <summary>Begins to move. Ignored while another move is under way, unless it is forced.</summary>
    public void StartMoving(
        Vector3 targetPos, float moveDuration, float zoomDuration, Action? onCameraReachTarget, bool clampBorder, bool forceMoving)
    {
        CameraMoves.TakeOver();
        if (state == State.Moving) MapCameraMgr.clampBorder = originalClampBorderValue;
        if (enabled && !forceMoving) return;

        moveState = new(targetPos, moveDuration, zoomDuration, onCameraReachTarget, clampBorder, forceMoving);
        startPos = MapCameraMgr.updatedCameraPosition;
        needsZoom = CameraMoves.NeedZoomCamera(startPos, targetPos, zoomDuration);
        state = State.PrepareMoving;
        MapCameraMgr.isMovingToTarget = true;
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos)
    {
        if (state == State.Idle) enabled = false;
        if (state != State.PrepareMoving) return;

        MapCameraMgr.InvokeStartMovingCallback();
        Init();
        state = State.Moving;
        isZooming = false;
        elapsedTime = 0;

        var end = needsZoom ? CameraMoves.AtHeight(moveState.targetPos, startPos.Y) : moveState.targetPos;
        way = new(startPos, end, moveState.moveDuration);

        originalClampBorderValue = MapCameraMgr.clampBorder;
        MapCameraMgr.clampBorder = moveState.clampBorder;
    }

    public override Vector3 GetTargetPosition()
    {
        elapsedTime += Clock.Delta;
        if (isZooming) return UpdateZooming() ? EndAt(mCameraPos) : mCameraPos;
        if (CameraMoves.IsThere(startPos, moveState.targetPos)) return EndAt(moveState.targetPos);

        var position = way.Advance();
        if (!way.IsOver) return position;
        if (!needsZoom) return EndAt(position);

        Zoom();
        return position;
    }

    /// <summary>Notes the running move for <see cref="RestoreState"/>.</summary>
    /// <param name="keepOriginalDuration">If false, the time that it has taken comes off its zoom.</param>
    public void SaveState(bool keepOriginalDuration)
    {
        if (!keepOriginalDuration)
            moveState = moveState with { zoomDuration = MathF.Max(0, moveState.zoomDuration - elapsedTime) };
    }

    /// <summary>Goes on with the noted move from here, without telling anybody of the interruption.</summary>
    /// <param name="changeAngle">Whether the camera looks down at another angle now, so that it sees the target from elsewhere.</param>
    public void RestoreState(bool changeAngle)
    {
        isFinished = true;
        Finish(restoreState: true);

        var noted = moveState;
        var target = noted.targetPos;
        if (changeAngle) target = MapCameraMgr.MapCamera!.PositionFor(target with { Y = 0 }, target.Y);
        StartMoving(
            target, moveDuration: 0, noted.zoomDuration, noted.cameraReachTargetCallback, noted.clampBorder, forceMoving: true);
    }

    protected override void OnFinishImpl() => Finish(restoreState: false);

    /// <summary>Finishes the move. Its border is kept here, since the usual one counts again before the last step is taken.</summary>
    Vector3 EndAt(Vector3 position)
    {
        isFinished = true;
        return MapCameraMgr.ClampPosition(position, moveState.clampBorder);
    }

    void Zoom()
    {
        isZooming = true;
        elapsedTime = 0;
        AutoZoomToVDF(MapCameraMgr.cameraSetting.GetCameraDXFFromHeight(moveState.targetPos.Y), moveState.zoomDuration * 1000);
    }

    void Finish(bool restoreState)
    {
        bool isUnderWay = state == State.Moving;
        state = State.Idle;
        MapCameraMgr.isMovingToTarget = false;
        if (isUnderWay) MapCameraMgr.clampBorder = originalClampBorderValue;
        if (!restoreState) moveState.cameraReachTargetCallback?.Invoke();
    }
}
