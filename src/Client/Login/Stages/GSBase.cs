namespace GameState;

/// <summary>A stage as <see cref="GSSwitchMgr"/> sees it. It waits for what each step gives back.</summary>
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

    /// <summary>For a stage that will never run: it only stops listening.</summary>
    void Discard();
}

/// <summary>
/// A stage starts its work in <see cref="Prepare"/> and sets <see cref="Prepared"/> when that has succeeded or shown its failure.
/// Its handler listens from the stage's making, so also while it is queued, until its exit.
/// </summary>
public abstract class GSBase<T> : IGState, IYieldObject where T : IGSHandler, new()
{
    public enum GSStatus { Hang, Prepared, Enter, Exit }

    const float HoldAt = 95, Full = 100;

    T m_Handler = default!;
    bool m_IsDone;
    float m_Progress, m_Step;

    protected GSBase(bool needloading = false)
    {
        NeedLoading = needloading;
        Init();
    }

    /// <summary>The stage moves the loading bar, and is done only when that is full.</summary>
    public bool NeedLoading { get; }

    public GSStatus Status { get; private set; }

    public bool Prepared
    {
        get;
        set
        {
            field = value;
            if (!NeedLoading) m_IsDone = value;
        }
    }

    public bool IsDone() => m_IsDone;

    public virtual IYieldObject Prepare() => Become(GSStatus.Prepared);

    public virtual IYieldObject Enter()
    {
        m_IsDone = true;
        return Become(GSStatus.Enter);
    }

    public virtual IYieldObject Exit()
    {
        Discard();
        return Become(GSStatus.Exit);
    }

    public virtual IYieldObject ResetGS()
    {
        if (Status != GSStatus.Exit) Exit();
        Init();
        return new NoWait();
    }

    public virtual void Abort() => Prepared = m_IsDone = true;

    public void Discard() => m_Handler.Dispose();

    public virtual void Update() { }

    public virtual void LateUpdate()
    {
        if (!NeedLoading || Status > GSStatus.Prepared || m_Progress >= Full) return;

        m_Progress = Math.Min(m_Progress + m_Step, Prepared ? Full : HoldAt);
        if (Prepared) m_Step *= 2;
        LogoLoading.Progress = m_Progress;
        if (m_Progress >= Full) m_IsDone = true;
    }

    void Init()
    {
        Prepared = m_IsDone = false;
        m_Handler = new T();
        Status = GSStatus.Hang;
        (m_Progress, m_Step) = (0, 1);
        if (NeedLoading) LogoLoading.ShowLoading(0, false, "", true);
    }

    IYieldObject Become(GSStatus status)
    {
        Status = status;
        return this;
    }

    sealed class NoWait : IYieldObject
    {
        public bool IsDone() => true;
    }
}
