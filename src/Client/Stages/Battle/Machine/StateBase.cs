namespace HFSM;

/// <summary>What states, transitions and conditions see of their machine.</summary>
public interface IStateMachine<TStateId, TAgent> where TStateId : notnull
{
    Parameters<string> Parameters { get; }
    TAgent Agent { get; }
    StateBase<TStateId, TAgent>? ActiveState { get; }

    /// <summary>Changes now if the active state lets go, or by force. Otherwise the wish waits for <see cref="StateCanExit"/>.</summary>
    void RequestStateChange(TStateId stateId, bool forceInstantly = false);

    /// <summary>Called by a state that had refused to be left and is ready now.</summary>
    void StateCanExit();
    StateBase<TStateId, TAgent>? GetState(TStateId stateId);
}

public abstract class StateBase<TStateId, TAgent>(TStateId id) where TStateId : notnull
{
    public TStateId Id => id;
    public virtual bool CanExit => true;

    /// <summary>The machine that owns the state; null for the outermost machine.</summary>
    public IStateMachine<TStateId, TAgent>? Fsm { get; internal set; }

    /// <summary>Whom the state acts for. Only the outermost machine is given one.</summary>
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
