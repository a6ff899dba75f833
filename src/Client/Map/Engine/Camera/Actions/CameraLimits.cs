namespace Skeln.Map;

/// <summary>Where the camera is, for the lowest height that it may go to.</summary>
public enum CameraAutoUpdateState { InCityRange, InTransitionRange, InWorld }

/// <summary>Sets the lowest height from what the cities ask for. They ask anew in every frame.</summary>
public sealed class CameraAutoUpdateHeight : CameraAction
{
    Vector3 mCurrentCameraPos;
    bool mIsInCityRange;
    float? mMinimumTransitionHeight;

    public CameraAutoUpdateHeight(CameraActionType updateOrder) : base(updateOrder) => ignoreAxis = true;

    /// <summary>Of several cities the one that lets the camera lowest counts.</summary>
    public void SetMinimumHeight(float height, CameraAutoUpdateState state)
    {
        mIsInCityRange |= state == CameraAutoUpdateState.InCityRange;
        if (state == CameraAutoUpdateState.InTransitionRange && height != 0)
            mMinimumTransitionHeight = MathF.Min(height, mMinimumTransitionHeight ?? height);
    }

    public override void Update(Vector3 currentCameraPos)
    {
        mCurrentCameraPos = currentCameraPos;
        if (mMinimumTransitionHeight != null) enabled = true;

        var setting = MapCameraMgr.cameraSetting;
        MapCameraMgr.currentMinimumHeight = mIsInCityRange
            ? setting.cameraMinHeight
            : mMinimumTransitionHeight ?? setting.cameraWorldMapMinHeight;
    }

    public override void PostUpdate()
    {
        mIsInCityRange = false;
        mMinimumTransitionHeight = null;
    }

    public override Vector3 GetTargetPosition() => mCurrentCameraPos;
}

/// <summary>Brings the camera to another height while it tilts.</summary>
public sealed class CameraCurveZoom(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 mStartPos, mEndPos;
    float mTime, mDuration;
    Curve mAngleCurve = new();
    Action? mOnReachTarget;

    /// <summary>Dropped while one is under way.</summary>
    /// <param name="targetAngle">How far the camera looks down at the end, in degrees.</param>
    public void StartZooming(float zDistance, float targetHeight, float targetAngle, float duration, Action? onReachTarget)
    {
        if (enabled) return;

        mStartPos = MapCameraMgr.updatedCameraPosition;
        mEndPos = new(mStartPos.X, targetHeight, mStartPos.Z + zDistance);
        (mTime, mDuration, mOnReachTarget) = (0, duration, onReachTarget);
        mAngleCurve = new(new CurveKey(0, MapCameraMgr.MapCameraRoot!.Transform.Euler.X), new CurveKey(duration, targetAngle));
        enabled = true;
    }

    public override void Update(Vector3 currentCameraPos) { }

    public override Vector3 GetTargetPosition()
    {
        mTime = MathF.Min(mTime + Clock.Delta, mDuration);
        MapCameraMgr.MapCameraRoot!.Transform.Euler = new(mAngleCurve.At(mTime), 0, 0);
        if (mTime < mDuration) return Vector3.Lerp(mStartPos, mEndPos, mTime / mDuration);

        isFinished = true;
        return mEndPos;
    }

    protected override void OnFinishImpl() => mOnReachTarget?.Invoke();
}
