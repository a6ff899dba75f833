namespace Skeln.Map;

[Flags]
public enum CameraMoveAxis { None, Horizontal, Vertical, All }

/// <summary>The types of actions. Their values define the order in which they run.</summary>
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
/// One way of moving the camera. The actions are updated once per frame, in order. Each receives the position that the actions before it
/// have produced, and replaces it while it is enabled.
/// </summary>
public abstract class CameraAction(CameraActionType updateOrder)
{
    Phase phase;

    enum Phase { Finished, Paused, Running }

    public CameraActionType updateOrder { get; set; } = updateOrder;

    /// <summary>If no enabled action has this set, the rig stays where it is.</summary>
    public bool affectViewCenter { get; set; } = true;

    /// <summary>The axes that the action needs. It is finished when an earlier action owns one of them.</summary>
    public CameraMoveAxis moveAxis { get; set; } = CameraMoveAxis.All;

    /// <summary>The axes that the action owns while it is enabled.</summary>
    public CameraMoveAxis ownAxis { get; set; } = CameraMoveAxis.All;

    /// <summary>If true, earlier actions never finish this one.</summary>
    public bool ignoreAxis { get; set; }

    /// <summary>Skips all later actions for one update.</summary>
    public bool blockOtherActions { get; set; }

    /// <summary>Called in each update in which a later action is enabled as well, with the type of the first such action.</summary>
    public Action<CameraActionType>? interrupedCallback { get; set; }

    public Action? finishedCallback { get; set; }

    /// <summary>Whether the action moves the camera. Setting this to false pauses the action but doesn't finish it.</summary>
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

    /// <summary>Whether the action responds to the player's gestures. Turning it off ends a running gesture without any callback.</summary>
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

    /// <summary>Checks input and time, and enables or finishes the action.</summary>
    public abstract void Update(Vector3 currentCameraPos);

    /// <summary>Only called while the action is enabled, right after its update.</summary>
    public abstract Vector3 GetTargetPosition();

    public virtual void PostUpdate() { }

    /// <summary>Finishes the action from outside. The callbacks are only called if it was running.</summary>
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
