namespace HFSM;

/// <summary>
/// A set of states with transitions between them. A machine is also a state, so machines can be nested. Add the states before their
/// transitions. <see cref="Init"/> starts the outermost machine, and <see cref="OnExecute"/> must be called regularly.
/// </summary>
public class StateMachine<TStateId, TAgent>(TStateId id) : StateBase<TStateId, TAgent>(id), IStateMachine<TStateId, TAgent>
    where TStateId : notnull
{
    readonly Dictionary<TStateId, StateBundle> stateBundles = [];
    readonly List<Transition<TStateId, TAgent>> transitionsFromAny = [];
    StateBundle? active;
    (TStateId Id, bool IsSet) start;

    /// <summary>The state that was requested while the active one couldn't be exited.</summary>
    (TStateId Id, bool IsSet) pendingState;

    public Parameters<string> Parameters { get; init; } = new();
    public StateBase<TStateId, TAgent>? ActiveState => active?.State;
    public override bool CanExit => ActiveState?.CanExit ?? true;

    /// <summary>The first one added is the start state, unless another is set.</summary>
    public void AddState(StateBase<TStateId, TAgent> state)
    {
        stateBundles.Add(state.Id, new(state, []));
        state.Fsm = this;
        state.Init();
        if (!start.IsSet) SetStartState(state.Id);
    }

    public void SetStartState(TStateId stateId) => start = (stateId, true);

    /// <summary>
    /// If the source isn't an existing state, the transition applies to all states. If the target doesn't exist either, it is ignored.
    /// </summary>
    public void AddTransition(Transition<TStateId, TAgent> transition)
    {
        if (stateBundles.TryGetValue(transition.From, out var source))
            source.Transitions.Add(transition);
        else if (stateBundles.ContainsKey(transition.To))
            transitionsFromAny.Add(transition);
        else
            return;

        transition.Fsm = this;
        transition.Init();
    }

    public StateBase<TStateId, TAgent>? GetState(TStateId stateId) => stateBundles.GetValueOrDefault(stateId)?.State;
    public StateMachine<TStateId, TAgent>? GetStateMachine(TStateId stateId) => GetState(stateId) as StateMachine<TStateId, TAgent>;

    /// <summary>Starts the outermost machine, or restarts it. A nested one is entered by its owner.</summary>
    public override void Init()
    {
        if (Fsm == null) OnEnter();
    }

    public override void OnEnter()
    {
        if (start.IsSet) ChangeState(start.Id);
        foreach (var transition in transitionsFromAny) transition.OnEnter();
    }

    /// <summary>
    /// Uses at most one transition that applies to all states, then at most one of the state that is active by then, and then runs the
    /// active state.
    /// </summary>
    public override void OnExecute()
    {
        if (active != null) FireFirst(transitionsFromAny, skipsActive: true);
        if (active != null) FireFirst(active.Transitions, skipsActive: false);
        ActiveState?.OnExecute();
    }

    public override void OnExit()
    {
        ActiveState?.OnExit();
        active = null;
    }

    /// <summary>Exits the active state, even if the new one is the same. If there is no state with that id, the machine stops.</summary>
    public void ChangeState(TStateId stateId)
    {
        ActiveState?.OnExit();
        pendingState = default;
        if (!stateBundles.TryGetValue(stateId, out active)) return;

        var entered = active;
        entered.State.OnEnter();
        foreach (var transition in entered.Transitions) transition.OnEnter();
    }

    public void RequestStateChange(TStateId stateId, bool forceInstantly = false)
    {
        if (forceInstantly || CanExit)
        {
            ChangeState(stateId);
            return;
        }

        pendingState = (stateId, true);
        ActiveState!.RequestExit();
    }

    public void StateCanExit()
    {
        if (pendingState.IsSet) ChangeState(pendingState.Id);
        Fsm?.StateCanExit();
    }

    public override void RequestExit()
    {
        if (CanExit)
            Fsm?.StateCanExit();
        else
            ActiveState!.RequestExit();
    }

    void FireFirst(List<Transition<TStateId, TAgent>> transitions, bool skipsActive)
    {
        foreach (var transition in transitions)
        {
            if (skipsActive && EqualityComparer<TStateId>.Default.Equals(transition.To, active!.State.Id)) continue;
            if (!transition.ShouldTransition()) continue;

            RequestStateChange(transition.To, transition.ForceInstantly);
            return;
        }
    }

    sealed record StateBundle(StateBase<TStateId, TAgent> State, List<Transition<TStateId, TAgent>> Transitions);
}
