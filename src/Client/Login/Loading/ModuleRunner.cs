namespace q5;

public enum ModuleInitStatus { NO_INIT, FRAME_UPDATE_INITING, ONE_FRAME_INITING, INIT_DONE }

/// <summary>
/// Starts a list of modules, one in each frame, so that no frame carries them all. One that throws is tried again in the next.
/// </summary>
public abstract class ModuleRunner<T> : SessionIns<T> where T : ModuleRunner<T>, new()
{
    Action? initDoneAction;
    bool mayRun = true;
    int nextModule;

    public ModuleInitStatus Status { get; private set; }

    protected abstract IReadOnlyList<Action> Modules { get; }

    /// <summary>The run stands still while the flag is false.</summary>
    public void UpdatePreloadFlag(bool flag) => mayRun = flag;

    /// <summary>Runs all that is left in the next pass, and then the action. When nothing is left, the action is not called.</summary>
    public void UpdateMapModule(Action? action)
    {
        if (Status != ModuleInitStatus.INIT_DONE)
        {
            Status = ModuleInitStatus.ONE_FRAME_INITING;
            initDoneAction = action;
        }
    }

    /// <summary>Goes on from where the last run has come.</summary>
    protected void Start()
    {
        if (Status == ModuleInitStatus.INIT_DONE) return;

        Status = ModuleInitStatus.FRAME_UPDATE_INITING;
        mayRun = true;
        FrameUpdateMgr.RegisterLateUpdate(this, Run);
    }

    void Run(float deltaTime)
    {
        while (mayRun && nextModule < Modules.Count)
        {
            Modules[nextModule]();
            nextModule++;
            if (nextModule == Modules.Count) Finish();
            if (Status != ModuleInitStatus.ONE_FRAME_INITING) return;
        }
    }

    void Finish()
    {
        FrameUpdateMgr.UnregisterLateUpdate(this);
        Status = ModuleInitStatus.INIT_DONE;
        initDoneAction?.Invoke();
    }
}
