using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Dizi.Game.Sprite.Fight;

// What makes all blows of a side stronger or weaker.
public sealed partial class SceneBattleManager
{
    /// <summary>The player's properties for more damage dealt, and for less taken.</summary>
    public const int PVEDMGADD = TableSet.MoreDamage, PVEDMGREDUCE = TableSet.LessDamage;

    /// <summary>0.1 is a tenth more dealt, or a tenth less taken.</summary>
    public float DmgAdditive_My, DmgAdditive_Enemy, DmgReduction_My, DmgReduction_Enemy;

    /// <summary>What the hits of a camp are multiplied by.</summary>
    public float DamageFactorOf(SpriteCampEnum attacker)
    {
        float bonus = attacker == CAMP_SELF ? DmgAdditive_My - DmgReduction_Enemy : DmgAdditive_Enemy - DmgReduction_My;
        return Math.Clamp(1 + bonus, .5f, 1.5f);
    }

    /// <summary>Works out what raises and lowers damage: the player's drills and the level's handicap. In the arena nothing does.</summary>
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

        bool drillsCount = FightType is BattleType.LEVEL or BattleType.SPECIAL_LEVEL;
        DmgAdditive_My = drillsCount ? Property(PVEDMGADD) : 0;
        DmgReduction_My = drillsCount ? Property(PVEDMGREDUCE) : 0;

        static float Property(int id) => (float)PlayerGameData.I.PropData.GetPropValue(id, isReal: true);
    }
}
