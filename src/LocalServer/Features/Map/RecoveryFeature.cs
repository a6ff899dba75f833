using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>Shortens the time that a line-up needs to return to full power after a fight.</summary>
sealed class RecoveryFeature(TableSet tables, AssetFeature assets, LineupFeature lineups)
{
    /// <summary>Heals a line-up immediately, for diamonds.</summary>
    public RePowerDiamondAck Finish(Player player, RePowerDiamondReq request)
    {
        if (player.Lineups.All.ElementAtOrDefault(request.index) is not { } troop)
            return ErrCodeLineupIndexErr;

        long left = troop.HealedAt - player.NowMilliseconds;
        if (left <= 0) return ErrCodeConditionFailed;

        long seconds = left / 1000;
        var price = Amount.Diamonds((long)MathF.Ceiling(MetaConfig.recoverVlaue * seconds));
        if (assets.TryPay(player, price).Fails(out var err)) return err;

        Heal(player, troop, left);
        return new();
    }

    /// <summary>Refuses bandages for a line-up that isn't wounded.</summary>
    public void OnCheckingItems(Player player, CheckingItems check)
    {
        if (check.Uses.Exists(use => SecondsOf(use.CfgID) > 0 && !IsHurt(TroopToHeal(player, use.customCtx))))
            check.Refusal = ErrCodeConditionFailed;

        bool IsHurt(Troop? troop) => troop?.HealedAt > player.NowMilliseconds;
    }

    public void OnItemUsed(Player player, ItemUsed used)
    {
        float seconds = SecondsOf(used.ItemId);
        if (seconds <= 0 || TroopToHeal(player, used.Context) is not { } troop) return;

        Heal(player, troop, (long)(seconds * 1000 * used.Count));
    }

    static Troop? TroopToHeal(Player player, IReadOnlyDictionary<string, string> context) =>
        int.TryParse(context.GetValueOrDefault("index"), out int index) ? player.Lineups.All.ElementAtOrDefault(index) : null;

    float SecondsOf(int itemId)
    {
        var effects = tables.Get<CItem>(itemId).CategoryParam?.Effect ?? [];
        return effects.Where(effect => effect.Typ == StatusType.Healing).Sum(effect => effect.Val);
    }

    void Heal(Player player, Troop troop, long milliseconds)
    {
        troop.HealedAt -= milliseconds;
        lineups.Notify(player);
    }
}
