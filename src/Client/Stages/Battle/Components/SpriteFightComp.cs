using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.Game.Comp;

/// <summary>Manages a unit's target, its attack timing, its health and its buffs.</summary>
public sealed class SpriteFightComp : SpriteComp
{
    /// <summary>Skill id if the unit can't attack, or if its target is out of reach.</summary>
    public const int NoSkill = -1;

    public TActor? target;

    double coolDownEnd;
    int commonAtkCount;

    public BuffData BuffData => field ??= new(actor);
    public bool IsInAttackCD => !Clock.HasReached(coolDownEnd);

    /// <summary>Seconds; -1 if the cool-down is over.</summary>
    public float AttackCDRemainingTime => IsInAttackCD ? (float)(coolDownEnd - Clock.ExactTime) : -1;

    public void Init() => Reset();

    public void Reset()
    {
        BuffData.Reset();
        target = null;
        commonAtkCount = 0;
        coolDownEnd = 0;
    }

    public override void Dispose()
    {
        BuffData.Reset();
        target = null;
    }

    /// <summary>In seconds.</summary>
    public float GetAttackTimeInterval() => Data.GetAttribute(SPRITE_SHOOT_SPEED) / 1000f / (1 + BuffData.DeltaAtkSpeedScale);

    /// <summary>Normal attacks since the last special one.</summary>
    public int CommonAtkCount() => commonAtkCount;

    /// <summary>
    /// Starts the cool-down and chooses the skill, which is a special one after a number of normal attacks. A victim out of reach only
    /// becomes the target. Returns false if the unit can't attack the victim now.
    /// </summary>
    public bool Attack(TActor? victim, out int skillId)
    {
        skillId = NoSkill;
        if (victim == null || !IsCanAttack(victim)) return false;

        target = victim;
        if (!IsInAttackRange(victim)) return true;

        coolDownEnd = Clock.ExactTime + GetAttackTimeInterval();

        bool isSpecial = Data.skillId > 0 && commonAtkCount >= Data.ArmyTable.PerSkill;
        skillId = isSpecial ? Data.skillId : Data.commonAttackId;
        commonAtkCount = isSpecial ? 0 : commonAtkCount + 1;
        return true;
    }

    public bool IsCanAttack(TActor victim)
    {
        bool isReady = IsCanBeAttack() && !InHeroSkillAction() && !IsInAttackCD;
        return isReady && !victim.IsGone && !victim.CantAttacked;
    }

    public bool IsCanBeAttack() => !actor.IsGone && !Data.IsPrewareNoAttack;
    public bool IsTargetValid() => target is { Data.IsKilled: false } && target.FightComp.IsCanBeAttack();
    public bool InHeroSkillAction() => Data.heroSkill?.InSuperArmor() == true;

    public bool IsInAttackRange(TActor victim)
    {
        float range = Data.GetAttribute(SPRITE_MAX_ATK_RANGE) / 2f;
        return actor.MoveComp.IsInAttackRange(victim, range * range);
    }

    /// <summary>Whether the unit is so close to its target that it stands still while reloading.</summary>
    public bool IsInMinAttackRange()
    {
        float near = Data.GetAttribute(SPRITE_MIN_ATK_RANGE);
        return target != null && actor.MoveComp.DistanceSquaredTo(target) < near * near;
    }

    public void EnableHeroSkillAuto(bool enable)
    {
        if (Data.heroSkill is not { } skill) return;

        if (enable)
            actor.EffectComp.EffectPlayer.PlayHeroSkillAuto(actor, skill);
        else
            actor.EffectComp.EffectPlayer.StopHeroSkillAuto(skill);
    }

    /// <summary>
    /// Reduces the unit's health. A negative amount heals it, up to its maximum. A unit without any health left falls on its next turn.
    /// </summary>
    public void Hurt(int hurt, TActor? attacker)
    {
        if (hurt > 0 && attacker != null) FightRecord.I.RecordHit(attacker, actor, hurt);

        int before = Data.GetAttribute(SPRITE_CURR_HP);
        int maxHp = hurt < 0 ? Data.GetAttribute(SPRITE_MAX_HP) : int.MaxValue;
        int left = (int)Math.Clamp((long)before - hurt, int.MinValue, maxHp);
        Data.SetAttribute(SPRITE_CURR_HP, left);
        RecordKiller(attacker);

        // Only count the health that was actually restored.
        int change = hurt > 0 ? -hurt : left - before;
        if (change > 0 && attacker != null) FightRecord.I.RecordHeal(attacker, change);

        actor.HpComp.UpdateHp();
        UILevelBlood.Current?.ShowChange(actor, change);
    }

    /// <summary>Stores who killed the unit: the first attacker whose hit left it without any health. Damage over time has none.</summary>
    void RecordKiller(TActor? attacker)
    {
        if (!Data.IsKilled)
            Data.KillerId = 0;
        else if (Data.KillerId == 0)
            Data.KillerId = attacker?.Data.Id ?? 0;
    }
}
