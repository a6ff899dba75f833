namespace q5;

public enum ModuleInitStatus { NO_INIT, FRAME_UPDATE_INITING, ONE_FRAME_INITING, INIT_DONE }

/// <summary>Starts a list of modules, one per frame to avoid a long frame. A module that throws is tried again in the next frame.</summary>
public abstract class ModuleRunner<T> : SessionIns<T> where T : ModuleRunner<T>, new()
{
    Action? initDoneAction;
    bool canRun = true;
    int nextModule;

    public ModuleInitStatus Status { get; private set; }

    protected abstract IReadOnlyList<Action> Modules { get; }

    /// <summary>Pauses the run while the flag is false.</summary>
    public void UpdatePreloadFlag(bool flag) => canRun = flag;

    /// <summary>Runs all remaining modules in a single frame, and then the action. If there are none, the action isn't called.</summary>
    public void UpdateMapModule(Action? action)
    {
        if (Status != ModuleInitStatus.INIT_DONE)
        {
            Status = ModuleInitStatus.ONE_FRAME_INITING;
            initDoneAction = action;
        }
    }

    /// <summary>Continues where the last run stopped.</summary>
    protected void Start()
    {
        if (Status == ModuleInitStatus.INIT_DONE) return;

        Status = ModuleInitStatus.FRAME_UPDATE_INITING;
        canRun = true;
        FrameUpdateMgr.RegisterLateUpdate(this, Run);
    }

    void Run(float deltaTime)
    {
        while (canRun && nextModule < Modules.Count)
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
