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

    /// <summary>Its own flag, whatever the object's state.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;

            enabled = value;
            if (SceneObject is null) return;

            Transform.OnComponentSwitched(this);
            CatchUp();
        }
    }

    /// <summary>Enabled and active in the scene.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>The lists of the frame that hold this component at present.</summary>
    internal Callback Listed { get; set; }

    /// <summary>
    /// Runs to its first wait before it returns. The steps yield null, a <see cref="Wait"/> or further steps; all else counts as null.
    /// On an inactive object it never runs.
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

    /// <summary>Runs inside Add and Clone; on an inactive object at its first activation.</summary>
    protected virtual void OnCreate() { }

    protected virtual void OnEnable() { }
    protected virtual void OnDisable() { }

    /// <summary>Runs only if OnCreate has run.</summary>
    protected virtual void OnDestroy() { }

    /// <summary>Runs once, before the first OnUpdate or OnLateUpdate.</summary>
    protected virtual void OnStart() { }

    protected virtual void OnUpdate() { }
    protected virtual void OnLateUpdate() { }

    /// <summary>Runs when the program went to the background or came back.</summary>
    protected virtual void OnPause(bool paused) { }

    /// <summary>Runs when its rectangle has another size.</summary>
    protected virtual void OnResize() { }

    /// <summary>Runs when the screen has another size or shape, or a broad page around the object becomes a column or back.</summary>
    protected virtual void OnReshape() { }

    protected virtual void OnTriggerEnter(Collider other) { }

    /// <summary>Doesn't run when the other was deactivated.</summary>
    protected virtual void OnTriggerExit(Collider other) { }

    /// <summary>Runs each frame between the routines and OnLateUpdate.</summary>
    internal virtual void OnAnimate() { }

    /// <summary>Runs when the object or one above it has another parent.</summary>
    internal virtual void OnParentChanged() { }

    /// <summary>Runs when a child came, went, moved among its siblings or was switched on or off.</summary>
    internal virtual void OnChildrenChanged() { }

    /// <summary>Runs when the local numbers of the object's transform have changed.</summary>
    internal virtual void OnMoved() { }

    /// <summary>Runs just before OnEnable and OnDisable, for the layer's classes whose heirs may not call the base of those.</summary>
    internal virtual void OnRunningChanged() { }

    /// <summary>Makes this fresh component the twin of another, before any of its callbacks has run.</summary>
    internal virtual void CopyFrom(Component original, CloneMap map) => map.CopyMembers(original, this);

    /// <summary>Runs the callbacks that the flags now call for. These may change the flags again, so each step asks anew.</summary>
    internal void CatchUp()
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
            Frame.Enlist(this, next | Callback.Animate);
        }

        Call(running ? Callback.Enable : Callback.Disable);
    }

    /// <summary>Runs one callback. If it throws, that is logged and ends only this call.</summary>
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

    /// <summary>The last callbacks. A dying subtree hears all of them before any part of it equals null.</summary>
    internal void Leave()
    {
        if (leaving) return;

        leaving = true;
        CatchUp();
        StopRoutines();
        Call(Callback.Destroy);
    }

    internal override void Vanish()
    {
        if (SceneObject is null) return;

        Leave();
        SceneObject.Remove(this);
    }

    void Start()
    {
        if (started) return;

        started = true;
        Frame.Enlist(this, Callback.Update | Callback.LateUpdate);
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
