using Game.Fight.Skill;
using Game.Sprite;
using static Game.Fight.Buff.BuffTypeEnum;

namespace Game.Fight.Buff;

/// <summary>Hands out buffs as the rows of skills and hit boxes say.</summary>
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

    /// <summary>Begins a buff at a place, which only some kinds can do.</summary>
    public static void AddNoTargetBuffLogic(int buffId, BuffParameter parameter, TActor? attacker)
    {
        if (CH<CR8Buff>.I(buffId) is { } row && (BuffTypeEnum)row.BuffState is Swamp or Thunder or Burning)
            BuffManager.I.AddAtPlace(row, parameter, attacker);
    }

    /// <summary>The colour of the numbers. Whoever strikes has his own.</summary>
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
