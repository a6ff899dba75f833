using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>What attacks take from players and neighbours.</summary>
sealed class LootFeature(World world, TableSet tables, NeighbourFeature neighbours, AssetFeature assets, PropertyFeature properties)
{
    /// <summary>The largest share of a player's unprotected stores that an attack can take.</summary>
    const double LootShare = .1;

    /// <summary>
    /// Row with the value of an attack on a neighbour, as the number of minutes that a line-up would have to gather for the same loot.
    /// </summary>
    const int MinutesOfGatheringRow = 1201;

    /// <summary>Row with the number of successful attacks per day after which neighbours hide most of their stores.</summary>
    public const int RaidLimitRow = 1202;

    /// <summary>Share of their stores that neighbours leave unhidden after these attacks.</summary>
    const double UnhiddenShare = .2;

    /// <summary>How much of each resource is safe in a player's castle, per castle level.</summary>
    const int SafePerCastleLevel = 1000;

    /// <summary>
    /// The resources that attacks on cities can take, the stage that unlocks them, and the property that keeps part of them safe.
    /// </summary>
    static readonly (int Asset, int Stage, int ProtectedBy)[] goods =
    [
        (CfgConst.FoodId, 13, GameConfig.PROP_PROTECT_FARM),
        (CfgConst.WoodId, 28, GameConfig.PROP_PROTECT_WOOD),
        (CfgConst.CrystalId, 34, GameConfig.PROP_PROTECT_CRYSTAL),
    ];

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        sum.Add(GameConfig.PROP_PROTECT_GOLD, tables.Get<CVm>(CfgConst.GoldId).MaxOwn);
        foreach (var good in goods) sum.Add(good.ProtectedBy, SafePerCastleLevel * player.Techs.CastleLevel);
    }

    /// <summary>Returns what an attack would take now.</summary>
    /// <param name="raider">Null if a neighbour attacks.</param>
    public List<Amount> Of(Player? raider, long personId)
    {
        if (neighbours.Find(personId) is { } neighbour)
            return LootableStoreOf(neighbour, raider);

        var player = world.FindPlayer(personId)!;
        var bonus = properties.Of(player);
        var loot = goods.Select(good => Loot(good.Asset, LootableAmount(good.Asset, good.ProtectedBy)));
        return [.. loot.Where(good => good.Val > 0)];

        long LootableAmount(int asset, int keptSafeBy) => player.Assets[AssetType.Vm, asset] - (long)bonus(keptSafeBy);

        static Amount Loot(int asset, long store) => new(AssetType.Vm, asset, (long)(LootShare * store));
    }

    /// <summary>
    /// Returns the loot from an attack on a neighbour: as much as a line-up would gather in a certain time at the points of the neighbour's
    /// stage. That time is divided evenly among the resources that both sides have unlocked.
    /// </summary>
    List<Amount> LootableStoreOf(Neighbour neighbour, Player? raider)
    {
        int stage = neighbour.StageAt(world.Time);
        int reachedByBoth = raider == null ? stage : Math.Min(stage, raider.Progress.Stage - 1);
        int[] available = [.. goods.Where(good => reachedByBoth >= good.Stage).Select(good => good.Asset)];

        double share = raider != null && AreNeighboursWarned(raider) ? UnhiddenShare : 1;
        double milliseconds = share * 60_000 * tables.Get<CR8Config>(MinutesOfGatheringRow).Val;
        double millisecondsForEach = milliseconds / available.Length;

        int level = Math.Max(1, TableSet.PointLevelAt(stage));
        var points = tables.All<CR8Gather>().Where(point => point.Level == level);
        var yields = points.Select(point => point.Yield[0]).Where(good => available.Contains(good.Id));
        return [.. yields.Select(good => new Amount(good.Typ, good.Id, (long)(millisecondsForEach * good.Val)))];
    }

    bool AreNeighboursWarned(Player raider) => raider.RaidsToday.Count >= tables.Get<CR8Config>(RaidLimitRow).Val;

    /// <summary>
    /// Takes as much of the loot as can be carried, with the same share of each kind. Neighbours don't lose anything.
    /// </summary>
    /// <inheritdoc cref="Of"/>
    public List<Amount> Take(Player? raider, long personId, long room)
    {
        var loot = Of(raider, personId);
        double share = Math.Min(1, room / (double)Math.Max(1, loot.Sum(good => good.Val)));
        List<Amount> taken = loot.ConvertAll(good => good.Part(share)).FindAll(good => good.Val > 0);
        if (!neighbours.Has(personId))
            assets.Pay(world.FindPlayer(personId)!, taken);
        else if (raider != null)
            CountRaid(raider);
        return taken;
    }

    void CountRaid(Player raider)
    {
        bool wereWarned = AreNeighboursWarned(raider);
        raider.RaidsToday.Count++;
        if (!wereWarned && AreNeighboursWarned(raider)) raider.Send(new ErrCodeNtf { err = ErrCodeStoresHidden });
    }
}

/// <summary>How often a player has robbed neighbours on a day.</summary>
sealed class RaidDay : DailySection
{
    public int Count { get; set; }
}

static class RaidSection
{
    extension(Player player)
    {
        public RaidDay RaidsToday => player.Today<RaidDay>();
    }
}
