using Game.Fight.Skill;

namespace Game.Sprite.Fight;

/// <summary>
/// A soldier on a tower, or the dragon next to the nest. They don't move, and attack at regular intervals while there are enemies in range.
/// The enemy that arrived first is attacked first.
/// </summary>
public sealed class SpriteTowerFightComp(TActor owner) : SpriteFightComp(owner)
{
    readonly SpriteTargetTrigger targetTrigger = new(owner);

    /// <summary>Seconds until the next attack; null if none is due.</summary>
    float? untilAttack;

    /// <summary>False while the player drags the soldier, and while it is being merged or swapped automatically.</summary>
    bool isCanFight = true;

    public override bool IsCanFight => isCanFight;

    /// <summary>
    /// Whether the actor can fight unless it is stunned: a soldier on a tower who isn't being moved, or a dragon that isn't knocked out.
    /// </summary>
    bool IsReadyToFight => isCanFight && (actor.Data.IsOnTower || actor.Data is { IsDragon: true, IsDie: false });

    public override void Reset()
    {
        ResetNoTarget();
        targetTrigger.ClearAllTarget();
    }

    /// <summary>Allows or forbids the soldier to fight. Forbidding it also ends all attacks and buffs.</summary>
    public void UpdateCanFight(bool canFight)
    {
        isCanFight = canFight;
        if (!canFight) ResetNoTarget();
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        if (!IsReadyToFight) return;
        if (BuffData.IsStunned)
        {
            UpdateAttack(false);
            return;
        }

        targetTrigger.Radius = actor.Data.GetUnits(SpriteConfig.SPRITE_ATK_RANGE);
        if (targetTrigger.Update()) target = null;

        bool hasEnemies = targetTrigger.targetList.Count > 0;
        if (hasEnemies != untilAttack.HasValue) UpdateAttack(hasEnemies);
        if (untilAttack is not { } left) return;

        untilAttack = left - seconds;
        if (untilAttack <= 0) Attack();
    }

    /// <summary>Starts or stops attacking.</summary>
    public void UpdateAttack(bool attack)
    {
        if (attack && isCanFight)
        {
            untilAttack = 0;
        }
        else if (untilAttack != null)
        {
            untilAttack = null;
            if (!actor.Data.IsDie) actor.StateComp.Stand();
        }
    }

    /// <summary>Chooses a target and a skill, and starts the attack.</summary>
    public void AttackLogic()
    {
        if (!IsValidTarget) target = FindAttackTarget();
        if (target is not { } enemy || !isCanFight)
        {
            UpdateAttack(false);
            return;
        }

        var skill = SkillUtils.SoldierSkillTriggerLogic(SkillData);
        if (enemy is TMonster monster && !actor.Data.IsDragon) monster.FightComp.StartToCounterAttack(actor);

        untilAttack = AttackTimeInterval;
        if (skill != null)
            actor.StateComp.Skill(skill, enemy);
        else
            actor.StateComp.Attack(enemy);
    }

    /// <summary>Attacks immediately, in addition to the regular attacks.</summary>
    public void AttackForce()
    {
        if (!IsReadyToFight || BuffData.IsStunned) return;

        if (!IsValidTarget) target = FindAttackTarget();
        if (target is { } enemy) actor.StateComp.Attack(enemy);
    }

    /// <summary>Attacks the next enemy immediately.</summary>
    public override void OnTargetFallen()
    {
        target = null;
        if (untilAttack != null) AttackLogic();
    }

    /// <summary>Ends all attacks, skills and buffs, but keeps the list of enemies in range.</summary>
    void ResetNoTarget()
    {
        UpdateAttack(false);
        base.Reset();
    }

    TActor? FindAttackTarget()
    {
        foreach (var enemy in targetTrigger.targetList)
            if (!enemy.Data.IsDie) return enemy;
        return null;
    }

    void Attack()
    {
        if (actor.StateComp.IsInSkill)
            untilAttack = AttackTimeInterval;
        else
            AttackLogic();
    }
}
