using Game.Config;

namespace LocalServer;

// How players see the areas: on the map, and in the windows of their alliance.
sealed partial class AreaFeature
{
    public UnionWarAck List(Player player, UnionWarReq request) => new() { centralCities = [.. Rows.Select(row => Record(player, row))] };

    public CentralCityInfoAck Describe(Player player, CentralCityInfoReq request) =>
        new() { info = Find(request.id) is { } row ? Record(player, row) : null! };

    public void OnListingLand(Player player, ListingLand listing) =>
        listing.Lands.AddRange(Rows.Where(row => Peek(row.Id).OwnerId != 0).Select(LandOf));

    public void OnDescribingMarch(Player player, DescribingMarch describing)
    {
        var march = describing.March;
        if (march.Stage == MarchStage.Garrisoned && MapIds.IsIn(MapIds.Areas, march.Order.TargetId))
            describing.Info.defend = new() { typ = MapUnitCentralCity, ID = march.Order.TargetId };
    }

    public void OnLooking(Player player, Looking looking)
    {
        long own = book.AllianceIdOf(player.Id);
        foreach (var row in Rows)
        {
            // Clients get the areas that their own alliance owns or is taking, wherever the player is looking.
            var area = Peek(row.Id);
            var side = own != 0 && (area.OwnerId == own || area.TakerId == own) ? Side.Own : Side.Stranger;
            if (looking.CanSee(IdOf(row.Id), MapUnitCentralCity, side, PositionOf(row)))
                looking.Add(Entity(player, row));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (Find(search.Id) is { } row) search.Found = Entity(player, row);
    }

    /// <summary>Sends the current state of an area to everyone who is online.</summary>
    public void Notify(int number)
    {
        var row = RowOf(number);
        foreach (var player in world.OnlinePlayers)
            player.Send(new CentralCityInfoAck { info = Record(player, row) });
        map.SendUpdates();
    }

    void SendToAll(IMessage notice)
    {
        foreach (var player in world.OnlinePlayers) player.Send(notice);
    }

    LandInfo LandOf(CUnionWarArea row)
    {
        var area = Peek(row.Id);
        return new() { coord = PositionOf(row), type = (int)UnionTerritoryType.DragonNest, unionId = area.OwnerId, buildAt = area.Since };
    }

    EntityInfo Entity(Player player, CUnionWarArea row) => new()
    {
        ID = IdOf(row.Id),
        type = MapUnitCentralCity,
        owner = book.CardOf(Peek(row.Id).OwnerId)?.ToOwner() ?? new(),
        position = new PositionInfo { position = PositionOf(row) },
        property = new PropertyUnion { centralCity = Record(player, row) },
    };

    CentralCityInfo Record(Player player, CUnionWarArea row)
    {
        long now = player.NowMilliseconds;
        long id = IdOf(row.Id);
        var area = Peek(row.Id);
        var building = BuildingOf(row);
        var inside = strongholds.Inside(id);
        var record = new CentralCityInfo
        {
            cfgID = row.Id,
            buildingID = building.Id,
            entityID = id,
            coord = PositionOf(row),
            status = StatusOf(area),
            owner = book.CardOf(area.OwnerId)?.ToOwner() ?? new(),
            power = area.IsGuarded ? RemainingPowerOf(area, PowerOf(building), now) : PowerInside(id, inside, now),

            // Reset this when the peace ends, so that the record changes and the map sends it again.
            protectEndTs = area.PeaceUntil > now ? area.PeaceUntil : 0,
            occupyEndTs = area.TakerId == 0 ? 0 : area.TakenAt,
            troopCount = inside.Count,
            color = ColorOf(area.OwnerId),
            currOccupyUnion = area.TakerId,
            currOccupy = book.CardOf(area.TakerId)?.ToBrief()!,
            leftOpenTime = 1,
            npcRefreshTs = area.IsGuarded && area.GuardsLost > 0 ? area.HurtAt : 0,
        };
        player.Raise(new DescribingArea(row.Id, record, inside));
        return record;
    }

    static CentralCityStatus StatusOf(Area area)
    {
        if (area.TakerId != 0) return CentralCityStatusContesting;
        return area.OwnerId != 0 ? CentralCityStatusOccupied : CentralCityStatusNpc;
    }

    /// <summary>Returns the number of an alliance's colour on the map, from 1; 0 for the guards.</summary>
    static int ColorOf(long allianceId) => allianceId == 0 ? 0 : 1 + (int)(allianceId % MetaConfig.UnionWarColor.Count);

    long PowerInside(long id, IReadOnlyList<GarrisonTroop> inside, long now)
    {
        long reportTime = inside.Count == 0 ? now : LineupHealthFeature.LastNoticeTime(now, change: inside.Max(troop => troop.Since));
        return strongholds.PowerOf(id, reportTime);
    }
}
