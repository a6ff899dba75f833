namespace GameState;

/// <summary>
/// Runs the stages from the gateway to play, one after another: the old one exits, the new one prepares, and enters when it is done.
/// It stays current, and is updated, until the next comes up. Which that is, the stages' handlers decide.
/// </summary>
public static class GSSwitchMgr
{
    const string RoutineName = "IterationStages";

    /// <summary>The stages that wait their turn.</summary>
    static readonly Queue<IGState?> waiting = [];

    public static IGState? CurrentState { get; private set; }

    public static void AddStage(params ReadOnlySpan<IGState?> stages)
    {
        if (!RoutineMgr.HasRoutine(RoutineName))
            RoutineMgr.StartRoutine(IterationStages(), RoutineName, errcb: OnStageFailed);
        foreach (var added in stages) waiting.Enqueue(added);
    }

    /// <summary>Lets the current stage exit, be reset and run anew.</summary>
    public static void ReenterCurrentStage()
    {
        if (CurrentState != null) AddStage(CurrentState);
    }

    /// <summary>Ends the wait for the current stage, and with it its time limits.</summary>
    public static void AbortCurrentStage() => CurrentState?.Abort();

    /// <summary>Forgets the stages that wait their turn, since the login that queued them is over.</summary>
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
        if (CurrentState != null) yield return Until(CurrentState.Exit());
        if (next == CurrentState) yield return Until(next.ResetGS());
        CurrentState = next;
        yield return Until(next.Prepare());
        yield return Until(next.Enter());
        yield return null;
    }

    static IEnumerator Until(IYieldObject wait)
    {
        while (!wait.IsDone()) yield return null;
    }

    // A stage has thrown, which is logged already. The player must not be left before a bar that never moves.
    static void OnStageFailed()
    {
        AbortCurrentStage();
        DropQueuedStages();
        LoginMgr.ShowLogfailWindow(LoginFailEnum.HLAutoLoginFail);
    }
}
