using Game.Fight.Skill;
using static Dizi.Game.Sprite.SpriteAnimStateEnum;
using static Dizi.Game.Sprite.SpriteDirectionEnum;

namespace Game.Sprite;

/// <summary>What an actor does at the moment: one state, which its fight component and the board choose.</summary>
public sealed class SpriteStateComp
{
    readonly TActor actor;
    readonly StandState stand;
    readonly MoveToPosState move;
    readonly AttackState attack;
    readonly SkillState skill;
    readonly DieState die;

    public SpriteStateComp(TActor owner)
    {
        actor = owner;
        stand = new(owner);
        move = new(owner);
        attack = new(owner);
        skill = new(owner);
        die = new(owner);
    }

    public TBaseState? CurrState { get; private set; }

    /// <summary>Whether a skill is shown. Meanwhile no common attack begins.</summary>
    public bool IsInSkill => CurrState == skill;

    public void Stand() => SwitchState(stand);

    /// <summary>Walks along the path to the home.</summary>
    public void MoveToCapturePoint() => SwitchState(move);

    /// <summary>Begins a plain attack, without a skill.</summary>
    public void Strike(TActor enemy) => Attack((int)SkillTriggerModeEnum.NONE, 0, enemy);

    /// <param name="mode">The list that the skill stands in: a <see cref="SkillTriggerModeEnum"/>.</param>
    public void Attack(int mode, int index, TActor? target) => SwitchState(attack.With(mode, index, target));

    public void Skill(int mode, int index, TActor? target) => SwitchState(skill.With(mode, index, target));

    /// <param name="isKill">Whether the actor fell in the fight, which pays and may end the level.</param>
    public void Die(bool isKill)
    {
        if (actor.Data.IsDie) return;

        die.IsKill = isKill;
        SwitchState(die);
    }

    public void SwitchState(TBaseState next)
    {
        CurrState?.Exit();
        CurrState = next;
        next.Enter();
    }

    public void Update() => CurrState?.Update();
}

/// <summary>A state of an actor. There is one of each for every actor, so that a change makes nothing new.</summary>
public abstract class TBaseState(TActor owner)
{
    protected TActor actor => owner;

    public abstract void Enter();
    public virtual void Update() { }
    public virtual void Exit() { }
}

sealed class StandState(TActor actor) : TBaseState(actor)
{
    public override void Enter()
    {
        if (actor.Data.IsSolider) actor.AnimComp.AnimDirection = S;

        // From his place the dragon looks at the field.
        if (actor.Data.IsDragon) actor.AnimComp.AnimDirection = NW;
        actor.AnimComp.AnimState = ANIM_STAND;
    }
}

sealed class MoveToPosState(TActor actor) : TBaseState(actor)
{
    public override void Enter()
    {
        actor.AnimComp.AnimState = ANIM_MOVE;
        actor.MoveComp.MoveToDestination();
    }

    public override void Exit() => actor.MoveComp.Stop();
}

/// <summary>One blow. Afterwards the actor stands, until its fight component lets it strike again.</summary>
class AttackState : TBaseState
{
    readonly Action rest;
    int mode;
    int index;
    TActor? target;

    public AttackState(TActor owner) : base(owner) => rest = Rest;

    public AttackState With(int skillMode, int skillIndex, TActor? skillTarget)
    {
        mode = skillMode;
        index = skillIndex;
        target = skillTarget;
        return this;
    }

    public override void Enter()
    {
        if (target is { } enemy) actor.AnimComp.Face(enemy.WorldPos);
        actor.AnimComp.AnimState = ANIM_ATTACK;
        actor.AnimComp.SetAnimSpriteReached(rest);
        actor.FightComp.SkillData.UseSkill(mode, target, index);
    }

    /// <summary>Ends the attack when the target has fallen.</summary>
    public override void Update()
    {
        if (target is not { Data.IsDie: true }) return;

        target = null;
        actor.FightComp.OnTargetFallen();
    }

    public override void Exit() => actor.AnimComp.SetAnimSpriteReached(null);

    protected virtual void Rest()
    {
        actor.AnimComp.SetAnimSpriteReached(null);
        actor.AnimComp.AnimState = ANIM_STAND;
    }
}

/// <summary>A skill is shown to its end; then the next decision follows at once.</summary>
sealed class SkillState(TActor actor) : AttackState(actor)
{
    protected override void Rest()
    {
        actor.AnimComp.SetAnimSpriteReached(null);
        actor.StateComp.Stand();
        actor.FightComp.AttackLogic();
    }
}

/// <summary>The end of a life. The pool gives the actor its next one.</summary>
sealed class DieState(TActor actor) : TBaseState(actor)
{
    public bool IsKill { get; set; }

    public override void Enter()
    {
        actor.Data.IsDie = true;
        actor.MoveComp.Stop();
        actor.FightComp.Reset();
        actor.VisibleComp.VisibleSpriteRender = false;
        actor.HitComp.Reset();

        actor.OnFallen(IsKill);
    }
}
