using Game.Fight.Skill;
using Game.Sprite;
using static Game.Fight.Buff.BuffTypeEnum;

namespace Game.Fight.Buff;

/// <summary>Applies the buffs of skills and hit boxes.</summary>
public static class BuffUtils
{
    public static void AddHitBuff(List<int> buffs, TActor target, int hurt, TActor? attacker)
    {
        foreach (int id in buffs)
        {
            if (!target.Data.IsDie)
                target.FightComp.BuffData.AddBuff(id, new(hurt, target.WorldPos), attacker);
        }
    }

    /// <summary>Starts a buff at a position. Does nothing for types that need an actor.</summary>
    public static void AddNoTargetBuffLogic(int buffId, BuffParameter parameter, TActor? attacker)
    {
        if (CH<CR8Buff>.I(buffId) is { } row && (BuffTypeEnum)row.BuffState is Swamp or Thunder or Burning)
            BuffManager.I.AddAtPosition(row, parameter, attacker);
    }

    /// <summary>Returns the colour of damage numbers. That of the attacker takes precedence over the buff's.</summary>
    public static int GetColorByBuffType(BuffTypeEnum type, TActor? attacker)
    {
        if (attacker != null) return SkillUtils.GetSkillHurtColor(attacker);

        return type switch
        {
            Poison or Swamp => ColorConst.BUFF_POISON_COLOR,
            Ice or IceFrozen => ColorConst.BUFF_SLOW_DOWN_COLOR,
            _ => ColorConst.DEFAULT_HURT_COLOR,
        };
    }
}
