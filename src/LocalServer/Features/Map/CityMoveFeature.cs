namespace LocalServer;

/// <summary>Lets players move their city to another place.</summary>
sealed class CityMoveFeature(
    AssetFeature assets, CityFeature cities, GroundFeature ground, MapViewFeature map, MarchFeature marches, LandFeature land,
    ThroneLandFeature throneLand, AllianceBookFeature alliances)
{
    [OpensWith("UnlockWorldBtn")]
    public void Move(Player player, TeleportCityReq request)
    {
        var place = request.pos?.position;

        // If the client asks again, it may have missed the answer that the city has moved.
        bool isThere = place != null && player.City.Place?.DistanceTo(place) == 0;
        var err = isThere ? ErrCodeSuccess : TryMove(player, place, request.type);
        player.Send(new TeleportCityAck { errCode = err });
    }

    ErrCode TryMove(Player player, Coord? place, TeleportType type)
    {
        if (place == null) return ErrCodeWrongParam;
        if (CheckLeaving(player).Fails(out var err)) return err;
        if (CheckPlace(player, place).Fails(out err)) return err;

        int item = TableSet.TeleportItem(IsAlliesLand(player, place), owned => player.Assets[Cfg.AssetType.Item, owned]);
        if (assets.TryPay(player, assets.PriceOfUse(player, item)).Fails(out err)) return err;

        MoveTo(player, place, type);
        return ErrCodeSuccess;
    }

    /// <summary>Moves a city whose ground has changed and is now in a wood or in the sea, for example.</summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (player.City.Place is not { } home || ground.IsFree(home, FreeGround.CityRadius)) return;
        if (CheckLeaving(player) != ErrCodeSuccess) return;

        if (ground.FindFreeNear(home, FreeGround.CityRadius, place => CheckPlace(player, place) == ErrCodeSuccess) is { } free)
            MoveTo(player, free, TeleportTypeRandom);
    }

    /// <summary>Moving to the land of the player's alliance takes a different item, unless the player only has the common one.</summary>
    public CoordIsUnionAreaAck IsAlliesLand(Player player, CoordIsUnionAreaReq request) =>
        new() { coord = request.coord, isUnionArea = request.coord != null && IsAlliesLand(player, request.coord) };

    /// <summary>Moves the city to a free place, free of charge. Line-ups on their way home are redirected there.</summary>
    public void MoveTo(Player player, Coord place, TeleportType type)
    {
        player.City.Place = place;
        if (throneLand.Contains(place)) cities.Change(player.Id, state => state with { ShieldEnd = 0 });
        map.AnnounceMove(MapIds.CityOf(player.Id), type);
        player.Raise(new CityMoved());
        foreach (var march in player.Marches.All.Where(march => march.Stage == MarchStage.Homeward).ToArray())
            marches.SendHome(player, march, player.NowMilliseconds);
        player.Send(new CityNtf { city = CityFeature.BriefOf(player) });
    }

    static ErrCode CheckLeaving(Player player)
    {
        if (player.City.Place == null) return ErrCodeCityNotFound;
        if (player.Lineups.All.Exists(troop => !troop.IsAtHome)) return ErrCodeTroopOutCantTeleport;
        if (IsUnderAttack(player)) return ErrCodeCityInBattle;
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

    /// <summary>
    /// Whether the city is being attacked. If it could move now, the attackers would keep fighting a city that is far away.
    /// </summary>
    static bool IsUnderAttack(Player player) => ListingBattles.AttackerOf(MapIds.CityOf(player.Id), player) != 0;

    bool IsAlliesLand(Player player, Coord place)
    {
        long owner = land.OwnerOf(place);
        return owner != 0 && owner == alliances.AllianceIdOf(player.Id);
    }
}

/// <summary>The player's city has moved to another place.</summary>
sealed record CityMoved : PlayerEvent;
