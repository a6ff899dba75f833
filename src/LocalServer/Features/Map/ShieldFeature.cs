namespace LocalServer;

/// <summary>A player puts a shield over his city, and loses it when he turns against others.</summary>
sealed class ShieldFeature(
    TableSet tables, AssetFeature assets, CityFeature cities, MapViewFeature map, ThroneLandFeature throneLand)
{
    /// <summary>Somebody who has no such shield buys it with the same click.</summary>
    [OpensWith("UnlockWorldBtn")]
    public UseShieldItemAck PutUp(Player player, UseShieldItemReq request)
    {
        int item = request.item?.CfgID ?? 0;
        if (!TableSet.ShieldItems.Contains(item)) return ErrCodeShieldItemCfgId;
        if (tables.Find<CItem>(item) is not { CategoryParam.Effect: [var time, ..] }) return ErrCodeShieldItemCfgId;

        return PutUp(player, assets.PriceOfUse(player, item), (double)time.Val);
    }

    /// <summary>A shield for energy. The client names its price, by which the shield is known.</summary>
    [OpensWith("UnlockWorldBtn")]
    public ActiveShieldAck PutUp(Player player, ActiveShieldReq request)
    {
        var (time, energy) = tables.EnergyShields.FirstOrDefault(shield => shield.Energy == request.energyUsage);
        if (energy <= 0) return ErrCodeEnergyGaugeUsageNotMatch;

        return PutUp(player, new Amount(Cfg.AssetType.Recover, Cfg.RecoverType.Energy, energy), time);
    }

    ErrCode PutUp(Player player, Amount price, double milliseconds)
    {
        if (player.City.Place is not { } home) return ErrCodeNoCityCantShield;
        if (throneLand.Contains(home)) return ErrCodeCheckThroneInRange;
        if (player.City.State.NoShieldUntil > player.NowMilliseconds) return ErrCodeWarFeverCantShield;
        if (assets.TryPay(player, price).Fails(out var err)) return err;

        cities.Shield(player.Id, player.NowMilliseconds, TimeSpan.FromMilliseconds(milliseconds));

        // The client reads the city when the answer comes.
        map.Tell();
        return ErrCodeSuccess;
    }

    /// <summary>Takes the shield of a player who turns against another one. He can't put one up for a while.</summary>
    public void Break(Player player)
    {
        const int waitingRow = 10134008;
        long wait = (long)tables.Get<CConstConfig>(waitingRow).Val * 1000;
        cities.Change(player.Id, state => state with { ShieldEnd = 0, NoShieldUntil = player.NowMilliseconds + wait });
    }
}
