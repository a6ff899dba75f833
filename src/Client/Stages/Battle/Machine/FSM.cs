using Dizi.Game.Event;
using Dizi.Game.Sprite;

namespace Dizi.Game.State.FSM;

/// <summary>A simple state machine for a unit, without transitions. The owner or the current state switches to another state.</summary>
public class FSM : TEventDispatcher
{
    readonly Dictionary<int, TBaseState> states = [];
    TActor actor = null!;
    TBaseState? current;

    /// <summary>Also removes all existing states, but doesn't exit the current one.</summary>
    public void Setup(TActor unit)
    {
        actor = unit;
        states.Clear();
    }

    public void AddState(TBaseState state)
    {
        if (!states.TryAdd(state.id, state))
            throw new InvalidOperationException($"!!FSM.AddState已经有此ID的状态，禁止重复添加!!hasStateID:{state.id}");

        state.Init(this, actor);
    }

    /// <summary>
    /// Exits the current state, even if the new one is the same. If there is no state with that id, none is current afterwards.
    /// </summary>
    public void SwitchState(int stateId, object? enterObj = null, object? exitObj = null)
    {
        current?.Exit(stateId, exitObj);
        current = FindState(stateId);
        current?.Enter(enterObj);
    }

    public void Update() => current?.Update();
    public TBaseState? FindState(int stateId) => states.GetValueOrDefault(stateId);
    public TBaseState? GetCurrState() => current;
    public int GetCurrStateId() => current?.id ?? 0;
    public bool IsCurrStateId(int stateId) => current?.id == stateId;
}

public abstract class TBaseState(int stateId)
{
    public int id => stateId;

    protected FSM fsm { get; private set; } = null!;
    protected TActor actor { get; private set; } = null!;

    public virtual void Init(FSM machine, TActor unit)
    {
        fsm = machine;
        actor = unit;
    }

    public virtual void Enter(object? obj) { }
    public virtual void Update() { }
    public virtual void Exit(int nextStateId, object? obj) { }
}
