namespace LocalServer;

/// <summary>Describes rallies for clients, and line-ups that have joined a rally or are helping to defend a city.</summary>
sealed class RallyViewFeature(
    World world, RallyTargetFeature targets, RallyMemberFeature members, AllianceBookFeature book, PeopleFeature people,
    NeighbourFeature neighbours, CityFeature cities, LineupStrengthFeature lineups, MarchViewFeature marches, NeighbourMarchFeature outings,
    MapViewFeature map)
{
    /// <summary>In milliseconds: maximum time for which a record is reused.</summary>
    const long CacheDuration = 5_000;

    const int MaxSoldiers = 30_000;

    readonly Dictionary<long, (long Until, string State, cspb.Rally Record)> records = [];

    long Now => world.NowMilliseconds;

    public void OnListing(Player player, ListingAttacks attacks)
    {
        long city = MapIds.CityOf(player.Id);
        foreach (var rally in world.Alliances.Peek<Rallies>().Running.Values)
        {
            if (rally.IsGathering || rally.TargetId != city || player.City.Place?.DistanceTo(rally.Way.To) is not 0)
                continue;

            attacks.Infos.Add(new()
            {
                ph = HeadOf(rally.Members[0].PersonId),
                power = Record(rally).troops.Sum(troop => troop.combatPower),
                endTime = rally.Way.End,
                coord = rally.Way.At(Now),
                attackID = rally.Id,
                targetID = city,
            });
        }
    }

    /// <summary>Notifies the alliance's players of a change to a rally.</summary>
    public void NotifyChange(Rally rally)
    {
        records.Remove(rally.Id);
        var notice = new RallyNtf { rally = Record(rally) };
        foreach (var player in PlayersOf(rally.AllianceId)) player.Send(notice);
    }

    public void SendEnd(Rally rally, RallyDelType reason)
    {
        records.Remove(rally.Id);
        foreach (var player in PlayersOf(rally.AllianceId))
            player.Send(new RallyDelNtf { rallyTroopID = rally.Id, type = reason });
    }

    public cspb.Rally Record(Rally rally)
    {
        long now = Now;

        // A record is only reused while all of this stays the same.
        int arrived = rally.Members.Count(member => member.Way.IsOver(now));
        string state = $"{rally.State} {rally.Due} {rally.DepartedBy(now).Count()} {arrived}";
        if (records.TryGetValue(rally.Id, out var cached) && cached.Until > now && cached.State == state)
            return cached.Record;

        records.RemoveWhere((_, older) => older.Until <= now);
        var record = CreateRecord(rally, now);
        records[rally.Id] = (now + CacheDuration, state, record);
        return record;
    }

    /// <summary>Returns the rally as an entity on the map, with everyone who has arrived.</summary>
    public EntityInfo Entity(Rally rally)
    {
        long now = Now;
        var arrived = rally.Members.Where(member => !rally.IsGathering || member.Way.IsOver(now));
        var troops = arrived.Select(member => TroopOf(member, rally)).OfType<EntityInfo>();
        bool isMoving = rally.State == RallyStateMarching;
        var order = new MarchOrder(MarchActAttack, rally.TargetId, rally.Way.To);
        return new()
        {
            ID = rally.Id,
            type = MapUnitRallyTroop,
            owner = OwnerOf(rally.Members[0].PersonId),
            position = new PositionInfo { position = rally.Way.To, move = isMoving ? MarchViewFeature.MoveOf(rally.Way, order) : null! },
            property = new PropertyUnion
            {
                rallyTroop = new RallyTroopInfo
                {
                    troops = [.. troops],
                    battleInfo = new BattleInfo
                    {
                        inBattle = rally.State == RallyStateBattling,
                        target = rally.State == RallyStateBattling ? rally.TargetId : 0,
                    },
                },
            },
        };
    }

    /// <summary>Describes a player's line-up that has joined others.</summary>
    public RallyTroopDetail Detail(Player player, March march, Way way)
    {
        var troop = player.TroopOf(march);
        int castle = player.Techs.CastleLevel;
        var detail = Detail(march.Id, player.Id, player.Head, castle, lineups.PowerOf(player, troop, Now), way);
        detail.soldiers = troop.Soldiers.Where(kind => kind.Value > 0)
            .ToDictionary(kind => TableSet.SoldierRow(kind.Key, castle), kind => int.CreateSaturating(kind.Value));
        detail.heros = [.. lineups.HeroesOf(player, troop).Select(hero =>
            new RallyHero { cfgID = hero.cfgId, level = hero.level, star = world.Tables.StarsOf(hero), power = hero.power })];
        return detail;
    }

    public RallyTroopDetail Detail(Neighbour lord, long troopId, long strength, Way way)
    {
        int level = lord.StageAt(world.Now);
        var detail = Detail(troopId, lord.Id, lord.Head, lord.CastleAt(world.Now), strength, way);
        detail.soldiers = new() { [TableSet.SoldierRow(1, level)] = NeighbourMarchFeature.SoldiersAt(level) };
        detail.heros = [new RallyHero { cfgID = lord.Head.heroID, level = level, star = world.Tables.StarsOf(lord), power = strength }];
        return detail;
    }

    static RallyTroopDetail Detail(long troopId, long ownerId, UnifyPlayerHead head, int castle, long power, Way way) => new()
    {
        troopID = troopId,
        ownerID = ownerId,
        name = head.name,
        avatarCfgID = head.avatarCfgID,
        pHead = head.Copy(),
        cityLevel = castle,
        marchingBeginTs = way.Start,
        marchingEndTS = way.End,
        power = int.CreateSaturating(power),
        combatPower = power,
    };

    public UnifyPlayerHead HeadOf(long personId) => people.FindPerson(personId)?.Info.head.Copy() ?? new();

    /// <summary>Returns the rally's entry in the alliance's list of past rallies.</summary>
    public RallyHistoryEntity HistoryRecord(Rally rally, RallyTarget target, MapBattle battle, long time)
    {
        // The attackers as they were before the fight.
        var own = battle.Record?.Attackers ?? [];
        return new()
        {
            timestamp = time,
            isWin = battle.Outcome.AttackerWins,
            selfLeaderId = rally.Members[0].PersonId,
            selfHead = HeadOf(rally.Members[0].PersonId),
            selfPower = own.Sum(troop => troop.Info.combatPower),
            selfTroopCount = own.Count,
            hostileLeaderId = target.OwnerId,
            hostileHead = target.Head,
            hostilePower = target.PowerIn(battle),
            hostileTroopCount = battle.Record?.Defenders.Count ?? 0,
        };
    }

    /// <summary>Returns the entry of a rally in which only neighbours have fought. The stronger side wins.</summary>
    public RallyHistoryEntity HistoryRecord(Rally rally)
    {
        var target = targets.Of(rally);
        RallyTroopDetail[] own = [.. rally.Members.Select(Detail).OfType<RallyTroopDetail>()];
        long strength = own.Sum(troop => troop.combatPower);
        long needed = target.StrengthAt(rally.Due);
        return new()
        {
            timestamp = rally.Due,
            isWin = strength >= needed,
            selfLeaderId = rally.Members[0].PersonId,
            selfHead = HeadOf(rally.Members[0].PersonId),
            selfPower = strength,
            selfTroopCount = own.Length,
            hostileHead = target.Head,
            hostilePower = needed,
            hostileTroopCount = 1,
        };
    }

    public IEnumerable<Player> PlayersOf(long allianceId) =>
        world.OnlinePlayers.Where(player => book.AllianceIdOf(player.Id) == allianceId);

    cspb.Rally CreateRecord(Rally rally, long now)
    {
        var target = targets.Of(rally);
        var entity = Entity(rally);
        return new()
        {
            rallyTroopID = rally.Id,
            rallyCoord = rally.Way.From,
            unionNickName = book.CardOf(rally.AllianceId)?.Tag ?? "",
            rallyMaxNum = MaxSoldiers,
            rallyBeginTS = rally.Begin,
            rallyState = rally.State,
            rallyStateEndTS = rally.Due,
            playerCity = target.CityRecord(rally)!,
            troops = [.. rally.DepartedBy(now).Select(Detail).OfType<RallyTroopDetail>()],
            TargetDetail = (target.Record ?? FindOnMap(rally.TargetId))!,
            move = entity.position.move,
            rallyDetail = entity,
        };
    }

    EntityInfo? FindOnMap(long id) => world.Players.FirstOrDefault() is { } anybody ? map.Find(anybody, id) : null;

    RallyTroopDetail? Detail(RallyMember member)
    {
        if (neighbours.Find(member.PersonId) is { } lord)
            return Detail(lord, member.TroopId, member.Strength, member.Way);

        return members.PlayerIn(member) is var (player, march) ? Detail(player, march, member.Way) : null;
    }

    EntityInfo? TroopOf(RallyMember member, Rally rally)
    {
        if (neighbours.Find(member.PersonId) is { } lord)
            return outings.Record(lord, member.TroopId, Way.Standing(rally.Way.From, rally.Begin), null, member.Strength);

        return members.PlayerIn(member) is var (player, march) ? marches.Record(player, march) : null;
    }

    OwnerInfo OwnerOf(long personId)
    {
        if (neighbours.Find(personId) is { } lord) return cities.OwnerOf(lord);

        return world.TryFindPlayer(personId) is { } player ? cities.OwnerOf(player) : new();
    }
}
