namespace Platform;

/// <summary>A piece of behaviour on a scene object. Its public fields and properties can be set by templates.</summary>
public abstract class Component : EngineObject
{
    bool enabled = true;
    bool created, started, leaving;
    List<Routine>? routines;

    public SceneObject SceneObject { get; internal set; } = null!;
    public Transform Transform => SceneObject.Transform;
    public RectTransform RectTransform => SceneObject.RectTransform;

    /// <summary>The component's own flag, regardless of whether its object is active.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;

            enabled = value;
            if (SceneObject is null) return;

            Transform.OnComponentSwitched(this);
            RunPendingCallbacks();
        }
    }

    /// <summary>Whether it is enabled and its object is active in the scene.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>The callback lists that currently contain this component.</summary>
    internal Callback Listed { get; set; }

    /// <summary>
    /// Starts a routine and runs it until its first wait. The steps may yield null, a <see cref="Wait"/> or nested steps; anything else
    /// counts as null. On an inactive object it never runs.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        var routine = new Routine(steps);
        if (leaving || !SceneObject.IsActiveInScene)
        {
            routine.Stop();
            return routine;
        }

        routines ??= [];
        routines.RemoveAll(static old => old.IsDone);
        routines.Add(routine);
        routine.Start();
        return routine;
    }

    public void StopRoutines()
    {
        if (routines == null) return;

        foreach (var routine in routines) routine.Stop();
        routines.Clear();
    }

    public override string ToString() => $"{GetType().Name} on {SceneObject}";

    /// <summary>Called within Add and Clone. On an inactive object, called when it is first activated.</summary>
    protected virtual void OnCreate() { }

    protected virtual void OnEnable() { }
    protected virtual void OnDisable() { }

    /// <summary>Only called if OnCreate has been called.</summary>
    protected virtual void OnDestroy() { }

    /// <summary>Called once, before the first OnUpdate or OnLateUpdate.</summary>
    protected virtual void OnStart() { }

    protected virtual void OnUpdate() { }
    protected virtual void OnLateUpdate() { }

    /// <summary>Called when the program goes to the background or comes back.</summary>
    protected virtual void OnPause(bool paused) { }

    /// <summary>Called when the size of its rectangle has changed.</summary>
    protected virtual void OnResize() { }

    /// <summary>
    /// Called when the size or shape of the screen changes, or the arrangement of the page around the object.
    /// </summary>
    protected virtual void OnReshape() { }

    protected virtual void OnTriggerEnter(Collider other) { }

    /// <summary>Not called if the other object was deactivated.</summary>
    protected virtual void OnTriggerExit(Collider other) { }

    /// <summary>Called in each frame between the routines and OnLateUpdate.</summary>
    internal virtual void OnAnimate() { }

    /// <summary>Called when the object, or one above it, gets a different parent.</summary>
    internal virtual void OnParentChanged() { }

    /// <summary>Called when a child was added, removed, reordered, activated or deactivated.</summary>
    internal virtual void OnChildrenChanged() { }

    /// <summary>Called when the object's parent or the local values of its transform have changed.</summary>
    internal virtual void OnMoved() { }

    /// <summary>
    /// Called just before OnEnable and OnDisable, for engine classes whose subclasses may not call the base methods of those.
    /// </summary>
    internal virtual void OnRunningChanged() { }

    /// <summary>Turns this new component into a copy of another, before OnCreate is called.</summary>
    internal virtual void CopyFrom(Component original, CloneMap map) => map.CopyMembers(original, this);

    /// <summary>
    /// Calls the callbacks required by the current flags. They may change the flags again, so each step checks them anew.
    /// </summary>
    internal void RunPendingCallbacks()
    {
        if (!created && !leaving && SceneObject.IsActiveInScene)
        {
            created = true;
            Call(Callback.Create);
        }

        bool running = created && enabled && !leaving && SceneObject.IsActiveInScene;
        if (running == IsRunning) return;

        IsRunning = running;
        if (running)
        {
            var next = started ? Callback.Update | Callback.LateUpdate : Callback.Start;
            Frame.Register(this, next | Callback.Animate);
        }

        Call(running ? Callback.Enable : Callback.Disable);
    }

    /// <summary>Calls one callback. An exception is logged and only ends this call.</summary>
    internal void Call(Callback callback, Collider? other = null)
    {
        if (!created) return;

        try
        {
            switch (callback)
            {
                case Callback.Update: OnUpdate(); break;
                case Callback.LateUpdate: OnLateUpdate(); break;
                case Callback.Animate: OnAnimate(); break;
                case Callback.Create: OnCreate(); break;
                case Callback.Enable: OnRunningChanged(); OnEnable(); break;
                case Callback.Start: Start(); break;
                case Callback.Disable: OnRunningChanged(); OnDisable(); break;
                case Callback.Destroy: OnDestroy(); break;
                case Callback.Pause: OnPause(true); break;
                case Callback.Resume: OnPause(false); break;
                case Callback.Resize: OnResize(); break;
                case Callback.Reshape: OnReshape(); break;
                case Callback.TriggerEnter: OnTriggerEnter(other!); break;
                case Callback.TriggerExit: OnTriggerExit(other!); break;
            }
        }
        catch (Exception exception)
        {
            Log.Error(exception);
        }
    }

    /// <summary>Calls the last callbacks. In a destroyed subtree, all components get them before any part of it equals null.</summary>
    internal void Leave()
    {
        if (leaving) return;

        leaving = true;
        RunPendingCallbacks();
        StopRoutines();
        Call(Callback.Destroy);
    }

    internal override void ReleaseResources()
    {
        if (SceneObject is null) return;

        Leave();
        SceneObject.Remove(this);
    }

    void Start()
    {
        if (started) return;

        started = true;
        Frame.Register(this, Callback.Update | Callback.LateUpdate);
        OnStart();
    }
}

[Flags]
enum Callback
{
    Start = 1 << 0,
    Update = 1 << 1,
    Animate = 1 << 2,
    LateUpdate = 1 << 3,
    Create = 1 << 4,
    Enable = 1 << 5,
    Disable = 1 << 6,
    Destroy = 1 << 7,
    Pause = 1 << 8,
    Resume = 1 << 9,
    Resize = 1 << 10,
    TriggerEnter = 1 << 11,
    TriggerExit = 1 << 12,
    Reshape = 1 << 13,
}
