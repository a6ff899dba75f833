namespace Skeln.Map;

/// <summary>
/// The jump between the land and the parchment. The camera changes its height and setting behind a screenshot of the previous view, which
/// then gives way to the new one.
/// </summary>
public sealed class RadialFadingTransition : IGroundLayerLODSwitchTransitionHandler
{
    readonly SceneObject parchment;
    readonly RadialFadingTransitionImpl impl;
    readonly float risingCameraHeight, fallingCameraHeight;
    readonly string paperLODCameraSettingName;
    readonly string originalCameraSettingName = MapCameraMgr.cameraSetting.name;
    readonly bool keepOriginalDurationWhenBreakMoving;
    readonly Action<bool>? onStartTransitionCallback;
    readonly Action<bool>? onFinishTransitionCallback;
    readonly Action<bool>? onPreStartTransitionCallback;

    bool transitionFinished;
    bool isRising;

    /// <summary>Whether the camera has reached the target of the jump.</summary>
    bool hasArrived;

    /// <param name="paperLODCameraSettingName">The camera setting for the parchment; "" to keep that of the land.</param>
    /// <param name="keepOriginalDurationWhenBreakMoving">Whether the zoom of a flight that is interrupted by a jump down gets its full
    /// duration again.</param>
    /// <param name="onStartTransitionCallback">Like the other callbacks, it receives true if the jump goes up.</param>
    public RadialFadingTransition(
        SceneObject parchment, float risingCameraHeight, float fallingCameraHeight, string paperLODCameraSettingName,
        bool keepOriginalDurationWhenBreakMoving, Action<bool>? onStartTransitionCallback, Action<bool>? onFinishTransitionCallback,
        Action<bool>? onPreStartTransitionCallback)
    {
        this.parchment = parchment.Clone();
        this.parchment.Active = false;
        this.risingCameraHeight = risingCameraHeight;
        this.fallingCameraHeight = fallingCameraHeight;
        this.paperLODCameraSettingName = paperLODCameraSettingName;
        this.keepOriginalDurationWhenBreakMoving = keepOriginalDurationWhenBreakMoving;
        this.onStartTransitionCallback = onStartTransitionCallback;
        this.onFinishTransitionCallback = onFinishTransitionCallback;
        this.onPreStartTransitionCallback = onPreStartTransitionCallback;

        impl = MapCameraMgr.MapCameraRoot!.Get<RadialFadingTransitionImpl>();
        impl.OnChangeTexture += OnChangeTexture;
        impl.OnFinish += OnFinishTransitionImpl;

        // The fade waits for the land. Otherwise it would reveal bare water.
        var land = MapCameraMgr.MapCameraRoot.Parent?.FindBelow<Land>();
        impl.IsWaiting = () => !hasArrived || land.Alive is { IsComplete: false };
    }

    /// <summary>The target of the next upward jump; null to use the one passed when the jump starts.</summary>
    public Vector3? NextCenter { get; set; }

    public void OnDestroy()
    {
        parchment.Alive?.Destroy();
        impl.OnChangeTexture -= OnChangeTexture;
        impl.OnFinish -= OnFinishTransitionImpl;
    }

    public void OnStartTransition(int lastLOD, int curLOD, float forceToCameraHeight, Vector3 newViewCenter)
    {
        isRising = lastLOD < curLOD;
        transitionFinished = false;
        hasArrived = false;
        onPreStartTransitionCallback?.Invoke(isRising);
        impl.BlitTwoScreenshot();

        // The camera's angle changes, so a flight that zooms first and then moves would end over the wrong place.
        MapCameraMgr.StopMovingToTargetRev();

        float usualHeight = isRising ? risingCameraHeight : fallingCameraHeight;
        float height = forceToCameraHeight > 0 ? forceToCameraHeight : usualHeight;
        if (isRising)
            Rise(height, newViewCenter);
        else
            Fall(height, newViewCenter);

        MapCameraMgr.EnableGestures(false);
        onStartTransitionCallback?.Invoke(isRising);
    }

    public void OnFinishTransition(int lastLOD, int curLOD, float forceToCameraHeight)
    {
        MapCameraMgr.EnableGestures(true);
        if (!isRising) parchment.Active = false;
        onFinishTransitionCallback?.Invoke(isRising);
    }

    public bool UpdateTransition(int lastLOD, int curLOD, float percentage) => transitionFinished;

    /// <summary>0, because the transition ends when the screenshot has disappeared.</summary>
    public float GetTransitionDuration() => 0;

    void Rise(float height, Vector3 center)
    {
        ApplySetting(paperLODCameraSettingName);
        center = NextCenter ?? center;
        NextCenter = null;
        MapCameraMgr.MoveCameraToTargetInstantly(MapCameraMgr.MapCamera!.PositionFor(center, height), () => hasArrived = true);
    }

    /// <summary>Goes down to the land. A flight that was in progress continues from there.</summary>
    void Fall(float height, Vector3 center)
    {
        bool isFlying = MapCameraMgr.isMovingToTarget;
        if (isFlying) MapCameraMgr.SaveMoveToTargetState(keepOriginalDurationWhenBreakMoving);

        float angleBefore = MapCameraMgr.cameraSetting.rotationXAngle;
        if (paperLODCameraSettingName != "") ApplySetting(originalCameraSettingName);
        bool angleChanged = MathF.Abs(angleBefore - MapCameraMgr.cameraSetting.rotationXAngle) > .001f;

        float now = MapCameraMgr.MapCameraRoot!.Transform.Position.Y;
        bool isThere = now <= height && !angleChanged;
        if (isThere)
        {
            hasArrived = true;
            return;
        }

        var target = MapCameraMgr.MapCamera!.PositionFor(center, MathF.Min(now, height));
        MapCameraMgr.MoveCameraToTargetInstantly(target, () =>
        {
            hasArrived = true;
            if (isFlying) MapCameraMgr.RestoreMoveToTargetState(angleChanged);
        });
    }

    void OnChangeTexture() => parchment.Active = isRising;
    void OnFinishTransitionImpl() => transitionFinished = true;

    static void ApplySetting(string setting)
    {
        if (setting != "") MapCameraMgr.SetActiveCameraSetting(setting);
    }
}
