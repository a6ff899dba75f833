namespace HFSM;

/// <summary>The interface of a machine for its states, transitions and conditions.</summary>
public interface IStateMachine<TStateId, TAgent> where TStateId : notnull
{
    Parameters<string> Parameters { get; }
    TAgent Agent { get; }
    StateBase<TStateId, TAgent>? ActiveState { get; }

    /// <summary>
    /// Changes the state immediately if the active state can be exited, or if this is forced. Otherwise, the request waits for
    /// <see cref="StateCanExit"/>. The units' states never call that. Instead, their transitions repeat the request on each turn.
    /// </summary>
    void RequestStateChange(TStateId stateId, bool forceInstantly = false);

    /// <summary>Called by a state that couldn't be exited before, but can be now.</summary>
    void StateCanExit();
    StateBase<TStateId, TAgent>? GetState(TStateId stateId);
}

public abstract class StateBase<TStateId, TAgent>(TStateId id) where TStateId : notnull
{
    public TStateId Id => id;
    public virtual bool CanExit => true;

    /// <summary>The machine that owns the state; null for the outermost machine.</summary>
    public IStateMachine<TStateId, TAgent>? Fsm { get; internal set; }

    /// <summary>The object that the state controls. Set for the outermost machine, and the same for everything in it.</summary>
    public TAgent Agent { get => Fsm == null ? field : Fsm.Agent; init; } = default!;

    public virtual void Init() { }
    public virtual void OnEnter() { }
    public virtual void OnExecute() { }
    public virtual void OnExit() { }

    /// <summary>Called when a change waits until this state can be left.</summary>
    public virtual void RequestExit() { }
}

/// <summary>A state made of callbacks.</summary>
public sealed class DelegateState<TStateId, TAgent>(
    TStateId id,
    Action<StateBase<TStateId, TAgent>>? onEnter = null,
    Action<StateBase<TStateId, TAgent>>? onExecute = null,
    Action<StateBase<TStateId, TAgent>>? onExit = null,
    Func<StateBase<TStateId, TAgent>, bool>? canExit = null) : StateBase<TStateId, TAgent>(id) where TStateId : notnull
{
    public override bool CanExit => canExit?.Invoke(this) ?? true;

    public override void OnEnter() => onEnter?.Invoke(this);
    public override void OnExecute() => onExecute?.Invoke(this);
    public override void OnExit() => onExit?.Invoke(this);

    public override void RequestExit()
    {
        if (CanExit) Fsm?.StateCanExit();
    }
}
