using Game.Config;

namespace LocalServer;

/// <summary>
/// The fortresses and flags of alliances. A fortress may stand anywhere but on others' land and allows some flags, a flag stands beside land that its
/// alliance has already. Members build it by themselves; once it stands, the land around it is the alliance's.
/// </summary>
sealed class AllianceLandFeature(
    World world, TableSet tables, AllianceBookFeature book, AllianceFeature alliances, AssetFeature assets, GroundFeature ground, MapViewFeature map, LandFeature land,
    NeighbourLandFeature neighboursLand, PeopleFeature people)
{
    /// <summary>Of durability a second.</summary>
    const double Speed = .5;

    IReadOnlyList<LandBuilding> Buildings => world.Alliances.Peek<LandBook>().Buildings;

    public UnionFortBuildAck Build(Player player, UnionFortBuildReq request)
    {
        var row = tables.Find<CUnionTerritory>(request.cfgID);
        long id = 0;
        var err = row == null || request.pos == null ? ErrCodeWrongParam : Begin(player, row, request.pos.Whole, out id);
        return new() { errCode = err, cfgID = request.cfgID, pos = request.pos, id = id };
    }

    public UnionFortUnbuildAck Remove(Player player, UnionFortUnbuildReq request)
    {
        if (Buildings.FirstOrDefault(building => building.Id == request.id && building.AllianceId == book.IdOf(player.Id)) is not { } found)
            return new() { errCode = ErrCodeUnionFortIsDestoryed, id = request.id };

        if (alliances.OpenFor(player, RightFor(RowOf(found)), out var err) != null) Withdraw(found);
        return new() { errCode = err, id = request.id };
    }

    public void OnDue(Player player, LandBuildingDue due)
    {
        if (world.Alliances.Get<LandBook>().Buildings.Find(building => building.Id == due.Id) is not { IsClaimed: false } built) return;

        built.IsClaimed = true;
        land.Claim(ClaimOf(built));
        Tell(built);
        var notice = new UnionLandNtf { land = LandOf(built) };
        foreach (var other in Present) other.Send(notice);
        map.Tell();
    }

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        foreach (var building in neighboursLand.Settle())
        {
            world.Alliances.Get<LandBook>().Buildings.Add(building);
            land.Claim(ClaimOf(building));
        }
        SendOwn(player);
        player.Send(new UnionLandsNtf { lands = [.. Buildings.Where(building => building.IsClaimed).Select(LandOf)] });
    }

    public void OnJoined(Player player, JoinedAlliance _)
    {
        SendOwn(player);
        foreach (var building in Buildings.Where(building => building.AllianceId == book.IdOf(player.Id) && !building.IsClaimed)) Remind(player, building);
    }

    /// <summary>With an alliance goes its land.</summary>
    public void OnLeft(Player player, LeftAlliance left)
    {
        if (book.CardOf(left.AllianceId) != null) return;

        foreach (var building in Buildings.Where(building => building.AllianceId == left.AllianceId).ToArray()) Withdraw(building);
    }

    public void OnLooking(Player player, Looking looking)
    {
        long own = book.IdOf(player.Id);
        foreach (var building in Buildings)
        {
            var side = building.AllianceId == own ? Side.Ally : Side.Stranger;
            if (looking.Sees(building.Id, TypeOf(building), side, building.Place)) looking.Add(Record(building));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (MapIds.NumberIn(MapIds.Land, search.Id) != 0 && Buildings.FirstOrDefault(building => building.Id == search.Id) is { } building) search.Found = Record(building);
    }

    IEnumerable<Player> Present => world.Players.Where(player => player.Session != null);

    ErrCode Begin(Player player, CUnionTerritory row, Coord place, out long id)
    {
        id = 0;
        if (alliances.OpenFor(player, RightFor(row), out var err) is not { } alliance) return err;

        err = Check(player, alliance, row, place);
        if (err == ErrCodeSuccess) err = assets.TryPay(player, [.. row.Cost.Select(cost => (Amount)cost)]);
        if (err != ErrCodeSuccess) return err;

        var kept = world.Alliances.Get<LandBook>();
        long now = player.NowMilliseconds;
        var building = new LandBuilding
        {
            Id = MapIds.Land + ++kept.LastBuilding, AllianceId = alliance.Id, Row = row.Id, Place = place, BuilderId = player.Id,
            Begun = now, Built = now + (long)(row.Durability / Speed * 1000),
        };
        kept.Buildings.Add(building);
        foreach (var member in book.PlayersIn(alliance)) Remind(member, building);
        Tell(building);
        map.Tell();
        id = building.Id;
        return ErrCodeSuccess;
    }

    ErrCode Check(Player player, Alliance alliance, CUnionTerritory row, Coord place)
    {
        var own = Buildings.Where(building => building.AllianceId == alliance.Id).ToArray();
        if (alliance.Members.Count < row.BuildMember || alliances.PowerOf(alliance) < row.BuildPower) return ErrCodeUnionFortCannotBuild;

        if (row.TerritoryType == UnionTerritoryType.Fort)
        {
            if (Array.Exists(own, building => building.Row == row.Id)) return ErrCodeUnionFortCannotBuildRepeated;
        }
        else
        {
            int flags = own.Count(building => RowOf(building).TerritoryType == UnionTerritoryType.Flag);
            int allowed = own.Where(building => building.IsClaimed).Sum(building => RowOf(building).Flag);
            if (flags >= allowed || tables.NextFlag(flags) != row) return ErrCodeUnionFortCannotBuild;

            if (!land.IsBeside(alliance.Id, place, RangeOf(row))) return ErrCodeUnionFortCannotBuildLand;
        }

        if (land.OwnerOf(place) is not 0 and var owner && owner != alliance.Id) return ErrCodeUnionFortCannotBuildEnemy;

        int radius = row.Size / 1000;
        bool isFree = ground.IsFree(place, radius) && map.HasRoom(player, place, radius) && player.City.Place?.DistanceTo(place) is not < 2 * FreeGround.CityRadius;
        return isFree ? ErrCodeSuccess : ErrCodeUnionFortCannotBuildPlace;
    }

    void Withdraw(LandBuilding building)
    {
        world.Alliances.Get<LandBook>().Buildings.RemoveAll(other => other.Id == building.Id);
        bool isFlag = RowOf(building).TerritoryType == UnionTerritoryType.Flag;
        foreach (var member in MembersOf(building))
        {
            member.Cancel(new LandBuildingDue(building.Id));
            member.Send(isFlag ? new UnionFlagNtf { delID = building.Id } : new UnionFortNtf { delID = building.Id });
        }
        if (building.IsClaimed)
        {
            land.Withdraw(building.AllianceId, building.Place);
            var notice = new UnionLandDelNtf { coord = building.Place, unionId = building.AllianceId };
            foreach (var player in Present) player.Send(notice);
        }
        map.Tell();
    }

    void SendOwn(Player player)
    {
        if (book.IdOf(player.Id) is not (not 0 and var own)) return;

        var buildings = Buildings.Where(building => building.AllianceId == own).Select(Record).ToArray();
        player.Send(new UnionFortsNtf
        {
            forts = [.. buildings.Select(building => building.FortressInfo).OfType<FortInfo>()],
            flags = [.. buildings.Select(building => building.FlagInfo).OfType<FlagInfo>()],
        });
    }

    void Tell(LandBuilding building)
    {
        var record = Record(building);
        foreach (var member in MembersOf(building)) member.Send(record.FlagInfo is { } flag ? new UnionFlagNtf { flag = flag } : new UnionFortNtf { fort = record.FortressInfo! });
    }

    static void Remind(Player player, LandBuilding building) =>
        player.Schedule(new LandBuildingDue(building.Id), DateTimeOffset.FromUnixTimeMilliseconds(building.Built));

    IEnumerable<Player> MembersOf(LandBuilding building) => book.Find(building.AllianceId) is { } alliance ? book.PlayersIn(alliance) : [];

    CUnionTerritory RowOf(LandBuilding building) => tables.Get<CUnionTerritory>(building.Row);

    MapUnitType TypeOf(LandBuilding building) => RowOf(building).TerritoryType == UnionTerritoryType.Flag ? MapUnitType.MapUnitFlag : MapUnitType.MapUnitFort;

    static AlliancePermissionEnum RightFor(CUnionTerritory row) => row.TerritoryType == UnionTerritoryType.Flag
        ? AlliancePermissionEnum.UnionAuthorityCreateFlag : AlliancePermissionEnum.UnionAuthorityCreateFort;

    /// <summary>The side of its land, in thousandths of a unit.</summary>
    int RangeOf(CUnionTerritory row)
    {
        var sizes = tables.All<CMapSize>()[0];
        return row.TerritoryType == UnionTerritoryType.Flag ? sizes.FlagSize : sizes.FortSize;
    }

    Territory ClaimOf(LandBuilding building)
    {
        var row = RowOf(building);
        var (center, range) = (LandFeature.CellOf(building.Place), RangeOf(row));
        return new(building.AllianceId, center, LandArea.Around(center, range, range), building.Built, IsSrc: row.TerritoryType == UnionTerritoryType.Fort, IsTemp: false, row.Type);
    }

    LandInfo LandOf(LandBuilding building) => new() { coord = building.Place, type = RowOf(building).Type, unionId = building.AllianceId, buildAt = building.Built };

    EntityInfo Record(LandBuilding building)
    {
        var row = RowOf(building);
        int range = RangeOf(row);
        var ground = new Rectangle { point = building.Place, width = range, height = range };
        var state = building.IsClaimed ? FortState.FortStateNormal : FortState.FortStateBuilding;
        double left = building.IsClaimed ? 0 : row.Durability;
        long built = building.IsClaimed ? building.Built : 0, end = building.IsClaimed ? 0 : building.Built;
        int armor = building.IsClaimed ? row.Durability : 0;
        var head = people.FindPerson(building.BuilderId)?.Info.head;
        var property = row.TerritoryType == UnionTerritoryType.Flag
            ? new PropertyUnion
            {
                flag = new FlagInfo
                {
                    cfgID = row.Id, land = ground, id = building.Id, coord = building.Place, leaderID = building.BuilderId, state = state, speed = Speed, progress = left,
                    endTs = end, lastTs = building.Begun, buildTs = built, armor = armor, head = head!,
                },
            }
            : new PropertyUnion
            {
                fort = new FortInfo
                {
                    cfgID = row.Id, land = ground, id = building.Id, coord = building.Place, leaderID = building.BuilderId, state = state, speed = Speed, progress = left,
                    endTs = end, lastTs = building.Begun, buildTs = built, armor = armor, head = head!,
                },
            };
        return new()
        {
            ID = building.Id,
            type = TypeOf(building),
            owner = book.CardOf(building.AllianceId)?.ToOwner() ?? new(),
            position = new PositionInfo { position = building.Place },
            property = property,
        };
    }
}

/// <summary>What alliances have built, finished or not.</summary>
sealed class LandBook
{
    public List<LandBuilding> Buildings { get; } = [];
    public long LastBuilding { get; set; }

    /// <summary>Whether the neighbours' alliances have theirs.</summary>
    public bool IsSettled { get; set; }
}

/// <summary>Times are in milliseconds.</summary>
sealed class LandBuilding
{
    public long Id { get; set; }
    public long AllianceId { get; set; }
    public int Row { get; set; }
    public required Coord Place { get; set; }
    public long BuilderId { get; set; }
    public long Begun { get; set; }

    /// <summary>When it is whole, or was.</summary>
    public long Built { get; set; }

    /// <summary>It stands, and the land around it is its alliance's.</summary>
    public bool IsClaimed { get; set; }
}

/// <summary>A fortress or flag is whole.</summary>
sealed record LandBuildingDue(long Id) : PlayerEvent;
