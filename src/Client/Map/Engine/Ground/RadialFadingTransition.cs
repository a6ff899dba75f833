namespace Skeln.Map;

/// <summary>
/// The jump between the land and the parchment: the camera changes its height and its setting behind a picture of the moment before, which
/// then gives way.
/// </summary>
public sealed class RadialFadingTransition : IGroundLayerLODSwitchTransitionHandler
{
    readonly SceneObject mTemplate;
    readonly RadialFadingTransitionImpl mImpl;
    readonly float mRisingCameraHeight, mFallingCameraHeight;
    readonly string mPaperLODCameraSettingName;
    readonly string mOriginalCameraSettingName = MapCameraMgr.cameraSetting.name;
    readonly bool mKeepOriginalDurationWhenBreakMoving;
    readonly Action<bool>? mOnStartTransitionCallback, mOnFinishTransitionCallback, mOnPreStartTransitionCallback;
    bool mTransitionFinished, mGoesUp;

    /// <summary>The camera stands where the jump leads.</summary>
    bool mHasArrived;

    /// <param name="paperLODCameraSettingName">How the camera looks at the parchment; "" as at the land.</param>
    /// <param name="keepOriginalDurationWhenBreakMoving">A flight that the jump interrupts goes on as long as was planned.</param>
    /// <param name="onStartTransitionCallback">Called, as the others, with whether it goes up.</param>
    public RadialFadingTransition(
        SceneObject template, float risingCameraHeight, float fallingCameraHeight, string paperLODCameraSettingName,
        bool keepOriginalDurationWhenBreakMoving, Action<bool>? onStartTransitionCallback, Action<bool>? onFinishTransitionCallback,
        Action<bool>? onPreStartTransitionCallback)
    {
        mTemplate = template.Clone();
        mTemplate.Active = false;
        mRisingCameraHeight = risingCameraHeight;
        mFallingCameraHeight = fallingCameraHeight;
        mPaperLODCameraSettingName = paperLODCameraSettingName;
        mKeepOriginalDurationWhenBreakMoving = keepOriginalDurationWhenBreakMoving;
        mOnStartTransitionCallback = onStartTransitionCallback;
        mOnFinishTransitionCallback = onFinishTransitionCallback;
        mOnPreStartTransitionCallback = onPreStartTransitionCallback;
        mImpl = MapCameraMgr.MapCameraRoot!.Get<RadialFadingTransitionImpl>();
        mImpl.OnChangeTexture += OnChangeTexture;
        mImpl.OnFinish += OnFinishTransitionImpl;

        // Else the fade would open on bare water.
        var land = MapCameraMgr.MapCameraRoot.Parent?.FindBelow<Land>();
        mImpl.IsWaiting = () => !mHasArrived || land.Alive is { IsComplete: false };
    }

    public void OnDestroy()
    {
        mTemplate.Alive?.Destroy();
        mImpl.OnChangeTexture -= OnChangeTexture;
        mImpl.OnFinish -= OnFinishTransitionImpl;
    }

    public void OnStartTransition(int lastLOD, int curLOD, float forceToCameraHeight, Vector3 newViewCenter)
    {
        mGoesUp = lastLOD < curLOD;
        mTransitionFinished = false;
        mHasArrived = false;
        mOnPreStartTransitionCallback?.Invoke(mGoesUp);
        mImpl.BlitTwoScreenshot();

        // Seen at the other angle, its goal would lie somewhere else.
        MapCameraMgr.StopMovingToTargetRev();
        if (mGoesUp) Rise(forceToCameraHeight > 0 ? forceToCameraHeight : mRisingCameraHeight, newViewCenter);
        else Fall(forceToCameraHeight > 0 ? forceToCameraHeight : mFallingCameraHeight, newViewCenter);

        AllowTouches(false);
        mOnStartTransitionCallback?.Invoke(mGoesUp);
    }

    public void OnFinishTransition(int lastLOD, int curLOD, float forceToCameraHeight)
    {
        AllowTouches(true);
        if (!mGoesUp) mTemplate.Active = false;
        mOnFinishTransitionCallback?.Invoke(mGoesUp);
    }

    public bool UpdateTransition(int lastLOD, int curLOD, float percentage) => mTransitionFinished;

    /// <summary>It is over when the picture has given way.</summary>
    public float GetTransitionDuration() => 0;

    void Rise(float height, Vector3 center)
    {
        Look(mPaperLODCameraSettingName);
        MapCameraMgr.MoveCameraToTargetInstantly(MapCameraMgr.MapCamera!.PositionFor(center, height), () => mHasArrived = true);
    }

    /// <summary>A flight to a place on the land goes on where the jump ends.</summary>
    void Fall(float height, Vector3 center)
    {
        bool isFlying = MapCameraMgr.isMovingToTarget;
        if (isFlying) MapCameraMgr.SaveMoveToTargetState(mKeepOriginalDurationWhenBreakMoving);

        float angle = MapCameraMgr.cameraSetting.rotationXAngle;
        if (mPaperLODCameraSettingName != "") Look(mOriginalCameraSettingName);
        bool angleChanged = MathF.Abs(angle - MapCameraMgr.cameraSetting.rotationXAngle) > .001f;
        if (MapCameraMgr.MapCameraRoot!.Transform.Position.Y <= height)
        {
            mHasArrived = true;
            return;
        }

        MapCameraMgr.MoveCameraToTargetInstantly(MapCameraMgr.MapCamera!.PositionFor(center, height), () =>
        {
            mHasArrived = true;
            if (isFlying) MapCameraMgr.RestoreMoveToTargetState(angleChanged);
        });
    }

    void OnChangeTexture() => mTemplate.Active = mGoesUp;
    void OnFinishTransitionImpl() => mTransitionFinished = true;

    static void Look(string setting)
    {
        if (setting != "") MapCameraMgr.SetActiveCameraSetting(setting);
    }

    static void AllowTouches(bool allow)
    {
        MapCameraMgr.EnableCameraDrag(allow);
        MapCameraMgr.EnableCameraZoom(allow);
    }
}
