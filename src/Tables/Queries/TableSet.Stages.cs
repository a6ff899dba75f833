using Game.Config;

namespace Cfg.H;

// Enemies and rewards of stages, and idle income
public sealed partial class TableSet
{
    /// <summary>Returns the row for a stage's battle and rewards. Beyond the last stage, the last row applies.</summary>
    public CLevel Stage(int stage) => Find<CLevel>(stage) ?? All<CLevel>()[^1];

    /// <summary>Returns the era in whose region a stage is located. Each era has the same number of roads.</summary>
    public int EraOfStage(int stage) => (Stage(stage).MapShow - 1) * All<CChapterReward>().Count / All<CLevel>()[^1].MapShow;

    /// <summary>
    /// Returns the gold or experience for winning a stage. Part of it may be in the chest of a later stage, so this is derived from the
    /// idle income, which yields the same amount in 500 minutes.
    /// </summary>
    public long LootOfStage(int stage, int currency)
    {
        const int minutes = 500, partsOfOne = 10_000;
        var row = Stage(stage);
        return (currency == CfgConst.HeroExpId ? row.Drop2 : row.Drop1) * 60L * minutes / partsOfOne;
    }

    /// <summary>
    /// Returns how much of a currency can be bought per day. For gold and experience, that is a quarter of a stage's reward, at least 500.
    /// </summary>
    public long MaxForSale(int stage, int currency)
    {
        const long minPerDay = 500;
        return currency is CfgConst.GoldId or CfgConst.HeroExpId
            ? Math.Max(minPerDay, LootOfStage(stage, currency) / 4)
            : long.MaxValue;
    }

    /// <summary>Returns the maximum gold or experience per day from lost battles.</summary>
    public static long MaxLostFightLoot(int currency, int castleLevel)
    {
        var (first, perLevel) = currency == CfgConst.HeroExpId
            ? (MetaConfig.MaxEXP_LevelFail_Base, MetaConfig.MaxEXP_LevelFail_Ratio)
            : (MetaConfig.MaxCoin_LevelFail_Base, MetaConfig.MaxCoin_LevelFail_Ratio);
        return (long)(first + perLevel * castleLevel);
    }

    /// <summary>Parses the enemies of a stage by row. Each is 0, a soldier's id, or a hero's row id times 1000 plus their level.</summary>
    public static List<int[]> ReadFormation(IEnumerable<string> lines) =>
        [.. lines.Select(line => Array.ConvertAll(line.Split(','), id => CParse.ReadInteger(id)))];

    /// <summary>Returns the total number of enemies in all previous stages.</summary>
    public int EnemiesBefore(int stage)
    {
        var counts = Index(static tables => tables.All<CLevel>()
            .Where(row => row.Id > 0)
            .Select(row => ReadFormation(row.Formation).Sum(line => line.Count(enemy => enemy != 0)))
            .ToArray());
        return counts.Take(stage - 1).Sum();
    }

    /// <summary>Returns the idle income for a period. The stage's rate is in ten-thousandths per second; the bonus is a fraction.</summary>
    public static long IdleYield(int rate, long seconds, double bonus) => (long)((1 + bonus) * rate * seconds / 10000);

    /// <summary>Returns the number of seconds until the chest for idle income is full.</summary>
    /// <param name="bonus">A fraction.</param>
    public static long IdleTime(double bonus) => (long)((1 + bonus) * MetaConfig.OnHookStorageCubage * TimeSpan.SecondsPerHour);
}
