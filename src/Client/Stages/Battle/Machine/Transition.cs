namespace HFSM;

/// <summary>Leads from one state to another when its condition holds; without a condition, as soon as the first can be left.</summary>
public sealed class Transition<TStateId, TAgent>(TStateId from, TStateId to) where TStateId : notnull
{
    public TStateId From => from;
    public TStateId To => to;

    /// <summary>Leaves the active state without asking whether it can be left.</summary>
    public bool ForceInstantly { get; init; }
    public ConditionBase<TStateId, TAgent>? Condition { get; init; }
    public IStateMachine<TStateId, TAgent> Fsm { get; internal set; } = null!;

    public void Init()
    {
        Condition?.Transition = this;
        Condition?.Init();
    }

    public void OnEnter() => Condition?.OnEnter();
    public bool ShouldTransition() => Condition?.IsTrigger() ?? Fsm.GetState(from)?.CanExit ?? true;
}
