namespace GameState;

/// <summary>
/// Runs the stages of login, play and logout one after another: the old stage exits, the new one prepares and then enters. It stays the
/// current stage, and is updated, until the next one is due. Usually, the current stage's handler chooses the next one.
/// </summary>
public static class GSSwitchMgr
{
    const string RoutineName = "IterationStages";

    /// <summary>Stages that haven't been started yet.</summary>
    static readonly Queue<IGState?> waiting = [];

    public static IGState? CurrentState { get; private set; }

    public static void AddStage(params ReadOnlySpan<IGState?> stages)
    {
        if (!RoutineMgr.HasRoutine(RoutineName))
            RoutineMgr.StartRoutine(IterationStages(), RoutineName, errcb: OnStageFailed);
        foreach (var added in stages) waiting.Enqueue(added);
    }

    /// <summary>Ends the current stage, resets it and runs it again.</summary>
    public static void ReenterCurrentStage()
    {
        if (CurrentState != null) AddStage(CurrentState);
    }

    /// <summary>Stops waiting for the current stage, and stops its time limits.</summary>
    public static void AbortCurrentStage() => CurrentState?.Abort();

    /// <summary>Removes all queued stages.</summary>
    public static void DropQueuedStages()
    {
        while (waiting.TryDequeue(out var dropped))
        {
            if (dropped != CurrentState) dropped?.Discard();
        }
    }

    public static bool IsCurrentStageGamePlay() => CurrentState is GSGamePlay;
    public static bool IsCurrentStageNeedHandleNetDisconnectByHeartBeat() => CurrentState is GSGamePlay or GSFTE;

    public static void Update() => CurrentState?.Update();
    public static void LateUpdate() => CurrentState?.LateUpdate();

    static IEnumerator IterationStages()
    {
        do
        {
            yield return null;
            while (!Logo.IsShowLoadResFail && waiting.TryDequeue(out var next))
            {
                if (next == null)
                    D.Error("IterationStages, current top stage is null");
                else
                    yield return SwitchTo(next);
            }
        }
        while (!Logo.IsShowLoadResFail);
    }

    static IEnumerator SwitchTo(IGState next)
    {
        if (CurrentState != null) yield return WaitFor(CurrentState.Exit());
        if (next == CurrentState) yield return WaitFor(next.ResetGS());
        CurrentState = next;
        yield return WaitFor(next.Prepare());
        yield return WaitFor(next.Enter());
        yield return null;
    }

    static IEnumerator WaitFor(IYieldObject wait)
    {
        while (!wait.IsDone()) yield return null;
    }

    // Called after a stage has thrown an exception, which is already logged. Otherwise, the loading bar would be stuck without any message.
    static void OnStageFailed()
    {
        AbortCurrentStage();
        DropQueuedStages();
        LoginMgr.ShowLogfailWindow(LoginFailEnum.HLAutoLoginFail);
    }
}
