using Dizi.Game.Sprite;
using Dizi.Game.State;
using HFSM;
using static Dizi.Game.State.StateConfig;

namespace Dizi.Game.Comp;

/// <summary>Runs a unit's AI on each turn of <see cref="BattleFrame"/>. The AI is only created when the unit starts to fight.</summary>
public sealed class SpriteStateComp : SpriteComp
{
    StateMachine<int, TActor>? machine;

    /// <summary>One of <see cref="StateConfig"/>; <see cref="STATE_NONE"/> while the AI isn't running.</summary>
    public int StateId => machine?.ActiveState?.Id ?? STATE_NONE;

    /// <summary>Starts the AI from the beginning, even if it is already running.</summary>
    public void StartFight()
    {
        int opening = Data.ArmyTable.BeginTarget;
        if (machine == null || machine.Parameters.Get<int>(Param_BeginTarget) != opening)
        {
            machine = StateMachineFactory.Create(actor);
            machine.Parameters.SetOrCreate(Param_BeginTarget, opening);
        }

        // If a jump is still pending, the unit must make it before it chooses a target.
        actor.MoveComp.Update();
        machine.Init();
        BattleFrame.Join(this);
    }

    public void StopFight()
    {
        if (machine?.ActiveState == null) return;

        BattleFrame.Leave(this);
        machine.RequestStateChange(STATE_NONE, forceInstantly: true);
    }

    public void Stand()
    {
        StopFight();
        actor.AnimComp.AnimState = SpriteAnimStateEnum.ANIM_STAND;
    }

    public void StartFrozen() => Interrupt(STATE_FROZEN);
    public void StartDizzy() => Interrupt(STATE_DIZZY);
    public void Win() => Interrupt(STATE_WIN);

    public override void OnRemove()
    {
        BattleFrame.Leave(this);
        machine = null;
    }

    /// <summary>Removes the state machine. It depends on the unit's data, so new data requires a new one.</summary>
    internal void RemoveMachine()
    {
        StopFight();
        machine = null;
    }

    internal void UpdateSm()
    {
        machine?.OnExecute();
        actor.MoveComp.Update();
    }

    /// <summary>
    /// Switches the unit to a state immediately. Ignores units that have fallen, since they would die and drop their loot a second time.
    /// </summary>
    void Interrupt(int state)
    {
        if (machine?.ActiveState != null && !Data.IsDie)
            machine.RequestStateChange(state, forceInstantly: true);
    }
}
