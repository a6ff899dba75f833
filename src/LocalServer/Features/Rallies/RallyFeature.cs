using Game.Config;

namespace LocalServer;

/// <summary>
/// Rallies of players, or with players in them. Each state ends at a saved time, of which all players in it are reminded, so it doesn't matter
/// who plays just then. What an alliance is told about them stands in <see cref="RallyViewFeature"/>.
/// </summary>
sealed class RallyFeature(
    World world, TableSet tables, NeighbourRallyFeature neighbourRallies, AllianceBookFeature book, CityFeature cities, WildFeature wild, MarchFeature marches,
    LineupFeature lineups, DefenceFeature defence, ReinforceFeature garrisons, RaidFeature raids, NeighbourFeature neighbours, MapBattleFeature battles,
    MapViewFeature map, ReportFeature reports, RallyPrizeFeature prizes, AssetFeature assets, RallyViewFeature views,
    GuardFeature guards, StrongholdFeature strongholds, AmbushFeature ambushes)
{
    /// <summary>Ids from here on belong to rallies that players have started.</summary>
    public const long FirstOfPlayers = 95_000_000_000;

    /// <summary>So far before the leader's city they gather, in units.</summary>
    public const int FromCity = 11;

    const int WaitsRow = 10131061;

    /// <summary>Two hours.</summary>
    const int LongestWait = 2 * 3600_000;

    public void OnAiming(Player player, Aiming aim)
    {
        if (aim.Action == MarchAct.MarchActRally) AimAtTarget(player, aim);
        if (aim.Action == MarchAct.MarchActJoinRally) AimAtRally(player, aim);
        if (aim.Action == MarchAct.MarchActAttack && MapIds.NumberIn(MapIds.RallyTargets, aim.TargetId) != 0) aim.Refusal = ErrCodeNpcAttackOnlyRally;
    }

    public void OnMarching(Player player, MarchStarted started)
    {
        var march = started.March;
        if (march.Order.Action == MarchAct.MarchActRally) Start(player, march);
        if (march.Order.Action == MarchAct.MarchActJoinRally) Join(player, march);
    }

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var march = arrived.March;
        if (march.Order.Action is not (MarchAct.MarchActRally or MarchAct.MarchActJoinRally) || RallyOf(march) is not { IsGathering: true } rally) return;

        bool leads = rally.Members[0].TroopId == march.Id;
        marches.StayWith(player, march, MarchStage.Rallying, leads ? LineupState.LineupStateRally : LineupState.LineupStateJoinRally);

        LeaveWhenFull(rally, arrived.Time);
        views.Tell(rally);
    }

    /// <summary>The last one may have been a neighbour.</summary>
    public void OnComplete(Player player, RallyComplete complete)
    {
        if (Running.FirstOrDefault(rally => rally.Id == complete.Id) is not { IsGathering: true } found || found.AllArrive > player.NowMilliseconds) return;

        var rally = Keep(found);
        LeaveWhenFull(rally, rally.AllArrive);
        map.Tell();
    }

    /// <summary>The line-up was called away. Without its leader a rally is over.</summary>
    public void OnCalledOff(Player player, MarchCalledOff off)
    {
        if (RallyOf(off.March) is not { IsGathering: true } rally) return;

        if (rally.Members[0].TroopId == off.March.Id)
        {
            rally.Members.RemoveAt(0);
            GiveBack(player, off.March);
            End(rally, RallyDelType.RallyDelTypeCancel, off.Time);
        }
        else
        {
            Remove(rally, off.March.Id);
        }
    }

    public void OnLeftAlliance(Player player, LeftAlliance left)
    {
        foreach (var rally in Running.Where(rally => rally.AllianceId == left.AllianceId && rally.IsGathering).ToArray())
            if (rally.Find(player.Id) is { } member) SendAway(rally, member);
    }

    /// <summary>
    /// Each side of a rally may have lost the other, with a character or in a save of earlier versions. Then nobody is reminded of its end, and its
    /// line-ups take no orders.
    /// </summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        const long late = 60_000;
        long now = player.NowMilliseconds;
        foreach (var rally in Running.Where(rally => rally.Due + late < now).ToArray()) End(rally, RallyDelType.RallyDelTypeTargetDisappear, now);
        foreach (var march in player.Marches.All.Where(march => march.IsInRally && RallyOf(march) == null).ToArray()) marches.SendHome(player, march, now);
    }

    public void OnDue(Player player, RallyDue due)
    {
        if (Running.FirstOrDefault(rally => rally.Id == due.Id) is not { } found || found.Due > player.NowMilliseconds) return;

        var rally = Keep(found);
        long time = rally.Due;
        switch (rally.State)
        {
            case RallyState.RallyStateReady:
                rally.Members = [.. rally.SetOutBy(time)];
                if (rally.AllArrive > time)
                    Enter(rally, RallyState.RallyStateWaiting, rally.AllArrive);
                else
                    Leave(rally, time);
                break;

            case RallyState.RallyStateWaiting:
                Leave(rally, time);
                break;

            case RallyState.RallyStateMarching:
                Fight(rally, time);
                break;

            default:
                Finish(rally, time);
                break;
        }
        map.Tell();
    }

    public RallyQuitAck Quit(Player player, RallyQuitReq request)
    {
        var err = CheckGathering(player, request.rallyTroopID, out var rally);
        var own = rally?.Find(player.Id);
        if (err == ErrCodeSuccess && own == null) err = ErrCodeNotJoinRallyTroop;
        if (err == ErrCodeSuccess) SendAway(rally!, own!);
        return new() { errCode = err, rallyTroopID = request.rallyTroopID };
    }

    public RallyKickOutAck KickOut(Player player, RallyKickOutReq request)
    {
        var err = CheckGathering(player, request.rallyTroopID, out var rally);
        var member = rally?.Members.Find(member => member.TroopId == request.targetTroopID);
        if (err == ErrCodeSuccess && rally!.Members[0].PersonId != player.Id) err = ErrCodeNotRallyTroopLeader;
        if (err == ErrCodeSuccess && member == null) err = ErrCodeTargetTroopNotInRallyTroop;
        if (err == ErrCodeSuccess && member!.PersonId == player.Id) err = ErrCodeCanNotKickOutLeader;
        if (err == ErrCodeSuccess) SendAway(rally!, member!);
        return new() { errCode = err, rallyTroopID = request.rallyTroopID, targetTroopID = request.targetTroopID };
    }

    public DisbandRallyAck Disband(Player player, DisbandRallyReq request)
    {
        var err = CheckGathering(player, request.rallyTroopID, out var rally);
        if (err == ErrCodeSuccess && rally!.Members[0].PersonId != player.Id) err = ErrCodeNotRallyTroopLeader;
        if (err == ErrCodeSuccess) End(Keep(rally!), RallyDelType.RallyDelTypeCancel, player.NowMilliseconds);
        return new() { errCode = err, rallyTroopID = request.rallyTroopID };
    }

    /// <summary>Whether the player's alliance has one against that target.</summary>
    public bool IsTargeted(long allianceId, long targetId) => Of(allianceId).Any(rally => rally.TargetId == targetId);

    /// <summary>All of an alliance that go on. Only to look at.</summary>
    public IEnumerable<Rally> Of(long allianceId) => Running.Where(rally => rally.AllianceId == allianceId).Concat(neighbourRallies.Of(allianceId));

    /// <summary>Those that somebody could still join now.</summary>
    public IEnumerable<Rally> OpenFor(Player player) => Of(book.IdOf(player.Id)).Where(rally => CheckJoin(player, rally) == ErrCodeSuccess);

    IEnumerable<Rally> Running => world.Alliances.Peek<Rallies>().Running.Values;

    /// <summary>To change. From now on it is kept.</summary>
    Rally Keep(Rally rally)
    {
        var rallies = world.Alliances.Get<Rallies>();
        if (rallies.Running.TryGetValue(rally.Id, out var kept)) return kept;

        // Nobody marches to something that leaves meanwhile.
        const long spare = 600_000;
        if (rally.Monster is { } monster) wild.Keep(monster with { Deadline = Math.Max(monster.Deadline, rally.Due + spare) });
        return rallies.Running[rally.Id] = rally;
    }

    Rally? Find(long id) => Running.FirstOrDefault(rally => rally.Id == id) ?? neighbourRallies.Find(id);

    Rally? RallyOf(March march) => Running.FirstOrDefault(rally => rally.Members.Exists(member => member.TroopId == march.Id)) is { } found ? Keep(found) : null;

    void AimAtTarget(Player player, Aiming aim)
    {
        long allianceId = book.IdOf(player.Id), victim = MapIds.NumberIn(MapIds.Cities, aim.TargetId);
        if (allianceId == 0)
            aim.Refusal = ErrCodePlayerNotInUnion;
        else if (!player.IsOpen("UnlockUnionRally"))
            aim.Refusal = ErrCodeConditionFailed;
        else if (Running.Any(rally => rally.Members[0].PersonId == player.Id))
            aim.Refusal = ErrCodeMoreThanOneRally;
        else if (IsTargeted(allianceId, aim.TargetId))
            aim.Refusal = ErrCodeOtherIsRallyingTarget;
        else if (victim != 0)
            AimAtCity(player, aim, victim);
        else if (StrongholdFeature.SiteOf(player, aim.TargetId, player.NowMilliseconds) is { } site)
            AimAtBuilding(player, aim, site);
        else if (MapIds.NumberIn(MapIds.Troops, aim.TargetId) != 0 && ambushes.FindPrey(aim.TargetId) is { } prey)
            AimAtLineup(player, aim, prey);
        else if (wild.Find(aim.TargetId) is not { IsPoint: false } monster)
            aim.Refusal = ErrCodeNpcTroopNotExist;
        else if (tables.Get<CR8NpcTroopClass>(monster.Row).Class is var kind && kind == (int)Cfg.NpcType.Classic)
            aim.Refusal = ErrCodeRallyTargetTypeErr;
        else
            aim.Allow(PointOf(player), 0, kind == (int)Cfg.NpcType.Elite ? [.. MetaConfig.RallyInitiateAPExtra] : []);
    }

    void AimAtCity(Player player, Aiming aim, long victim)
    {
        if (cities.PlaceOf(victim) == null)
            aim.Refusal = ErrCodeCityNotFound;
        else if (victim == player.Id || cities.AreAllied(player, victim))
            aim.Refusal = ErrCodeRallyTargetInSameUnion;
        else if (cities.StateOf(victim).HasShield(player.NowMilliseconds))
            aim.Refusal = ErrCodeCityInShieldCanNotRally;
        else
            aim.Allow(PointOf(player), 0, [.. MetaConfig.RallyInitiateAPExtra]);
    }

    void AimAtLineup(Player player, Aiming aim, Prey prey)
    {
        if (ambushes.Check(player, prey) is not ErrCodeSuccess and var err)
            aim.Refusal = err;
        else
            aim.Allow(PointOf(player), 0, [.. MetaConfig.PvpCostEnergy]);
    }

    void AimAtBuilding(Player player, Aiming aim, Site site)
    {
        if (strongholds.CheckVisit(player, aim.TargetId, site) is not ErrCodeSuccess and var err)
            aim.Refusal = err;
        else if (site.Guards == null && strongholds.HolderOf(aim.TargetId) == book.IdOf(player.Id))
            aim.Refusal = ErrCodeRallyTargetInSameUnion;
        else
            aim.Allow(PointOf(player), 0);
    }

    void AimAtRally(Player player, Aiming aim)
    {
        if (Find(aim.TargetId) is not { } rally)
            aim.Refusal = ErrCodeRallyTroopDisappear;
        else if (CheckJoin(player, rally) is not ErrCodeSuccess and var err)
            aim.Refusal = err;
        else
            aim.Allow(rally.Way.From, 0);
    }

    ErrCode CheckJoin(Player player, Rally rally)
    {
        long now = player.NowMilliseconds;
        if (player.City.Place is not { } home) return ErrCodeCityNotFound;
        if (rally.AllianceId != book.IdOf(player.Id)) return ErrCodeIsNotSelfUnionRally;
        if (rally.Find(player.Id) != null) return ErrCodeRallyHaveJoined;
        if (rally.State != RallyState.RallyStateReady) return ErrCodeRallyWaitingCanNotJoin;
        if (rally.SetOutBy(now).Count() >= Rally.Places) return ErrCodeRallyJoinNumTooMuch;

        long arrives = now + 1000L * marches.SecondsFor(player, home, rally.Way.From);
        return arrives > rally.Due + TableSet.RallyPatience ? ErrCodeRallyWaitingCanNotJoin : ErrCodeSuccess;
    }

    ErrCode CheckGathering(Player player, long id, out Rally? rally)
    {
        rally = Find(id);
        if (rally == null) return ErrCodeRallyTroopDisappear;
        if (rally.AllianceId != book.IdOf(player.Id)) return ErrCodeIsNotSelfUnionRally;
        return rally.IsGathering ? ErrCodeSuccess : ErrCodeCanNotRecallInRallyMarching;
    }

    static Coord PointOf(Player player) => player.City.Place!.Moved(0, -FromCity);

    void Start(Player player, March march)
    {
        long now = march.Way.Start, target = march.Order.TargetId, victim = MapIds.NumberIn(MapIds.Cities, target);
        var rallies = world.Alliances.Get<Rallies>();
        var waits = tables.Get<CConstConfig>(WaitsRow).Array;
        var site = victim == 0 ? StrongholdFeature.SiteOf(player, target, now) : null;
        var prey = MapIds.NumberIn(MapIds.Troops, target) != 0 ? ambushes.FindPrey(target) : null;
        var rally = new Rally
        {
            Id = MapIds.Rallies + FirstOfPlayers + ++rallies.Count,
            AllianceId = book.IdOf(player.Id),
            Monster = victim == 0 && site == null && prey == null ? wild.Find(target) : null,
            Victim = victim,
            Prey = prey == null ? null : new(target, prey.OwnerId, prey.Place),
            Building = site == null ? null : new(target, site.Place, site.Name.Value.strv),
            Begin = now,
            Due = now + Math.Clamp(march.Order.Wait, waits[0], LongestWait),
            Way = Way.Standing(march.Order.Place, now),
            Members = [new(player.Id, march.Id, march.Way)],
        };

        long own = lineups.PowerOf(player, player.Lineups.All[march.Lineup], now);
        long needed = (rally.Monster, site, prey) switch
        {
            ({ } monster, _, _) => tables.MonsterPower(monster.Row, monster.Level),
            (_, { } building, _) => building.Guards?.power ?? strongholds.PowerOf(target, now),
            (_, _, { } lineup) => ambushes.StrengthOf(lineup, now),
            _ => defence.Of(victim, now).Strength,
        };
        rally.Members.AddRange(neighbourRallies.HelpersFor(rally.AllianceId, march.Order.Place, needed - own / 2, now, rally.Id));
        if (rally.IsAgainstPeople) defence.BreakShield(player);

        Keep(rally);
        Remind(rally);
        views.Tell(rally);
    }

    void Join(Player player, March march)
    {
        if (Find(march.Order.TargetId) is not { } found) return;

        var rally = Keep(found);
        long now = march.Way.Start;

        // A neighbour who hasn't set out yet leaves his place to the player.
        if (rally.Members.Count >= Rally.Places && rally.Members.FindLastIndex(member => member.Way.Start > now) is >= 0 and var late) rally.Members.RemoveAt(late);
        rally.Members.Insert(rally.SetOutBy(now).Count(), new(player.Id, march.Id, march.Way));
        if (rally.IsAgainstPeople) defence.BreakShield(player);
        Remind(rally);
        views.Tell(rally);
    }

    /// <summary>They go where they came from; if it is the leader, all do.</summary>
    void SendAway(Rally found, RallyMember member)
    {
        var rally = Keep(found);
        long now = world.Now.ToUnixTimeMilliseconds();
        if (member == rally.Members[0])
        {
            End(rally, RallyDelType.RallyDelTypeCancel, now);
            return;
        }

        Remove(rally, member.TroopId);
        if (PlayerIn(member) is var (player, march)) marches.SendHome(player, march, now);
        map.Tell();
    }

    /// <summary>One in which no player is left belongs to the clock again.</summary>
    void Remove(Rally rally, long troopId)
    {
        rally.Members.RemoveAll(member => member.TroopId == troopId);
        if (rally.Members.Exists(member => member.Strength == 0))
        {
            views.Tell(rally);
            return;
        }

        world.Alliances.Get<Rallies>().Running.Remove(rally.Id);
        if (neighbourRallies.Find(rally.Id) is { } free) views.Tell(free);
    }

    void Enter(Rally rally, RallyState state, long until)
    {
        rally.State = state;
        rally.Due = until;
        Remind(rally);
        views.Tell(rally);
    }

    void Remind(Rally rally)
    {
        foreach (var (player, _) in PlayersIn(rally))
        {
            player.Schedule(new RallyDue(rally.Id), DateTimeOffset.FromUnixTimeMilliseconds(rally.Due));
            if (rally is { IsGathering: true, IsFull: true }) player.Schedule(new RallyComplete(rally.Id), DateTimeOffset.FromUnixTimeMilliseconds(rally.AllArrive));
        }
    }

    /// <summary>A full rally has nobody to wait for.</summary>
    void LeaveWhenFull(Rally rally, long time)
    {
        if (rally.IsFull && rally.AllArrive <= time) Leave(rally, time);
    }

    void Leave(Rally rally, long time)
    {
        if (!IsThere(rally, time))
        {
            End(rally, RallyDelType.RallyDelTypeTargetDisappear, time);
            return;
        }

        var (from, to) = (rally.Way.From, rally.Monster?.Place ?? rally.Building?.Place ?? rally.Prey?.Place ?? cities.PlaceOf(rally.Victim)!);
        double faster = PlayerIn(rally.Members[0]) is var (leader, own) ? marches.SpeedBonusOf(leader, own) : 0;
        var route = tables.Route(from, to);
        rally.Way = Way.Along(cities.Around(route), time, time + 1000L * tables.MarchSeconds(route.Length, faster, isRally: true));
        foreach (var (player, march) in PlayersIn(rally))
        {
            march.Way = rally.Way;
            march.Order = march.Order with { Paid = [] };
            marches.StayWith(player, march, MarchStage.Following, player.Lineups.All[march.Lineup].State);
        }
        Enter(rally, RallyState.RallyStateMarching, rally.Way.End);
    }

    /// <summary>A city may have moved or be under a shield, a monster or a line-up may be gone.</summary>
    bool IsThere(Rally rally, long time)
    {
        if (rally.Monster is { } monster) return wild.Find(monster.Id, time) is { Visitor: null };
        if (rally.Prey is { } prey) return ambushes.FindPrey(prey.Id) is { } found && found.WillBeAt(prey.Place);
        if (rally.Building != null) return SiteOf(rally, time) is { } site && strongholds.CheckVisit(PlayersIn(rally).First().Player, rally.TargetId, site) == ErrCodeSuccess;

        return cities.PlaceOf(rally.Victim) is { } place && !cities.StateOf(rally.Victim).HasShield(time)
            && (rally.IsGathering || place.DistanceTo(rally.Way.To) == 0) && book.IdOf(rally.Victim) != rally.AllianceId;
    }

    /// <summary>Null when it doesn't go for a building, or when that is gone.</summary>
    Site? SiteOf(Rally rally, long time) =>
        rally.Building == null ? null : PlayersIn(rally).Select(member => StrongholdFeature.SiteOf(member.Player, rally.TargetId, time)).FirstOrDefault();

    void Fight(Rally rally, long time)
    {
        if (!IsThere(rally, time))
        {
            End(rally, RallyDelType.RallyDelTypeTargetPosUpdated, time);
            return;
        }

        var site = SiteOf(rally, time);
        if (site != null && strongholds.Look(rally.TargetId).FightEnds is var end && end > time)
        {
            // One fight after the other: it waits before the gate.
            Enter(rally, RallyState.RallyStateMarching, end);
            return;
        }

        var prey = rally.Prey == null ? null : ambushes.FindPrey(rally.Prey.Id);
        if (prey?.StandsFrom > time)
        {
            // It lies in wait.
            Enter(rally, RallyState.RallyStateMarching, prey.StandsFrom);
            return;
        }
        if (site is { Guards: null } && strongholds.HolderOf(rally.TargetId) is var holder && (holder == 0 || holder == rally.AllianceId))
        {
            // Nobody is there to fight with.
            strongholds.GoIn(rally.TargetId, site, rally.AllianceId, [.. PlayersIn(rally)], LordsIn(rally, loss: 0), time);
            End(rally, RallyDelType.RallyDelTypeFinish, time);
            return;
        }

        var place = rally.Way.To;
        List<FightSide> sides = [];
        List<FightTroop> attackers = [];
        foreach (var member in rally.Members)
        {
            if (PlayerIn(member) is var (player, march))
            {
                var troop = player.Lineups.All[march.Lineup];
                sides.Add(lineups.SideOf(player, troop, time));
                attackers.Add(reports.Describe(player, troop, place, time));
            }
            else if (neighbours.Find(member.PersonId) is { } lord)
            {
                var side = FightSide.OfMonster(int.CreateSaturating(member.Strength), defence.KindOf(lord));
                sides.Add(side);
                attackers.Add(reports.Describe(lord.Id, defence.Of(lord.Id, time) with { Strength = member.Strength, Side = side }, place, time));
            }
        }

        var own = FightSide.Joined(sides);
        var (other, defenders) = (rally.Monster, site, prey) switch
        {
            ({ } monster, _, _) => (SideOf(monster, time), [ReportFeature.Describe(wild.MonsterRecord(monster), place)]),
            (_, { } building, _) => strongholds.Defend(rally.TargetId, building, time),
            (_, _, { } lineup) => ambushes.Surprise(lineup, time),
            _ => garrisons.Defend(rally.Victim, place, time),
        };
        var outcome = MapFight.Decide(own, other, world.Random.NextDouble());
        var record = ReportFeature.Record(attackers, defenders, own, other, outcome);

        foreach (var (player, march) in PlayersIn(rally))
        {
            var troop = player.Lineups.All[march.Lineup];
            if (rally.Monster == null && site?.Guards == null)
                lineups.Suffer(player, troop, outcome.AttackerLoss, time);
            else
                lineups.Wound(player, troop, outcome.AttackerLoss, time);
        }
        if (rally.Victim != 0) garrisons.Suffer(rally.Victim, outcome.DefenderLoss, time);

        if (rally.Monster is { } opponent && wild.Find(opponent.Id, time) is { } found) wild.Keep(found with { Visitor = new(0, rally.Id) });
        rally.Battle = new(rally.TargetId, time, outcome, record, (long)own.Health, (long)other.Health);
        if (prey != null) ambushes.Hurt(prey, rally.Battle, time);
        if (site != null)
        {
            strongholds.Suffer(rally.TargetId, outcome.DefenderLoss, time);
            strongholds.Count(rally.TargetId, [.. record.Attackers.Select(troop => (troop.Info.owner.playerID, troop.Damage))]);
            strongholds.Open(rally.TargetId).FightEnds = rally.Battle.End;
        }
        Enter(rally, RallyState.RallyStateBattling, rally.Battle.End);
    }

    FightSide SideOf(WildThing monster, long time) =>
        FightSide.OfMonster(wild.PowerOf(wild.Find(monster.Id, time) ?? monster, time), tables.Get<CR8NpcTroopClass>(monster.Row).NPCType);

    void Finish(Rally rally, long time)
    {
        var battle = rally.Battle!;
        bool hasWon = battle.Outcome.AttackerWins;
        battles.Announce(rally.Id, battle, owner: null, []);
        var players = PlayersIn(rally).ToArray();
        if (rally.Monster is { } target && wild.Find(target.Id, time) is { } guard && tables.Get<CR8NpcTroopClass>(guard.Row).Class == (int)Cfg.NpcType.DragonBossGuard)
            guards.Hurt(guard, battle.Outcome, [.. players.Select(member => (member.Player, battle.Outcome.DefenderLoss / rally.Members.Count))], time);
        else if (hasWon && rally.Monster is { } beaten)
            wild.Remove(beaten);

        var name = rally.Monster is { } monster
            ? LetterArg.Text(tables.Get<CR8NpcTroopClass>(monster.Row).LcName.Txt)
            : rally.Building is { } building ? LetterArg.Text(building.Name) : views.HeadOf(rally.Prey?.OwnerId ?? rally.Victim).name;

        // Fights between people don't lie among those with monsters.
        int news = (rally.IsAgainstPeople, hasWon) switch
        {
            (true, true) => ReportTemplate.AttackWon,
            (true, false) => ReportTemplate.AttackLost,
            (false, true) => ReportTemplate.RallyWon,
            (false, false) => ReportTemplate.RallyLost,
        };
        List<Amount> taken = [];
        var loot = hasWon && rally.Victim != 0 ? Raid(rally.Victim, players, time) : [];
        foreach (var (place, (player, march)) in players.Index())
        {
            var spoils = hasWon ? SpoilsFor(player, march, rally, loot.ElementAtOrDefault(place) ?? []) : [];
            taken.AddRange(spoils);
            reports.Tell(player, news, name, battle.Record, spoils);
            if (hasWon) player.Raise(new RallyWon(rally.Id));
        }
        if (rally.Victim != 0) TellVictim(rally, battle);
        if (rally.Prey != null && ambushes.FindPrey(rally.Prey.Id) is { } prey) ambushes.LetGo(prey, battle, views.HeadOf(rally.Members[0].PersonId).name, taken, time);
        if (SiteOf(rally, time) is { } site) strongholds.Finish(rally.TargetId, site, rally.AllianceId, players, LordsIn(rally, battle.Outcome.AttackerLoss), battle, time);

        var own = views.Record(rally);
        world.Alliances.Get<Rallies>().Remember(rally.AllianceId, views.Remember(rally, own, battle, time));
        End(rally, hasWon ? RallyDelType.RallyDelTypeFinish : RallyDelType.RallyDelPVEFailed, time);
    }

    /// <summary>The neighbours in it, with what they have left.</summary>
    GarrisonLord[] LordsIn(Rally rally, double loss) =>
        [.. rally.Members.Where(member => neighbours.Find(member.PersonId) != null).Select(member => new GarrisonLord(member.PersonId, member.Strength).After(loss))];

    void TellVictim(Rally rally, MapBattle battle)
    {
        string leader = views.HeadOf(rally.Members[0].PersonId).name;
        reports.TellHelpers(battle.Record, leader);
        if (world.FindPlayer(rally.Victim) is not { } victim) return;

        reports.Tell(victim, battle.Outcome.AttackerWins ? ReportTemplate.DefenceLost : ReportTemplate.DefenceWon, leader, battle.Record, []);
        victim.Raise(new CityAttacked(battle.Outcome.AttackerWins));
    }

    /// <summary>However many come, the city is beaten once. Each player's line-up carries its part of the loot.</summary>
    List<Amount>[] Raid(long victim, (Player Player, March March)[] players, long time)
    {
        long[] rooms = [.. players.Select(member => lineups.LoadOf(member.Player, member.Player.Lineups.All[member.March.Lineup]))];
        var loot = raids.Beat(victim, rooms.Sum(), time);
        double all = Math.Max(1, rooms.Sum());
        return [.. rooms.Select(room => loot.ConvertAll(good => good with { Val = (long)(good.Val * (room / all)) }))];
    }

    /// <summary>From a city its goods go home with the line-ups; what a monster leaves comes by letter.</summary>
    /// <param name="loot">His share of what a city has lost.</param>
    List<Amount> SpoilsFor(Player player, March march, Rally rally, List<Amount> loot)
    {
        if (rally.Building != null) return [];
        if (rally.Prey is { } prey) return ambushes.FindPrey(prey.Id) is { } found ? ambushes.TakeLoad(player, march, found) : [];

        if (rally.Monster is not { } monster)
        {
            march.Load = Amount.Sum([.. march.Load, .. loot]);
            return loot;
        }

        return (Cfg.NpcType)tables.Get<CR8NpcTroopClass>(monster.Row).Class switch
        {
            Cfg.NpcType.SummonBoss => prizes.PaySummoned([.. PlayersIn(rally).Select(member => member.Player)], monster, player),

            // Each blow against it was paid already.
            Cfg.NpcType.DragonBossGuard => [],
            _ => prizes.Pay(player, monster.Row, monster.Level),
        };
    }

    /// <summary>Whatever has happened: everybody goes home, and what was paid for nothing comes back.</summary>
    void End(Rally rally, RallyDelType reason, long time)
    {
        var rallies = world.Alliances.Get<Rallies>();
        rallies.Running.Remove(rally.Id);
        rallies.Close(rally, time);
        if (rally.Monster is { } monster && wild.Find(monster.Id, time) is { } left) wild.Keep(left with { Visitor = null });
        foreach (var (player, march) in PlayersIn(rally))
        {
            player.Cancel(new RallyDue(rally.Id));
            player.Cancel(new RallyComplete(rally.Id));
            if (rally.IsGathering) GiveBack(player, march);
            if (march.Stage != MarchStage.Garrisoned) marches.SendHome(player, march, time);
        }
        views.TellOfEnd(rally, reason);
        map.Tell();
    }

    void GiveBack(Player player, March march)
    {
        assets.Grant(player, march.Order.Paid);
        march.Order = march.Order with { Paid = [] };
    }

    IEnumerable<(Player Player, March March)> PlayersIn(Rally rally)
    {
        foreach (var member in rally.Members.ToArray())
            if (PlayerIn(member) is { } found) yield return found;
    }

    /// <summary>Null for a neighbour, and for somebody whose character is gone.</summary>
    (Player Player, March March)? PlayerIn(RallyMember member) =>
        neighbours.Find(member.PersonId) == null && world.TryFindPlayer(member.PersonId) is { } player && player.Marches.Find(member.TroopId) is { } march
            ? (player, march)
            : null;
}
