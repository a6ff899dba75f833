using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Dizi.Game.Sprite.Fight;

// Bonuses for the hits of each side. Damage over time doesn't get them.
public sealed partial class SceneBattleManager
{
    /// <summary>Ids of the player's properties for dealing more damage, and for taking less.</summary>
    public const int PVEDMGADD = TableSet.MoreDamage, PVEDMGREDUCE = TableSet.LessDamage;

    /// <summary>0.1 stands for 10% more damage dealt, or 10% less damage taken.</summary>
    public float DmgAdditive_My, DmgAdditive_Enemy, DmgReduction_My, DmgReduction_Enemy;

    /// <summary>Returns the factor for the damage of a camp's hits.</summary>
    public float DamageFactorOf(SpriteCampEnum attacker)
    {
        float bonus = attacker == CAMP_SELF ? DmgAdditive_My - DmgReduction_Enemy : DmgAdditive_Enemy - DmgReduction_My;
        return Math.Clamp(1 + bonus, .5f, 1.5f);
    }

    /// <summary>Determines the bonuses for the current fight: the player's, and those of the stage. There are none in the arena.</summary>
    public void FreshDamageAddition()
    {
        var (dealt, taken) = FightType switch
        {
            BattleType.LEVEL when Level?.GetLevelCfg() is { } row => (row.AttDmg, row.AttReDmg),
            BattleType.SPECIAL_LEVEL when Level?.GetSpecialLevelCfg() is { } row => (row.AttDmg, row.AttReDmg),
            _ => (0, 0),
        };
        DmgAdditive_Enemy = dealt / 10000f;
        DmgReduction_Enemy = taken / 10000f;

        bool isStage = FightType is BattleType.LEVEL or BattleType.SPECIAL_LEVEL;
        DmgAdditive_My = isStage ? Property(PVEDMGADD) : 0;
        DmgReduction_My = isStage ? Property(PVEDMGREDUCE) : 0;

        static float Property(int id) => (float)PlayerGameData.I.PropData.GetPropValue(id, isReal: true);
    }
}
