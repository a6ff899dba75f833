using Game.Config;

namespace LocalServer;

/// <summary>
/// The fortresses and flags of alliances. A fortress may stand anywhere but on others' land and allows some flags, a flag stands beside
/// land that its alliance has already. Line-ups inside build it, the more the faster; once it stands, the land around it is the alliance's.
/// Others who have beaten those inside wear it down until it is gone, and left alone it mends.
/// </summary>
sealed class AllianceLandFeature(
    World world, TableSet tables, AllianceBookFeature book, AllianceFeature alliances, AssetFeature assets, GroundFeature ground,
    MapViewFeature map, LandFeature land, NeighbourLandFeature neighboursLand, PeopleFeature people, StrongholdFeature strongholds)
{
    /// <summary>
    /// Of durability a second: what each line-up builds, what a building mends by itself, and what each enemy takes away.
    /// </summary>
    static readonly double pace = MetaConfig.Union_territory_base_build_spd, breaking = 2 * pace;

    IReadOnlyList<LandBuilding> Buildings => world.Alliances.Peek<LandBook>().Buildings;

    /// <summary>Null for what is no such building.</summary>
    LandBuilding? Look(long id) => Buildings.FirstOrDefault(building => building.Id == id);

    /// <summary>The same to change.</summary>
    LandBuilding? Find(long id)
    {
        if (Look(id) == null) return null;

        return world.Alliances.Get<LandBook>().Buildings.Find(building => building.Id == id);
    }

    public UnionFortBuildAck Build(Player player, UnionFortBuildReq request)
    {
        var row = tables.Find<CUnionTerritory>(request.cfgID);
        long id = 0;
        var err = row == null || request.pos == null ? ErrCodeWrongParam : Begin(player, row, request.pos.Whole, out id);
        return new() { errCode = err, cfgID = request.cfgID, pos = request.pos, id = id };
    }

    public UnionFortUnbuildAck Remove(Player player, UnionFortUnbuildReq request)
    {
        var found = Look(request.id);
        if (found == null || found.AllianceId != book.IdOf(player.Id))
            return new() { errCode = ErrCodeUnionFortIsDestoryed, id = request.id };

        if (alliances.OpenFor(player, RightFor(RowOf(found)), out var err) != null) Withdraw(player, found);
        return new() { errCode = err, id = request.id };
    }

    /// <summary>
    /// Sets it as near to the place as there is room, without price or right, for any alliance. None has the same fortress twice, so an
    /// earlier one goes.
    /// </summary>
    /// <returns>Null when there is no room.</returns>
    public LandBuilding? Set(Player player, Alliance alliance, CUnionTerritory row, Coord wanted, bool isFinished)
    {
        var place = ground.FreeNear(wanted, row.Size / 1000, place => !IsOthers(alliance, place) && HasRoom(player, row, place));
        if (place == null) return null;

        if (row.TerritoryType == UnionTerritoryType.Fort)
        {
            var earlier = Buildings.FirstOrDefault(other => other.AllianceId == alliance.Id && other.Row == row.Id);
            if (earlier != null) Withdraw(player, earlier);
        }

        bool isMember = alliance.Find(player.Id) != null;
        var building = Plan(player, alliance, row, place, isMember ? player.Id : alliance.Leader.Id);
        if (isFinished)
        {
            Claim(player, building, player.NowMilliseconds);
            GoOn(building, player.NowMilliseconds);
        }
        else if (isMember)
        {
            player.Raise(new LandBuildingPlaced(building.Id, place));
        }
        return building;
    }

    /// <returns>False when it is gone already.</returns>
    public bool Remove(Player witness, long id)
    {
        if (Find(id) is not { } building) return false;

        Withdraw(witness, building);
        return true;
    }

    public void OnDue(Player player, LandBuildingDue due)
    {
        if (Find(due.Id) is not { Ends: > 0 } building || building.Ends > player.NowMilliseconds) return;

        long time = building.Ends;
        if (building.State == FortState.FortStateBeAttacking)
        {
            long victor = strongholds.HolderOf(building.Id);
            player.Raise(new LandBuildingFallen(building.Row, building.Place, building.AllianceId, victor, time));
            Withdraw(player, building);
            return;
        }

        if (!building.IsClaimed) Claim(player, building, time);
        GoOn(building, time);
    }

    public void OnDescribingMarch(Player player, DescribingMarch describing)
    {
        var march = describing.March;
        if (march.Stage == MarchStage.Garrisoned && Look(march.Order.TargetId) is { } building)
            describing.Info.defend = new() { typ = TypeOf(building), ID = building.Id };
    }

    public void OnSeekingSite(Player player, SeekingSite search)
    {
        if (Find(search.Id) is not { } building) return;

        var row = RowOf(building);
        bool isPlanned = !building.IsClaimed && book.IdOf(player.Id) != building.AllianceId;
        search.Found = new(building.Place, row.Size / 1000, LetterArg.Text(row.Name))
        {
            Room = row.DefenseMember,
            Refusal = isPlanned ? ErrCodeUnionWarNotOpen : ErrCodeSuccess,
        };
    }

    public void OnEntered(Player player, StrongholdEntered entered) => GoOn(Find(entered.Id), entered.Time);

    public void OnFought(Player player, StrongholdFought fought) => GoOn(Find(fought.Id), fought.Time);

    public void OnReturning(Player player, GarrisonReturns returns) => GoOn(Find(returns.Id), returns.Time);

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        long own = book.IdOf(player.Id);
        if (own == 0) return;

        foreach (var building in Buildings.Where(building => building.AllianceId == own && building.IsClaimed))
            foreach (int bonus in RowOf(building).Property)
                if (tables.Find<CUnionTerritoryProperty>(bonus) is { } property) sum.Add(property.BuffPropertyId, property.Value);
    }

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        foreach (var building in neighboursLand.Settle())
        {
            world.Alliances.Get<LandBook>().Buildings.Add(building);
            land.Claim(ClaimOf(building));
        }
        SendOwn(player);
    }

    public void OnListingLand(Player player, ListingLand listing) =>
        listing.Lands.AddRange(Buildings.Where(building => building.IsClaimed).Select(LandOf));

    public void OnJoined(Player player, JoinedAlliance _) => SendOwn(player);

    /// <summary>With an alliance goes its land.</summary>
    public void OnLeft(Player player, LeftAlliance left)
    {
        if (book.CardOf(left.AllianceId) != null) return;

        foreach (var building in Buildings.Where(building => building.AllianceId == left.AllianceId).ToArray()) Withdraw(player, building);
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
        if (Look(search.Id) is { } building) search.Found = Record(building);
    }

    ErrCode Begin(Player player, CUnionTerritory row, Coord place, out long id)
    {
        id = 0;
        if (alliances.OpenFor(player, RightFor(row), out var err) is not { } alliance) return err;

        err = Check(player, alliance, row, place);
        if (err == ErrCodeSuccess) err = assets.TryPay(player, [.. row.Cost]);
        if (err != ErrCodeSuccess) return err;

        id = Plan(player, alliance, row, place, player.Id).Id;
        player.Raise(new LandBuildingPlaced(id, place));
        return ErrCodeSuccess;
    }

    LandBuilding Plan(Player player, Alliance alliance, CUnionTerritory row, Coord place, long builderId)
    {
        var kept = world.Alliances.Get<LandBook>();
        var building = new LandBuilding
        {
            Id = MapIds.Land + ++kept.LastBuilding, AllianceId = alliance.Id, Row = row.Id, Place = place, BuilderId = builderId,
            Since = player.NowMilliseconds, Missing = row.Durability,
        };
        kept.Buildings.Add(building);
        Tell(building);
        map.Tell();
        return building;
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

            bool joins = land.OwnerOf(place) == alliance.Id || land.IsBeside(alliance.Id, place, RangeOf(row));
            if (!joins) return ErrCodeUnionFortCannotBuildLand;
        }

        if (IsOthers(alliance, place)) return ErrCodeUnionFortCannotBuildEnemy;

        return ground.IsFree(place, row.Size / 1000) && HasRoom(player, row, place) ? ErrCodeSuccess : ErrCodeUnionFortCannotBuildPlace;
    }

    bool IsOthers(Alliance alliance, Coord place) => land.ClaimAt(place) is { } claim && claim.ID != alliance.Id;

    bool HasRoom(Player player, CUnionTerritory row, Coord place) =>
        map.HasRoom(player, place, row.Size / 1000) && player.City.Place?.DistanceTo(place) is not < 2 * FreeGround.CityRadius;

    void Withdraw(Player witness, LandBuilding building)
    {
        world.Alliances.Get<LandBook>().Buildings.RemoveAll(other => other.Id == building.Id);
        bool isFlag = RowOf(building).TerritoryType == UnionTerritoryType.Flag;
        foreach (var member in MembersOf(building))
            member.Send(isFlag ? new UnionFlagNtf { delID = building.Id } : new UnionFortNtf { delID = building.Id });

        if (building.IsClaimed)
        {
            land.Withdraw(building.AllianceId, building.Place);
            var notice = new UnionLandDelNtf { coord = building.Place, unionId = building.AllianceId };
            foreach (var player in world.Present) player.Send(notice);
            witness.Raise(new LandChanged());
        }
        strongholds.SendHome(building.Id, witness.NowMilliseconds);
        map.Tell();
    }

    void SendOwn(Player player)
    {
        long own = book.IdOf(player.Id);
        if (own == 0) return;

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
        foreach (var member in MembersOf(building))
            member.Send(record.FlagInfo is { } flag ? new UnionFlagNtf { flag = flag } : new UnionFortNtf { fort = record.FortressInfo! });
    }

    /// <summary>Whoever comes or goes changes what becomes of it.</summary>
    void GoOn(LandBuilding? building, long time)
    {
        if (building == null) return;

        int whole = RowOf(building).Durability;
        building.Missing = building.MissingAt(time, whole);
        building.Since = time;

        int inside = strongholds.Inside(building.Id).Count;
        bool isOurs = strongholds.Look(building.Id).AllianceId == building.AllianceId;
        (building.State, building.Speed) = inside switch
        {
            > 0 when !isOurs => (FortState.FortStateBeAttacking, -breaking * inside),
            > 0 when !building.IsClaimed => (FortState.FortStateBuilding, pace * inside),
            _ when building.IsClaimed && building.Missing > 0 => (FortState.FortStateRepairing, pace),
            _ => (FortState.FortStateNormal, 0),
        };
        double way = building.Speed > 0 ? building.Missing : whole - building.Missing;
        building.Ends = building.Speed == 0 ? 0 : time + (long)Math.Ceiling(way / Math.Abs(building.Speed) * 1000);
        if (building.Ends > 0)
            foreach (var player in world.Players)
                player.Schedule(new LandBuildingDue(building.Id), building.Ends);

        Tell(building);
        map.Tell();
    }

    void Claim(Player player, LandBuilding built, long time)
    {
        built.IsClaimed = true;
        built.Built = time;
        built.Missing = 0;
        built.Since = time;
        land.Claim(ClaimOf(built));
        var notice = new UnionLandNtf { land = LandOf(built) };
        foreach (var other in world.Present) other.Send(notice);
        foreach (var member in MembersOf(built))
            member.Remind(SelfProcessTp.SelfProc_UnionLand, $"{built.Row}", $"{built.Place.X / 1000}", $"{built.Place.Z / 1000}");
        player.Raise(new LandBuildingStands(built.Id, time));
        player.Raise(new LandChanged());
    }

    IEnumerable<Player> MembersOf(LandBuilding building) => book.Find(building.AllianceId) is { } alliance ? book.PlayersIn(alliance) : [];

    CUnionTerritory RowOf(LandBuilding building) => tables.Get<CUnionTerritory>(building.Row);

    MapUnitType TypeOf(LandBuilding building) =>
        RowOf(building).TerritoryType == UnionTerritoryType.Flag ? MapUnitType.MapUnitFlag : MapUnitType.MapUnitFort;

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
        return new(building.AllianceId, center, LandArea.Around(center, range, range), building.Built,
            IsSrc: row.TerritoryType == UnionTerritoryType.Fort, IsTemp: false, row.Type);
    }

    LandInfo LandOf(LandBuilding building) =>
        new() { coord = building.Place, type = RowOf(building).Type, unionId = building.AllianceId, buildAt = building.Built };

    EntityInfo Record(LandBuilding building)
    {
        var row = RowOf(building);
        int range = RangeOf(row);
        var ground = new Rectangle { point = building.Place, width = range, height = range };
        double speed = building.State == FortState.FortStateRepairing ? -building.Speed : Math.Abs(building.Speed);
        long built = building.IsClaimed ? building.Built : 0;
        int armor = (int)(row.Durability - building.Missing);
        List<long> troops = [.. strongholds.Inside(building.Id).Select(troop => troop.TroopId)];
        var head = people.FindPerson(building.BuilderId)?.Info.head;
        var property = row.TerritoryType == UnionTerritoryType.Flag
            ? new PropertyUnion
            {
                flag = new FlagInfo
                {
                    cfgID = row.Id, land = ground, id = building.Id, coord = building.Place, leaderID = building.BuilderId,
                    state = building.State, speed = speed,
                    progress = building.Missing, endTs = building.Ends, lastTs = building.Since, buildTs = built, armor = armor,
                    head = head!, troops = troops,
                },
            }
            : new PropertyUnion
            {
                fort = new FortInfo
                {
                    cfgID = row.Id, land = ground, id = building.Id, coord = building.Place, leaderID = building.BuilderId,
                    state = building.State, speed = speed,
                    progress = building.Missing, endTs = building.Ends, lastTs = building.Since, buildTs = built, armor = armor,
                    head = head!, troops = troops,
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

    /// <summary>When it was whole first; 0 before.</summary>
    public long Built { get; set; }

    /// <summary>It stands, and the land around it is its alliance's.</summary>
    public bool IsClaimed { get; set; }

    public FortState State { get; set; }

    /// <summary>What it lacked of its durability when that was counted last.</summary>
    public double Missing { get; set; }

    /// <inheritdoc cref="Missing"/>
    public long Since { get; set; }

    /// <summary>Of durability a second; below 0 while it is worn down.</summary>
    public double Speed { get; set; }

    /// <summary>When its state is over; 0 for never.</summary>
    public long Ends { get; set; }

    public double MissingAt(long time, int whole) => Math.Clamp(Missing - Speed * (time - Since) / 1000, 0, whole);
}

/// <summary>What goes on with a fortress or flag is over: it is whole, or it is gone.</summary>
sealed record LandBuildingDue(long Id) : PlayerEvent;

/// <summary>A fortress or flag was torn down. It is raised once, whoever the player may be.</summary>
/// <param name="VictorId">The alliance that has done it.</param>
/// <param name="Time">In milliseconds.</param>
sealed record LandBuildingFallen(int Row, Coord Place, long AllianceId, long VictorId, long Time) : PlayerEvent;

/// <summary>The player has placed a fortress or flag, and nobody builds it yet.</summary>
sealed record LandBuildingPlaced(long Id, Coord Place) : PlayerEvent;

/// <summary>A fortress or flag is whole for the first time. It is raised once, whoever the player may be.</summary>
sealed record LandBuildingStands(long Id, long Time) : PlayerEvent;
