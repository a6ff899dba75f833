using Dizi.Game.Sprite;
using Dizi.Game.State;
using HFSM;
using static Dizi.Game.State.StateConfig;

namespace Dizi.Game.Comp;

/// <summary>Runs a unit's AI turn by turn, as <see cref="BattleFrame"/> says. Before the first fight its commands do nothing.</summary>
public sealed class SpriteStateComp : SpriteComp
{
    StateMachine<int, TActor>? machine;

    /// <summary>One of <see cref="StateConfig"/>; <see cref="STATE_NONE"/> while the unit isn't fighting.</summary>
    public int StateId => machine?.ActiveState?.Id ?? STATE_NONE;

    /// <summary>Begins with the opening, even when the unit is fighting already.</summary>
    public void StartFight()
    {
        int opening = Data.ArmyTable.BeginTarget;
        if (machine == null || machine.Parameters.Get<int>(Param_BeginTarget) != opening)
        {
            machine = StateMachineFactory.Create(actor);
            machine.Parameters.SetOrCreate(Param_BeginTarget, opening);
        }

        // A unit that was placed in this very frame must be there before it chooses a target.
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

    /// <summary>Forgets the state machine. It is built for the unit's data, so new data needs a new one.</summary>
    internal void DropMachine()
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
    /// Puts the unit into a state at once. The fallen are left alone: they would die, and pay their reward, a second time.
    /// </summary>
    void Interrupt(int state)
    {
        if (machine?.ActiveState != null && !Data.IsDie)
            machine.RequestStateChange(state, forceInstantly: true);
    }
}
