using Game.Fight.Skill;

namespace Game.Sprite.Fight;

/// <summary>
/// A soldier on a tower and the dragon in its nest stay where they are. They strike the enemy who came first of all within reach, at their
/// own pace, as long as anybody is there.
/// </summary>
public sealed class SpriteTowerFightComp(TActor owner) : SpriteFightComp(owner)
{
    readonly SpriteTargetTrigger targetTrigger = new(owner);

    /// <summary>Seconds to the next attack; null while nobody is in reach.</summary>
    float? untilAttack;

    /// <summary>False while the player carries the soldier, or while he is on his way to be merged.</summary>
    bool isCanFight = true;

    public override bool IsCanFight => isCanFight;

    /// <summary>Whoever waits to be merged doesn't fight, and neither does a dragon that has fallen.</summary>
    bool IsAtPost => isCanFight && (actor.Data.IsOnTower || actor.Data is { IsDragon: true, IsDie: false });

    public override void Reset()
    {
        ResetNoTarget();
        targetTrigger.ClearAllTarget();
    }

    /// <summary>Lets the soldier fight, or takes him off his post. Then he forgets what he was about to do, and his buffs end.</summary>
    public void UpdateCanFight(bool canFight)
    {
        isCanFight = canFight;
        if (!canFight) ResetNoTarget();
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        if (!IsAtPost) return;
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

    /// <summary>Begins to attack, or ends it.</summary>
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

    /// <summary>Decides whom to strike, and with what.</summary>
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

    /// <summary>Strikes once more, at once. The next blow still comes when it is due.</summary>
    public void AttackForce()
    {
        if (!IsAtPost || BuffData.IsStunned) return;

        if (!IsValidTarget) target = FindAttackTarget();
        if (target is { } enemy) actor.StateComp.Attack(enemy);
    }

    /// <summary>Strikes the next enemy at once.</summary>
    public override void OnTargetFallen()
    {
        target = null;
        if (untilAttack != null) AttackLogic();
    }

    /// <summary>Ends what the actor was doing. It still knows who is within reach.</summary>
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
