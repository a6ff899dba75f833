namespace Skeln.Map;

/// <summary>For maps without perspective: moves, then shows more or less.</summary>
public sealed class CameraMoveToTarget2D(CameraActionType updateOrder) : ZoomActionBase2D(updateOrder)
{
    /// <summary>The last request.</summary>
    public sealed record MoveState(
        float targetX, float targetZ, float targetOrthographicSize, float moveDuration, float zoomDuration, Action? cameraReachTargetCallback,
        bool clampBorder, bool forceMoving);

    MoveState mMoveState = new(0, 0, 0, 0, 0, null, false, false);
    CameraMoveToTarget.State mState;
    CameraWay mWay;
    float mElapsedTime;
    bool mIsZooming, mOriginalClampBorderValue;

    public void StartMoving(
        float targetX, float targetZ, float targetOrthoGraphicSize, float moveDuration, float zoomDuration, Action? onCameraReachTarget,
        bool clampBorder, bool forceMoving)
    {
        CameraMoves.TakeOver();
        if (mState == CameraMoveToTarget.State.Moving) MapCameraMgr.clampBorder = mOriginalClampBorderValue;
        if (enabled && !forceMoving) return;

        mMoveState = new(targetX, targetZ, targetOrthoGraphicSize, moveDuration, zoomDuration, onCameraReachTarget, clampBorder, forceMoving);
        mState = CameraMoveToTarget.State.PrepareMoving;
        MapCameraMgr.isMovingToTarget = true;
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos)
    {
        if (mState == CameraMoveToTarget.State.Idle) enabled = false;
        if (mState != CameraMoveToTarget.State.PrepareMoving) return;

        MapCameraMgr.InvokeStartMovingCallback();
        Init();
        mState = CameraMoveToTarget.State.Moving;
        mIsZooming = false;
        mElapsedTime = 0;
        mWay = new(currentCameraPos, new(mMoveState.targetX, currentCameraPos.Y, mMoveState.targetZ), mMoveState.moveDuration);
        mOriginalClampBorderValue = MapCameraMgr.clampBorder;
        MapCameraMgr.clampBorder = mMoveState.clampBorder;
    }

    public override Vector3 GetTargetPosition()
    {
        mElapsedTime += Clock.Delta;
        if (mIsZooming)
        {
            if (UpdateZooming()) isFinished = true;
            return MapCameraMgr.updatedCameraPosition;
        }

        var position = mWay.Advance();
        if (!mWay.IsOver) return position;

        if (NeedZoomCamera()) Zoom();
        else isFinished = true;
        return position;
    }

    public bool NeedZoomCamera() =>
        mMoveState.zoomDuration != 0 && !Utils.Approximately(GetCurrentCameraOrthoSize(), mMoveState.targetOrthographicSize);

    /// <inheritdoc cref="CameraMoveToTarget.SaveState"/>
    public void SaveState(bool keepOriginalDuration)
    {
        if (!keepOriginalDuration)
            mMoveState = mMoveState with { zoomDuration = MathF.Max(0, mMoveState.zoomDuration - mElapsedTime) };
    }

    public void RestoreState()
    {
        var (x, z, size, _, zoomDuration, callback, clampBorder, _) = mMoveState;
        isFinished = true;
        OnFinish();
        StartMoving(x, z, size, 0, zoomDuration, callback, clampBorder, forceMoving: true);
    }

    protected override void OnFinishImpl()
    {
        if (mState == CameraMoveToTarget.State.Moving) MapCameraMgr.clampBorder = mOriginalClampBorderValue;
        mState = CameraMoveToTarget.State.Idle;
        MapCameraMgr.isMovingToTarget = false;
        mMoveState.cameraReachTargetCallback?.Invoke();
    }

    void Zoom()
    {
        mIsZooming = true;
        mElapsedTime = 0;
        AutoZoomToOrthoSize(mMoveState.targetOrthographicSize, mMoveState.zoomDuration * 1000);
    }
}

/// <summary>Zooms where it stands, then moves at the new height.</summary>
public sealed class CameraMoveToTargetRev(CameraActionType updateOrder) : ZoomActionBase(updateOrder)
{
    Vector3 mEndPos;
    float mMoveDuration;
    CameraWay mWay;
    bool mIsZooming;
    Action? mCameraReachTarget;

    /// <summary>Dropped while one is under way.</summary>
    public void StartMoving(Vector3 targetPos, float moveDuration, float zoomDuration, Action? onCameraReachTarget)
    {
        if (enabled) return;

        Reset();
        MapCameraMgr.InvokeStartMovingRevCallback();
        (mEndPos, mMoveDuration, mCameraReachTarget) = (targetPos, moveDuration, onCameraReachTarget);
        mWay = new(mCameraPos, targetPos, moveDuration);
        mIsZooming = CameraMoves.NeedZoomCamera(mCameraPos, targetPos, zoomDuration);
        if (mIsZooming) AutoZoomToVDF(MapCameraMgr.cameraSetting.GetCameraDXFFromHeight(targetPos.Y), zoomDuration * 1000);

        MapCameraMgr.isMovingToTarget = true;
        enabled = true;
    }

    /// <summary>The camera is elsewhere now.</summary>
    public void Stop()
    {
        if (!enabled) return;

        enabled = false;
        OnFinishImpl();
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        if (!mIsZooming)
        {
            var position = mWay.Advance();
            if (mWay.IsOver) isFinished = true;
            return position;
        }

        if (UpdateZooming())
        {
            mIsZooming = false;
            mWay = new(CameraMoves.AtHeight(mCameraPos, mEndPos.Y), mEndPos, mMoveDuration);
        }

        return mCameraPos;
    }

    protected override void OnFinishImpl()
    {
        MapCameraMgr.isMovingToTarget = false;
        mCameraReachTarget?.Invoke();
    }
}

/// <summary>Moves at the present height, then slides along the line of sight.</summary>
public sealed class CameraMoveStraightToTarget(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 mEndPos;
    float mZoomDuration;
    CameraWay mWay;
    bool mNeedsZoom;
    Action? mCameraReachTarget;

    /// <summary>Dropped while one is under way.</summary>
    public void StartMoving(Vector3 targetPos, float moveDuration, float zoomDuration, Action? onCameraReachTarget)
    {
        CameraMoves.TakeOver();
        if (enabled) return;

        var start = MapCameraMgr.updatedCameraPosition;
        (mEndPos, mZoomDuration, mCameraReachTarget) = (targetPos, zoomDuration, onCameraReachTarget);
        mNeedsZoom = CameraMoves.NeedZoomCamera(start, targetPos, zoomDuration);
        mWay = new(start, mNeedsZoom ? CameraMoves.AtHeight(targetPos, start.Y) : targetPos, moveDuration);

        MapCameraMgr.isMovingToTarget = true;
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        var position = mWay.Advance();
        if (!mWay.IsOver) return position;

        if (mNeedsZoom) mWay = new(position, MapCameraMgr.ClampPosition(mEndPos, clampBorder: true), mZoomDuration);
        else isFinished = true;
        mNeedsZoom = false;
        return position;
    }

    protected override void OnFinishImpl()
    {
        MapCameraMgr.isMovingToTarget = false;
        mCameraReachTarget?.Invoke();
    }
}

/// <summary>Jumps.</summary>
public sealed class CameraMoveToTargetInstantly(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 mEndPos;
    Action? mCameraReachTarget;

    /// <summary>The first request of a frame counts.</summary>
    public void MoveTo(Vector3 targetPos, Action? onCameraReachTarget)
    {
        if (enabled) return;

        (mEndPos, mCameraReachTarget) = (targetPos, onCameraReachTarget);
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        isFinished = true;
        return mEndPos;
    }

    protected override void OnFinishImpl() => mCameraReachTarget?.Invoke();
}
