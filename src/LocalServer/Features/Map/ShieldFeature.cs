namespace LocalServer;

/// <summary>Lets players put a shield over their city. They lose it when they act against others.</summary>
sealed class ShieldFeature(
    TableSet tables, AssetFeature assets, CityFeature cities, MapViewFeature map, ThroneLandFeature throneLand)
{
    /// <summary>If the player doesn't have this shield, the same click buys it.</summary>
    [OpensWith("UnlockWorldBtn")]
    public UseShieldItemAck Activate(Player player, UseShieldItemReq request)
    {
        int item = request.item?.CfgID ?? 0;
        if (!TableSet.ShieldItems.Contains(item)) return ErrCodeShieldItemCfgId;
        if (tables.Find<CItem>(item) is not { CategoryParam.Effect: [var time, ..] }) return ErrCodeShieldItemCfgId;

        return Activate(player, assets.PriceOfUse(player, item), (double)time.Val);
    }

    /// <summary>Puts up a shield for energy. The client sends its price, which identifies the shield.</summary>
    [OpensWith("UnlockWorldBtn")]
    public ActiveShieldAck Activate(Player player, ActiveShieldReq request)
    {
        var (time, energy) = tables.EnergyShields.FirstOrDefault(shield => shield.Energy == request.energyUsage);
        if (energy <= 0) return ErrCodeEnergyGaugeUsageNotMatch;

        return Activate(player, new Amount(Cfg.AssetType.Recover, Cfg.RecoverType.Energy, energy), time);
    }

    ErrCode Activate(Player player, Amount price, double milliseconds)
    {
        if (player.City.Place is not { } home) return ErrCodeNoCityCantShield;
        if (throneLand.Contains(home)) return ErrCodeCheckThroneInRange;
        if (player.City.State.NoShieldUntil > player.NowMilliseconds) return ErrCodeWarFeverCantShield;
        if (assets.TryPay(player, price).Fails(out var err)) return err;

        cities.Shield(player.Id, player.NowMilliseconds, TimeSpan.FromMilliseconds(milliseconds));

        // Update the map first, because the client reads the city when the answer arrives.
        map.SendUpdates();
        return ErrCodeSuccess;
    }

    /// <summary>Removes the shield of a player who acts against others. They can't put up another one for a while.</summary>
    public void Break(Player player)
    {
        const int waitingRow = 10134008;
        long wait = (long)tables.Get<CConstConfig>(waitingRow).Val * 1000;
        cities.Change(player.Id, state => state with { ShieldEnd = 0, NoShieldUntil = player.NowMilliseconds + wait });
    }
}
