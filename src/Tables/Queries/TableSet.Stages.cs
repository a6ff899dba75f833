using Game.Config;

namespace Cfg.H;

// Who waits in a stage, what a won one pays, and what the chest gathers meanwhile.
public sealed partial class TableSet
{
    /// <summary>The row that a stage is fought and paid by. Past the last stage the last row stays.</summary>
    public CLevel Stage(int stage) => Find<CLevel>(stage) ?? All<CLevel>()[^1];

    /// <summary>The era in whose land a stage lies. Each era has as many roads.</summary>
    public int EraOfStage(int stage) => (Stage(stage).MapShow - 1) * All<CChapterReward>().Count / All<CLevel>()[^1].MapShow;

    /// <summary>
    /// What a won stage pays of gold or experience. Some of it may lie in the chest of a later one, so the idle income tells it: that
    /// brings as much in 500 minutes.
    /// </summary>
    public long LootOfStage(int stage, int currency)
    {
        const int minutes = 500, partsOfOne = 10_000;
        var row = Stage(stage);
        return (currency == CfgConst.HeroExpId ? row.Drop2 : row.Drop1) * 60L * minutes / partsOfOne;
    }

    /// <summary>
    /// How much of a currency can be bought in a day. Of what fights pay it is a quarter of a won stage, or nobody would need to win.
    /// </summary>
    public long MostForSale(int stage, int currency)
    {
        const long leastInADay = 500;
        return currency is CfgConst.GoldId or CfgConst.HeroExpId
            ? Math.Max(leastInADay, LootOfStage(stage, currency) / 4)
            : long.MaxValue;
    }

    /// <summary>The most gold or experience that lost fights pay in a day.</summary>
    public static long MostOfLostFights(int currency, int castleLevel)
    {
        var (first, perLevel) = currency == CfgConst.HeroExpId
            ? (MetaConfig.MaxEXP_LevelFail_Base, MetaConfig.MaxEXP_LevelFail_Ratio)
            : (MetaConfig.MaxCoin_LevelFail_Base, MetaConfig.MaxCoin_LevelFail_Ratio);
        return (long)(first + perLevel * castleLevel);
    }

    /// <summary>The enemies of a stage, line by line: 0, an army id, or a hero's row id times 1000 plus the hero's level.</summary>
    public static List<int[]> ReadFormation(IEnumerable<string> lines) =>
        [.. lines.Select(line => Array.ConvertAll(line.Split(','), id => CParse.ReadInteger(id)))];

    /// <summary>How many enemies stand in all stages before this one.</summary>
    public int EnemiesBefore(int stage)
    {
        var counts = Index(static tables => tables.All<CLevel>()
            .Where(row => row.Id > 0)
            .Select(row => ReadFormation(row.Formation).Sum(line => line.Count(enemy => enemy != 0)))
            .ToArray());
        return counts.Take(stage - 1).Sum();
    }

    /// <summary>What the chest gathers in that time. A stage's rate is in ten-thousandths a second, the bonus a fraction.</summary>
    public static long IdleYield(int rate, long seconds, double bonus) => (long)((1 + bonus) * rate * seconds / 10000);

    /// <summary>The seconds after which the chest is full.</summary>
    /// <param name="bonus">A fraction.</param>
    public static long IdleTime(double bonus) => (long)((1 + bonus) * MetaConfig.OnHookStorageCubage * TimeSpan.SecondsPerHour);
}
