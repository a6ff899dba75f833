namespace HFSM;

/// <summary>
/// Changes from one state to another once its condition is true and, unless <see cref="ForceInstantly"/> is set, the first state can be
/// exited. Without a condition, it waits until that is possible.
/// </summary>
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
