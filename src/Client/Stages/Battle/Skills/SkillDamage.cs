using Dizi.Game.Sprite.Fight;
using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.Game.Sprite.Skill;

/// <summary>
/// Calculates the damage of hits, without any randomness. Ratios are in ten-thousandths. Negative damage stands for healing.
/// </summary>
public static class SkillDamage
{
    const int Whole = ArmyFormationUtils.Whole;

    /// <summary>A soldier's level is multiplied by this for the defence curves.</summary>
    const int SoldierLevelFactor = 3;

    /// <summary>Maximum row of the defence curves that soldiers use.</summary>
    const int MaxSoldierCurveLevel = 360;

    /// <summary>
    /// Returns the damage of a full hit: the attack, reduced by the target's defence and adjusted by the bonuses of both sides. At least 1.
    /// </summary>
    public static int BaseDamage(TActor attacker, TActor target, bool skipDmgAdd = false)
    {
        float defence = target.Data.GetAttribute(SPRITE_DEF);
        float blocked = defence / (DefenceConstant(attacker.Data, target.Data) + defence);
        float ignored = attacker.Data.GetAttribute(SPRITE_ARMOR_BREAK) / (float)Whole;
        float raw = (1 - blocked * (1 - ignored)) * attacker.Data.GetAttribute(SPRITE_ATK);
        if (!skipDmgAdd) raw *= SceneBattleManager.I.DamageFactorOf(attacker.Data.SpriteCamp);

        return Math.Max(1, int.CreateSaturating(raw));
    }

    public static int Hurt_Normal(TActor attacker, TActor target, int ratio) => ratio switch
    {
        0 => 0,
        < 0 => BaseDamage(attacker, target),
        _ => CalcValueByRatio10000(BaseDamage(attacker, target), ratio),
    };

    /// <summary>The target's defence reduces healing in the same way as damage.</summary>
    public static int Hurt_Heal(TActor healer, TActor target, int ratio) =>
        ratio == 0 ? 0 : -CalcValueByRatio10000(BaseDamage(healer, target, skipDmgAdd: true), ratio);

    /// <summary>
    /// Returns the damage of a charge, which depends on how much faster than normal the attacker is. No skill in the table uses this.
    /// </summary>
    public static int Hurt_ExtraSpeed(TActor attacker, TActor target, int ratio)
    {
        float speed = attacker.MoveComp.curMoveSpeed;
        float usual = attacker.Data.ArmyTable.MidSpeed;
        if (speed <= usual || ratio == 0) return 0;

        float extraSpeed = (speed - usual) / usual;
        return CalcValueByRatio10000(BaseDamage(attacker, target), ratio, extraSpeed);
    }

    /// <summary>Applies the fixed shield first, and then the percentage. Shields don't reduce healing.</summary>
    public static int ApplyShields(int damage, BuffData shields)
    {
        if (damage <= 0) return damage;

        long rest = Math.Max(0, damage - shields.ShieldValue);
        return (int)(rest - rest * shields.ShieldPercentValue / Whole);
    }

    /// <summary>At least 1.</summary>
    public static int CalcValueByRatio10000(long value, int ratio) => (int)Math.Clamp(value * ratio / Whole, 1, int.MaxValue);

    /// <inheritdoc cref="CalcValueByRatio10000(long, int)"/>
    public static int CalcValueByRatio10000(long value, int ratio, float extRatio) =>
        Math.Max(1, int.CreateSaturating(value * ratio / Whole * extRatio));

    /// <summary>
    /// Returns the defence that would block half of a hit. The attacker's level determines the row, and the type of target the table.
    /// </summary>
    static float DefenceConstant(SpriteData attacker, SpriteData target)
    {
        int level = IsHeroLike(attacker) ? attacker.GrowLevel : Math.Min(attacker.GrowLevel * SoldierLevelFactor, MaxSoldierCurveLevel);
        var constant = IsHeroLike(target) ? CH<CR8HeroLv>.I(level)?.DefC : CH<CArmyLvUp>.I(level)?.DefC;
        return constant ?? 0;
    }

    static bool IsHeroLike(SpriteData unit) => unit.IsHero || unit.IsSummon;
}
