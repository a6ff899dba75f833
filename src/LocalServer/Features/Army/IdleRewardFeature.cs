/*
 * Computes idle gold and hero experience from the time since the chest was last emptied, so that
 * time is all it stores. Listing and collecting share one calculation, which caps the elapsed
 * seconds and applies the current stage's rates to all of them, even those spent at earlier
 * stages. Collecting also grants the result and restarts the clock.
 */
using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>Gold and experience that accumulate at the rates of the current stage until the chest is full.</summary>
sealed class IdleRewardFeature(TableSet tables, AssetFeature assets, PropertyFeature properties)
{
    public AutoCollectInfoAck Describe(Player player, AutoCollectInfoReq request) =>
        new() { lastGetTime = player.Section<IdleChest>().Emptied };

    public AutoCollectOpenAck ListRewards(Player player, AutoCollectOpenReq request) => new() { awards = [.. Gathered(player)] };

    [OpensWith("Unlock_Chest_Show")]
    public AutoCollectGetAck Collect(Player player, AutoCollectGetReq request)
    {
        var awards = assets.Grant(player, Gathered(player));
        // The grant drops zero amounts. If nothing is left, Emptied stays unchanged, so the time
        // already waited still counts.
        if (awards is []) return new();

        player.Section<IdleChest>().Emptied = player.NowMilliseconds;
        player.Raise(new IdleRewardCollected());
        return new AutoCollectGetAck { awards = [.. awards] };
    }

    /// <summary>Returns how much accumulates in the given time.</summary>
    /// <param name="currency">Gold or hero experience.</param>
    public Amount YieldOf(Player player, int currency, long seconds)
    {
        var row = tables.Stage(player.Progress.Stage);
        int rate = currency == CfgConst.HeroExpId ? row.Drop2 : row.Drop1;
        double bonus = properties.Of(player)(GameConfig.PROP_OFFLINE_ADD) / 10_000;
        return new(AssetType.Vm, currency, TableSet.IdleYield(rate, seconds, bonus));
    }

    Amount[] Gathered(Player player)
    {
        long maxSeconds = TableSet.IdleTime(properties.Of(player)(GameConfig.PROP_OFFLINE_MAX) / 10_000);
        // Whole seconds count: 1,999 ms give 1. A clock set back gives 0, not a negative yield.
        long seconds = Math.Clamp((player.NowMilliseconds - player.Section<IdleChest>().Emptied) / 1000, 0, maxSeconds);
        return [YieldOf(player, CfgConst.GoldId, seconds), YieldOf(player, CfgConst.HeroExpId, seconds)];
    }
}

sealed record IdleRewardCollected : PlayerEvent;

sealed class IdleChest : IPlayerInitialized
{
    /// <summary>Unix time in milliseconds.</summary>
    public long Emptied { get; set; }

    /// <summary>
    /// Otherwise Emptied would be 0, and the elapsed time would be counted from 1970.
    /// </summary>
    public void Start(Player player) => Emptied = player.NowMilliseconds;
}
