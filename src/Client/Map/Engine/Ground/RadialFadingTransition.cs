namespace Skeln.Map;

/// <summary>
/// The jump between the land and the parchment: the camera changes its height and its setting behind a picture of the moment before, which
/// then gives way.
/// </summary>
public sealed class RadialFadingTransition : IGroundLayerLODSwitchTransitionHandler
{
    readonly SceneObject template;
    readonly RadialFadingTransitionImpl impl;
    readonly float risingCameraHeight, fallingCameraHeight;
    readonly string paperLODCameraSettingName;
    readonly string originalCameraSettingName = MapCameraMgr.cameraSetting.name;
    readonly bool keepOriginalDurationWhenBreakMoving;
    readonly Action<bool>? onStartTransitionCallback, onFinishTransitionCallback, onPreStartTransitionCallback;
    bool transitionFinished, goesUp;

    /// <summary>The camera stands where the jump leads.</summary>
    bool hasArrived;

    /// <param name="paperLODCameraSettingName">How the camera looks at the parchment; "" as at the land.</param>
    /// <param name="keepOriginalDurationWhenBreakMoving">A flight that the jump interrupts goes on as long as was planned.</param>
    /// <param name="onStartTransitionCallback">Called, as the others, with whether it goes up.</param>
    public RadialFadingTransition(
        SceneObject template, float risingCameraHeight, float fallingCameraHeight, string paperLODCameraSettingName,
        bool keepOriginalDurationWhenBreakMoving, Action<bool>? onStartTransitionCallback, Action<bool>? onFinishTransitionCallback,
        Action<bool>? onPreStartTransitionCallback)
    {
        this.template = template.Clone();
        this.template.Active = false;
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

        // Else the fade would open on bare water.
        var land = MapCameraMgr.MapCameraRoot.Parent?.FindBelow<Land>();
        impl.IsWaiting = () => !hasArrived || land.Alive is { IsComplete: false };
    }

    /// <summary>Over which the next jump upwards ends; null to stay over the same place.</summary>
    public Vector3? NextCenter { get; set; }

    public void OnDestroy()
    {
        template.Alive?.Destroy();
        impl.OnChangeTexture -= OnChangeTexture;
        impl.OnFinish -= OnFinishTransitionImpl;
    }

    public void OnStartTransition(int lastLOD, int curLOD, float forceToCameraHeight, Vector3 newViewCenter)
    {
        goesUp = lastLOD < curLOD;
        transitionFinished = false;
        hasArrived = false;
        onPreStartTransitionCallback?.Invoke(goesUp);
        impl.BlitTwoScreenshot();

        // Seen at the other angle, its goal would lie somewhere else.
        MapCameraMgr.StopMovingToTargetRev();
        if (goesUp) Rise(forceToCameraHeight > 0 ? forceToCameraHeight : risingCameraHeight, newViewCenter);
        else Fall(forceToCameraHeight > 0 ? forceToCameraHeight : fallingCameraHeight, newViewCenter);

        AllowTouches(false);
        onStartTransitionCallback?.Invoke(goesUp);
    }

    public void OnFinishTransition(int lastLOD, int curLOD, float forceToCameraHeight)
    {
        AllowTouches(true);
        if (!goesUp) template.Active = false;
        onFinishTransitionCallback?.Invoke(goesUp);
    }

    public bool UpdateTransition(int lastLOD, int curLOD, float percentage) => transitionFinished;

    /// <summary>It is over when the picture has given way.</summary>
    public float GetTransitionDuration() => 0;

    void Rise(float height, Vector3 center)
    {
        Look(paperLODCameraSettingName);
        center = NextCenter ?? center;
        NextCenter = null;
        MapCameraMgr.MoveCameraToTargetInstantly(MapCameraMgr.MapCamera!.PositionFor(center, height), () => hasArrived = true);
    }

    /// <summary>A flight to a place on the land goes on where the jump ends.</summary>
    void Fall(float height, Vector3 center)
    {
        bool isFlying = MapCameraMgr.isMovingToTarget;
        if (isFlying) MapCameraMgr.SaveMoveToTargetState(keepOriginalDurationWhenBreakMoving);

        float angle = MapCameraMgr.cameraSetting.rotationXAngle;
        if (paperLODCameraSettingName != "") Look(originalCameraSettingName);
        bool angleChanged = MathF.Abs(angle - MapCameraMgr.cameraSetting.rotationXAngle) > .001f;
        float now = MapCameraMgr.MapCameraRoot!.Transform.Position.Y;
        if (now <= height && !angleChanged)
        {
            hasArrived = true;
            return;
        }

        MapCameraMgr.MoveCameraToTargetInstantly(MapCameraMgr.MapCamera!.PositionFor(center, MathF.Min(now, height)), () =>
        {
            hasArrived = true;
            if (isFlying) MapCameraMgr.RestoreMoveToTargetState(angleChanged);
        });
    }

    void OnChangeTexture() => template.Active = goesUp;
    void OnFinishTransitionImpl() => transitionFinished = true;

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
