using Game.Config;

namespace Cfg.H;

// Rules of the world map. Client and server must get the same results.
public sealed partial class TableSet
{
    /// <summary>Line-ups that join a rally may arrive this long after its time is up, in milliseconds.</summary>
    public const long RallyGracePeriod = 120_000;

    /// <summary>Maximum number of line-ups in a rally, including the organizer's.</summary>
    public static int MaxRallyLineups => (int)MetaConfig.RallyPlayerNum;

    /// <summary>
    /// Number of victories per day that yield all rewards in the row of a rally's monster. Later ones yield the first reward at most.
    /// </summary>
    public const int FullRewardRallies = 5;

    const int MarchSpeedRow = 10135037;

    /// <summary>Stages that unlock each level of rally targets.</summary>
    static readonly int[] rallyStages = [0, 28, 34, 42, 52];

    /// <summary>Returns the file with the positions of altars and contested buildings on a server's map.</summary>
    /// <param name="number">Number of the file, from <see cref="CMapSize.RandomUnit"/>.</param>
    public static string PositionsFile(int number) => $"{TableSchema.Folder}RandomMapUnit/RandomMapUnitCfg_{number}.tsv";

    /// <summary>Returns the duration of a march in whole seconds.</summary>
    /// <param name="distance">In units.</param>
    /// <param name="bonus">Total speed bonus; .1 is 10 %.</param>
    public int MarchSeconds(double distance, double bonus, bool isRally = false)
    {
        double speed = MarchSpeed(isRally ? MetaConfig.RallyMovingSpeed : MetaConfig.TroopsMovingSpeed, bonus);
        return Math.Max(1, (int)(distance / speed));
    }

    /// <summary>Returns the speed in units per second.</summary>
    /// <param name="speed">Speed of the troops without bonuses.</param>
    /// <inheritdoc cref="MarchSeconds"/>
    public double MarchSpeed(double speed, double bonus) => (Find<CConstConfig>(MarchSpeedRow)?.Val ?? 1) * speed * (1 + bonus);

    /// <summary>Returns the speed bonus of a line-up; .1 is a tenth.</summary>
    /// <param name="bonus">
    /// Returns a property of the player by id, including bonuses from the heroes in the line-up. Fractions are in ten-thousandths, except
    /// for that of the month card.
    /// </param>
    public static double MarchSpeedBonus(Func<int, double> bonus)
    {
        double shares = bonus(GameConfig.AllianceMarchSpeedBuffId) + bonus(GameConfig.TechBuffTroopSpeedUpId);
        return bonus(GameConfig.MonthCardBuffSpeedUpId) + shares / Whole;
    }

    /// <summary>Returns the combat power of a monster; 0 if its band doesn't include this level.</summary>
    public int MonsterPower(int band, int level) => MonsterRow(band, level)?.BeginNum ?? 0;

    public CNpcTroopPower? MonsterRow(int band, int level)
    {
        var row = Find<CNpcTroopPower>(MonsterId(band, level));
        return row?.Type == band ? row : null;
    }

    /// <summary>
    /// Returns the item for moving a city. On land of the player's alliance, that is the cheaper one, unless they only have the other.
    /// </summary>
    /// <param name="countOf">Returns how many of an item the player has.</param>
    public static int TeleportItem(bool isToOwnLand, Func<int, long> countOf)
    {
        int common = (int)MetaConfig.NormalTeleportItemID;
        int allied = (int)MetaConfig.UnionTeleportItemID;
        if (!isToOwnLand) return common;

        bool hasOnlyCommon = countOf(allied) <= 0 && countOf(common) != 0;
        return hasOnlyCommon ? common : allied;
    }

    /// <summary>Returns the highest level of rally targets that this stage has unlocked.</summary>
    public static int RallyLevelAt(int stage) => rallyStages.Count(first => stage >= first);

    /// <summary>The highest level of rally targets.</summary>
    public static int MaxRallyLevel => rallyStages.Length;

    /// <summary>Returns the stage that unlocks a level of rally targets.</summary>
    public static int RallyStageOf(int level) => rallyStages[level - 1];

    /// <summary>Returns the rewards of a summoned monster for a player in the given era.</summary>
    public IReadOnlyList<CValTypId_isi> SummonedPrizes(int band, int era)
    {
        if (Find<CNpcSpecialDrop>(band)?.Drop is not [_, ..] drops) return [];

        int reward = drops[Math.Clamp(era, 1, drops.Count) - 1];
        return Find<CReward>(reward)?.View ?? [];
    }

    /// <summary>Returns the row id of a monster at the given level. It is the same in <see cref="CNpcTroop"/>.</summary>
    public static int MonsterId(int band, int level) => 100 * band + level;

    /// <summary>Returns the highest level of resource points visible to players at this stage; 0 if there are none yet.</summary>
    public static int PointLevelAt(int stage) => (stage - 1) / 10;

    /// <summary>
    /// Returns a line-up's gathering speed in an area's building, as a percentage of its yield. The first to arrive are the fastest.
    /// </summary>
    /// <param name="place">Order of arrival, from 0.</param>
    public static int GatheringShare(int place)
    {
        int faster = MetaConfig.UnionWarGatherRankSpeedUp.ElementAtOrDefault(place);
        return faster > 0 ? faster : 100;
    }

    /// <summary>Returns how fast a line-up gathers in an area's building, in gold per millisecond.</summary>
    /// <param name="bonus">.1 is a tenth.</param>
    public static double GatheringSpeed(CUnionWarBuilding building, int place, double bonus) =>
        building.Yield[0].Val * GatheringShare(place) / 100 * (1 + bonus);

    /// <summary>
    /// Whether one type of soldier has an advantage over another on the map. Archers beat shield-bearers, who beat surgeons, who beat fire
    /// throwers, who beat archers. 0 stands for no soldiers.
    /// </summary>
    public static bool IsStrongAgainst(int kind, int other)
    {
        int[] percent = kind switch
        {
            1 => MetaConfig.battle_restrict1,
            2 => MetaConfig.battle_restrict2,
            3 => MetaConfig.battle_restrict3,
            4 => MetaConfig.battle_restrict4,
            _ => [],
        };
        return percent.ElementAtOrDefault(other - 1) > 100;
    }

    /// <summary>Returns the damage factor of one type of soldier against another on the map.</summary>
    public static double DamageFactor(int kind, int other) => IsStrongAgainst(kind, other) ? 1.3 : 1;

    /// <summary>Returns the factor by which bonuses for battles make a line-up stronger on the map than its power suggests.</summary>
    /// <inheritdoc cref="DrilledDamage"/>
    public static double DrillAdvantage(Func<int, double> bonus, double bonds)
    {
        double health = 1 + bonus(MoreHealth) / Whole;
        double blows = (1 + DrilledDamage(bonus, bonds)) / Math.Max(.1, 1 - bonus(LessDamage) / Whole);
        return Math.Sqrt(health * blows);
    }

    /// <summary>Returns a line-up's additional damage on the map; .1 is a tenth. Excludes bonds, which its power contains.</summary>
    /// <param name="bonus">Returns a property by id, including bonuses from the heroes in the line-up, in ten-thousandths.</param>
    /// <param name="bonds">Part of that property that comes from the bonds of the camp; .1 is a tenth.</param>
    public static double DrilledDamage(Func<int, double> bonus, double bonds) => bonus(MoreDamage) / Whole - bonds;

    /// <summary>Returns a row id of <see cref="CSoldier"/>. On the map, levels above the last one have no effect.</summary>
    public static int SoldierRow(int kind, int level) => CR8Soldier.IdOf(kind, Math.Clamp(level, 1, CR8Soldier.MaxLevel));

    /// <summary>Returns the names of the acts with these ids. Skips those that don't exist.</summary>
    public List<string> ActNames(IEnumerable<int> actIds) =>
        [.. actIds.Where(id => id > 0).Select(Find<CSkillActList>).OfType<CSkillActList>().Select(act => act.Name)];

    /// <summary>Returns the rewards by rank for defeating a nest's guard. A level without its own rewards has those of the first.</summary>
    public List<CNestGuardRewardGrad> GuardBands(int level)
    {
        var bands = All<CNestGuardRewardGrad>().ToLookup(band => band.Level);
        return [.. bands[bands.Contains(level) ? level : 1]];
    }

    /// <summary>Ranks after the last band get the same reward as that band.</summary>
    public CNestGuardRewardGrad? GuardBandOf(int level, int place)
    {
        var bands = GuardBands(level);
        return bands.Find(band => band.Rank.IncludesRank(place)) ?? bands.LastOrDefault();
    }
}
