namespace GameState;

/// <summary>A stage for <see cref="GSSwitchMgr"/>, which waits for the object that each step returns.</summary>
public interface IGState
{
    bool Prepared { get; }
    bool NeedLoading { get; }

    IYieldObject Prepare();
    IYieldObject Enter();
    void Update();
    void LateUpdate();
    IYieldObject Exit();
    IYieldObject ResetGS();
    void Abort();

    /// <summary>Unregisters the stage's handler. For a stage that will never run, nothing else is called.</summary>
    void Discard();
}

/// <summary>
/// Base class of the stages. A stage sets <see cref="Prepared"/> when it doesn't have to wait any more, even after a failure. Its handler
/// is registered from its creation to its exit, even while the stage is still queued.
/// </summary>
public abstract class GSBase<T> : IGState, IYieldObject where T : IGSHandler, new()
{
    public enum GSStatus { Hang, Prepared, Enter, Exit }

    const float HoldAt = 95;
    const float Full = 100;

    T handler = default!;
    bool isAborted;
    float progress, step;

    protected GSBase(bool needloading = false)
    {
        NeedLoading = needloading;
        Init();
    }

    /// <summary>Whether the stage moves the loading bar, and is only done when the bar is full.</summary>
    public bool NeedLoading { get; }

    public GSStatus Status { get; private set; }

    public bool Prepared { get; set; }

    /// <summary>Whether the step that was begun last has ended.</summary>
    public bool IsDone() => isAborted || Status >= GSStatus.Enter || (NeedLoading ? progress >= Full : Prepared);

    public virtual IYieldObject Prepare() => SetStatus(GSStatus.Prepared);

    public virtual IYieldObject Enter() => SetStatus(GSStatus.Enter);

    public virtual IYieldObject Exit()
    {
        Discard();
        return SetStatus(GSStatus.Exit);
    }

    public virtual IYieldObject ResetGS()
    {
        if (Status != GSStatus.Exit) Exit();
        Init();
        return new NoWait();
    }

    public virtual void Abort()
    {
        isAborted = true;
        Prepared = true;
    }

    public void Discard() => handler.Dispose();

    public virtual void Update() { }

    public virtual void LateUpdate()
    {
        if (!NeedLoading || Status > GSStatus.Prepared || progress >= Full) return;

        progress = Math.Min(progress + step, Prepared ? Full : HoldAt);
        if (Prepared) step *= 2;
        LogoLoading.Progress = progress;
        if (progress >= Full) LogoLoading.ReportLoadingTime();
    }

    void Init()
    {
        Prepared = false;
        isAborted = false;
        handler = new T();
        Status = GSStatus.Hang;
        progress = 0;
        step = 1;
        if (NeedLoading) LogoLoading.ShowLoading(0, resetFakeProgress: false);
    }

    IYieldObject SetStatus(GSStatus status)
    {
        Status = status;
        return this;
    }

    sealed class NoWait : IYieldObject
    {
        public bool IsDone() => true;
    }
}
