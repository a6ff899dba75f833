using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>Shortens the time in which a line-up comes back to full power after a fight.</summary>
sealed class RecoveryFeature(TableSet tables, AssetFeature assets, LineupFeature lineups)
{
    /// <summary>At once, for diamonds.</summary>
    public RePowerDiamondAck Finish(Player player, RePowerDiamondReq request)
    {
        if (player.Lineups.All.ElementAtOrDefault(request.index) is not { } troop) return new() { errCode = ErrCodeLineupIndexErr };

        long left = troop.HealedAt - player.NowMilliseconds;
        if (left <= 0) return new() { errCode = ErrCodeConditionFailed };

        var price = Amount.Diamonds((long)MathF.Ceiling(MetaConfig.recoverVlaue * (left / 1000)));
        var err = assets.TryPay(player, price);
        if (err == ErrCodeSuccess) Heal(player, troop, left);
        return new() { errCode = err };
    }

    public void OnItemUsed(Player player, ItemUsed used)
    {
        var seconds = tables.Get<CItem>(used.ItemId).CategoryParam?.Effect.Where(effect => effect.Typ == StatusType.Healing)
            .Sum(effect => effect.Val) ?? 0;
        if (seconds == 0 || !int.TryParse(used.Context.GetValueOrDefault("index"), out int index)) return;

        if (player.Lineups.All.ElementAtOrDefault(index) is { } troop) Heal(player, troop, (long)(seconds * 1000 * used.Count));
    }

    void Heal(Player player, Troop troop, long milliseconds)
    {
        troop.HealedAt -= milliseconds;
        lineups.Tell(player);
    }
}
