using Game.Fight.Skill;
using Game.Sprite.Fight;
using static Dizi.Game.Sprite.SpriteAnimStateEnum;
using static Dizi.Game.Sprite.SpriteDirectionEnum;

namespace Game.Sprite;

/// <summary>A state of an actor. Each actor creates its states once, so that switching between them doesn't allocate anything.</summary>
public abstract class TBaseState(TActor owner)
{
    protected TActor actor => owner;

    public abstract void Enter();
    public virtual void Update() { }
    public virtual void Exit() { }

    /// <summary>Returns to the standing animation after an attack.</summary>
    protected void Rest()
    {
        actor.AnimComp.SetAnimSpriteReached(null);
        actor.AnimComp.AnimState = ANIM_STAND;
    }
}

sealed class StandState(TActor actor) : TBaseState(actor)
{
    public override void Enter()
    {
        if (actor.Data.IsSolider) actor.AnimComp.AnimDirection = S;

        // Makes the dragon face the field.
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

/// <summary>A single attack. The actor then stands until its fight component chooses the next action.</summary>
class AttackState : TBaseState
{
    readonly Action shown;
    TBaseSkill? skill;
    TActor? target;

    public AttackState(TActor owner) : base(owner) => shown = OnShown;

    public AttackState With(TBaseSkill? used, TActor? aimedAt)
    {
        skill = used;
        target = aimedAt;
        return this;
    }

    public override void Enter()
    {
        if (target is { } enemy) actor.AnimComp.Face(enemy.WorldPos);
        actor.AnimComp.AnimState = ANIM_ATTACK;
        actor.AnimComp.SetAnimSpriteReached(shown);
        actor.FightComp.SkillData.UseSkill(skill, target);
    }

    /// <summary>Notifies the fight component once the target has died.</summary>
    public override void Update()
    {
        if (target is not { Data.IsDie: true }) return;

        target = null;
        actor.FightComp.OnTargetFallen();
    }

    public override void Exit() => actor.AnimComp.SetAnimSpriteReached(null);

    /// <summary>Called at the end of the attack animation.</summary>
    protected virtual void OnShown() => Rest();
}

/// <summary>A skill of a soldier or the dragon. When its animation has finished, the actor immediately chooses its next action.</summary>
sealed class SkillState(TActor actor) : AttackState(actor)
{
    protected override void OnShown()
    {
        actor.StateComp.Stand();
        ((SpriteTowerFightComp)actor.FightComp).AttackLogic();
    }
}

/// <summary>The actor is dead. It leaves this state when it is reset.</summary>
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
