namespace HFSM;

/// <summary>
/// States and the transitions between them. A machine is a state itself, so machines nest. Add the states, then their transitions;
/// <see cref="Init"/> enters the outermost machine and <see cref="OnExecute"/> is its tick.
/// </summary>
public class StateMachine<TStateId, TAgent>(TStateId id) : StateBase<TStateId, TAgent>(id), IStateMachine<TStateId, TAgent>
    where TStateId : notnull
{
    readonly Dictionary<TStateId, StateBundle> stateBundles = [];
    readonly List<Transition<TStateId, TAgent>> transitionsFromAny = [];
    StateBundle? active;
    (TStateId Id, bool IsSet) start;

    /// <summary>The state that was asked for while the active one couldn't be left.</summary>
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

    /// <summary>One whose source names no state leads away from any state. If its target names none either, it is ignored.</summary>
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
    /// At most one transition from any state fires, then at most one of the state that is active by then; then that state runs.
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

    /// <summary>Leaves the active state, even for itself. After an id that names no state the machine rests.</summary>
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
