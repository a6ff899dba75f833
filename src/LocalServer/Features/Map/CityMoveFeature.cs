using Game.Config;

namespace LocalServer;

/// <summary>A player moves his city to another place, and puts a shield over it.</summary>
sealed class CityMoveFeature(
    TableSet tables, AssetFeature assets, CityFeature cities, GroundFeature ground, MapViewFeature map, LandFeature land,
    ThroneLandFeature throneLand, AllianceBookFeature alliances)
{
    const int FirstShield = 21113004, LastShield = 21113006;

    [OpensWith("UnlockWorldBtn")]
    public void Move(Player player, TeleportCityReq request)
    {
        var place = request.pos?.position;

        // Who asks again hasn't heard that the city has moved.
        bool isThere = place != null && player.City.Place?.DistanceTo(place) == 0;
        var err = isThere ? ErrCodeSuccess : TryMove(player, place, request.type);
        player.Send(new TeleportCityAck { errCode = err });
    }

    ErrCode TryMove(Player player, Coord? place, TeleportType type)
    {
        if (place == null) return ErrCodeWrongParam;
        if (CheckLeaving(player).Fails(out var err)) return err;
        if (CheckPlace(player, place).Fails(out err)) return err;

        int item = TableSet.MovingItem(IsAlliesLand(player, place), owned => player.Assets[Cfg.AssetType.Item, owned]);
        if (assets.TryPay(player, PriceOf(player, item)).Fails(out err)) return err;

        MoveTo(player, place, type);
        return ErrCodeSuccess;
    }

    /// <summary>Moves a city whose ground has changed: nobody gets out of a wood, or is found in the sea.</summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (player.City.Place is not { } home || ground.IsFree(home, FreeGround.CityRadius)) return;
        if (CheckLeaving(player) != ErrCodeSuccess) return;

        if (ground.FreeNear(home, FreeGround.CityRadius, place => CheckPlace(player, place) == ErrCodeSuccess) is { } free)
            MoveTo(player, free, TeleportTypeRandom);
    }

    /// <summary>A move to the land of the own alliance takes another item.</summary>
    public CoordIsUnionAreaAck IsAlliesLand(Player player, CoordIsUnionAreaReq request) =>
        new() { coord = request.coord, isUnionArea = request.coord != null && IsAlliesLand(player, request.coord) };

    /// <summary>Somebody who has no such shield buys it with the same click.</summary>
    [OpensWith("UnlockWorldBtn")]
    public UseShieldItemAck PutUpShield(Player player, UseShieldItemReq request)
    {
        int item = request.item?.CfgID ?? 0;
        if (item is < FirstShield or > LastShield) return ErrCodeShieldItemCfgId;
        if (tables.Find<CItem>(item) is not { CategoryParam.Effect: [var time, ..] }) return ErrCodeShieldItemCfgId;

        return PutUpShield(player, PriceOf(player, item), (double)time.Val);
    }

    /// <summary>A shield for energy. The client names its price, by which the shield is known.</summary>
    [OpensWith("UnlockWorldBtn")]
    public ActiveShieldAck PutUpShield(Player player, ActiveShieldReq request)
    {
        var (time, energy) = tables.EnergyShields.FirstOrDefault(shield => shield.Energy == request.energyUsage);
        if (energy <= 0) return ErrCodeEnergyGaugeUsageNotMatch;

        return PutUpShield(player, new Amount(Cfg.AssetType.Recover, Cfg.RecoverType.Energy, energy), time);
    }

    ErrCode PutUpShield(Player player, Amount price, double milliseconds)
    {
        if (player.City.Place is not { } home) return ErrCodeNoCityCantShield;
        if (throneLand.Contains(home)) return ErrCodeCheckThroneInRange;
        if (player.City.State.NoShieldUntil > player.NowMilliseconds) return ErrCodeWarFeverCantShield;
        if (assets.TryPay(player, price).Fails(out var err)) return err;

        cities.Change(player.Id, state => state.Shielded(player.NowMilliseconds, TimeSpan.FromMilliseconds(milliseconds)));

        // The client reads the city when the answer comes.
        map.Tell();
        return ErrCodeSuccess;
    }

    void MoveTo(Player player, Coord place, TeleportType type)
    {
        player.City.Place = place;
        if (throneLand.Contains(place)) cities.Change(player.Id, state => state with { ShieldEnd = 0 });
        map.TellOfMove(MapIds.CityOf(player.Id), type);
        player.Raise(new CityMoved());
        player.Send(new CityNtf { city = CityFeature.BriefOf(player) });
    }

    static ErrCode CheckLeaving(Player player)
    {
        if (player.City.Place == null) return ErrCodeCityNotFound;
        if (player.Lineups.All.Exists(troop => !troop.IsAtHome)) return ErrCodeTroopOutCantTeleport;
        if (IsFoughtFor(player)) return ErrCodeCityInBattle;
        return ErrCodeSuccess;
    }

    ErrCode CheckPlace(Player player, Coord place)
    {
        if (land.OwnerOf(place) is not 0 && !IsAlliesLand(player, place))
            return ErrCodeCannotTeleportUnionArea;

        bool isFree = ground.IsFree(place, FreeGround.CityRadius)
            && map.HasRoom(player, place, cities.Radius, exceptId: MapIds.CityOf(player.Id));
        if (!isFree) return ErrCodeCantTeleportBlockArea;
        return ErrCodeSuccess;
    }

    /// <summary>Whoever stands before the walls would go on fighting there against a city far away.</summary>
    static bool IsFoughtFor(Player player)
    {
        var listing = new ListingBattles([]);
        player.Raise(listing);
        return listing.Battles.Exists(fight => fight.Battle.OpponentId == MapIds.CityOf(player.Id));
    }

    bool IsAlliesLand(Player player, Coord place)
    {
        long owner = land.OwnerOf(place);
        return owner != 0 && owner == alliances.IdOf(player.Id);
    }

    /// <summary>What the use of an item costs: one of them, or its price in diamonds for who has none.</summary>
    Amount PriceOf(Player player, int item)
    {
        if (player.Assets[Cfg.AssetType.Item, item] > 0) return Amount.Item(item);
        return Amount.Diamonds((long)(tables.Find<CItem>(item)?.Value ?? 0));
    }
}

/// <summary>The player's city stands somewhere else.</summary>
sealed record CityMoved : PlayerEvent;
