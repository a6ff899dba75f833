using Game.Fight.Skill;

namespace Game.Sprite;

/// <summary>The states of an actor, of which one is active.</summary>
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

    /// <summary>Whether the actor is using a skill, which delays its next regular attack.</summary>
    public bool IsInSkill => CurrState == skill;

    public void Stand() => SwitchState(stand);

    /// <summary>Walks along the path to the home.</summary>
    public void MoveToCapturePoint() => SwitchState(move);

    /// <summary>Uses the plain attack. An actor without one only plays the animation.</summary>
    public void Attack(TActor enemy) => SwitchState(attack.With(actor.FightComp.SkillData.PlainAttack, enemy));

    public void Skill(TBaseSkill used, TActor enemy) => SwitchState(skill.With(used, enemy));

    /// <param name="isKill">For a monster, whether it was killed. This gives a reward and may end the level.</param>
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
