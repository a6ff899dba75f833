namespace Skeln.Map;

[Flags]
public enum CameraMoveAxis { None, Horizontal, Vertical, All }

/// <summary>The kinds of actions. Their numbers are the order in which they run.</summary>
public enum CameraActionType
{
    CurveZoom = 1,
    MoveToTarget = 100,
    MoveToTargetRev = 200,
    MoveToTargetStraight = 300,
    MoveToTargetInstantly = 400,
    MayaZoom = 500,
    Scroll = 600,
    Drag = 700,
    Zoom = 800,
    FollowTarget = 900,
    ChangeCameraHeight = 1000,
    AutoUpdateHeight = 1100,
    CollisionResolve = 1200,
    CollisionCheck = 1300,
    KeyboardMovement = 1400,
    Shake = 1500,
}

/// <summary>
/// One way of moving the camera. All run once a frame, in order; while one is enabled it says where the camera goes next, starting from
/// what those before it have said.
/// </summary>
public abstract class CameraAction(CameraActionType updateOrder)
{
    Phase phase;

    enum Phase { Finished, Paused, Running }

    public CameraActionType updateOrder { get; set; } = updateOrder;

    /// <summary>Whether the map is told of its moves.</summary>
    public bool affectViewCenter { get; set; } = true;

    /// <summary>An earlier action that owns one of these axes finishes this one.</summary>
    public CameraMoveAxis moveAxis { get; set; } = CameraMoveAxis.All;

    /// <summary>The axes that it claims while it is enabled.</summary>
    public CameraMoveAxis ownAxis { get; set; } = CameraMoveAxis.All;

    /// <summary>No earlier action finishes it.</summary>
    public bool ignoreAxis { get; set; }

    /// <summary>Makes the actions after this one miss one update.</summary>
    public bool blockOtherActions { get; set; }

    /// <summary>Called with the kind of a later action that has taken the camera over.</summary>
    public Action<CameraActionType>? interrupedCallback { get; set; }

    public Action? finishedCallback { get; set; }

    /// <summary>Whether it moves the camera. Switching it off is a pause, not an end.</summary>
    public bool enabled
    {
        get => phase == Phase.Running;
        set
        {
            if (value)
                phase = Phase.Running;
            else if (phase == Phase.Running)
                phase = Phase.Paused;
        }
    }

    public bool isFinished
    {
        get => phase == Phase.Finished;
        set => phase = value ? Phase.Finished : Phase.Running;
    }

    /// <summary>Whether the player's gestures count. Switching it off ends a running one without calling back.</summary>
    public bool on
    {
        get;
        set
        {
            field = value;
            if (!value) isFinished = true;
        }
    } = true;

    public virtual void OnDestroy() { }
    public virtual void OnCameraSettingChange(MapCameraSetting newSetting) { }

    /// <summary>Looks at input and time, and enables or finishes itself.</summary>
    public abstract void Update(Vector3 currentCameraPos);

    /// <summary>Asked only while it is enabled, right after its update.</summary>
    public abstract Vector3 GetTargetPosition();

    public virtual void PostUpdate() { }

    /// <summary>Finishes it from outside. Nobody hears of that if it wasn't running.</summary>
    public void End()
    {
        bool wasRunning = enabled;
        isFinished = true;
        if (wasRunning) OnFinish();
    }

    public void OnFinish()
    {
        finishedCallback?.Invoke();
        OnFinishImpl();
    }

    public void OnInterrupted(CameraActionType type) => interrupedCallback?.Invoke(type);

    protected virtual void OnFinishImpl() { }
}
