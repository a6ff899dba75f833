using Game.Config;

namespace LocalServer;

/// <summary>
/// Rallies of players, or with players in them. Each state ends at a saved time, of which all players in it are reminded, so it doesn't
/// matter who plays just then. What an alliance is told about them stands in <see cref="RallyViewFeature"/>.
/// </summary>
sealed class RallyFeature(
    World world, TableSet tables, RallyTargetFeature targets, RallyMemberFeature members, RallyFightFeature fights, RallyViewFeature views,
    NeighbourRallyFeature neighbourRallies, AllianceBookFeature book, CityFeature cities, MarchFeature marches,
    LineupStrengthFeature lineups, DefenceFeature defence, AssetFeature assets, MapViewFeature map)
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
        if (aim.Action == MarchAct.MarchActAttack && MapIds.IsIn(MapIds.RallyTargets, aim.TargetId))
            aim.Refusal = ErrCodeNpcAttackOnlyRally;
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
        if (march.Order.Action is not (MarchAct.MarchActRally or MarchAct.MarchActJoinRally)) return;
        if (RallyOf(march) is not { IsGathering: true } rally) return;

        bool leads = rally.Members[0].TroopId == march.Id;
        marches.StayWith(player, march, MarchStage.Rallying, leads ? LineupState.LineupStateRally : LineupState.LineupStateJoinRally);

        LeaveWhenFull(rally, arrived.Time);
        views.Tell(rally);
    }

    /// <summary>The last one may have been a neighbour.</summary>
    public void OnComplete(Player player, RallyComplete complete)
    {
        var found = Running.FirstOrDefault(rally => rally.Id == complete.Id);
        if (found is not { IsGathering: true } || found.AllArrive > player.NowMilliseconds) return;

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
    /// Each side of a rally may have lost the other, with a character or in a save of earlier versions. Then nobody is reminded of its end,
    /// and its line-ups take no orders.
    /// </summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        const long late = 60_000;
        long now = player.NowMilliseconds;
        foreach (var rally in Running.Where(rally => rally.Due + late < now).ToArray())
            End(rally, RallyDelType.RallyDelTypeTargetDisappear, now);
        foreach (var march in player.Marches.All.Where(march => march.IsInRally && RallyOf(march) == null).ToArray())
            marches.SendHome(player, march, now);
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
        if (err == ErrCodeSuccess)
        {
            // Whose line-up turns back reads why.
            if (members.PlayerIn(member!) is var (friend, _)) friend.Send(new ErrCodeNtf { err = ErrCodeNotJoinRallyTroop });
            SendAway(rally!, member!);
        }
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
    public IEnumerable<Rally> Of(long allianceId) =>
        Running.Where(rally => rally.AllianceId == allianceId).Concat(neighbourRallies.Of(allianceId));

    /// <summary>Those that somebody could still join now.</summary>
    /// <param name="lineup">Null for any.</param>
    public IEnumerable<Rally> OpenFor(Player player, Troop? lineup = null) =>
        Of(book.IdOf(player.Id)).Where(rally => CheckJoin(player, rally, lineup) == ErrCodeSuccess);

    IEnumerable<Rally> Running => world.Alliances.Peek<Rallies>().Running.Values;

    /// <summary>To change. From now on it is kept.</summary>
    Rally Keep(Rally rally)
    {
        var rallies = world.Alliances.Get<Rallies>();
        if (rallies.Running.TryGetValue(rally.Id, out var kept)) return kept;

        // Nobody marches to something that leaves meanwhile.
        const long spare = 600_000;
        targets.Of(rally).Hold(rally.Due + spare);
        return rallies.Running[rally.Id] = rally;
    }

    Rally? Find(long id) => Running.FirstOrDefault(rally => rally.Id == id) ?? neighbourRallies.Find(id);

    Rally? RallyOf(March march) =>
        Running.FirstOrDefault(rally => rally.Members.Exists(member => member.TroopId == march.Id)) is { } found ? Keep(found) : null;

    void AimAtTarget(Player player, Aiming aim)
    {
        long allianceId = book.IdOf(player.Id);
        if (allianceId == 0)
            aim.Refusal = ErrCodePlayerNotInUnion;
        else if (!player.IsOpen("UnlockUnionRally"))
            aim.Refusal = ErrCodeConditionFailed;
        else if (Running.Any(rally => rally.Members[0].PersonId == player.Id))
            aim.Refusal = ErrCodeMoreThanOneRally;
        else if (IsTargeted(allianceId, aim.TargetId))
            aim.Refusal = ErrCodeOtherIsRallyingTarget;
        else if (targets.Find(player, aim.TargetId) is not { } target)
            aim.Refusal = ErrCodeNpcTroopNotExist;
        else if (target.Check(player) is not ErrCodeSuccess and var err)
            aim.Refusal = err;
        else
            aim.Allow(PointOf(player), 0, target.Cost);
    }

    void AimAtRally(Player player, Aiming aim)
    {
        if (Find(aim.TargetId) is not { } rally)
            aim.Refusal = ErrCodeRallyTroopDisappear;
        else if (CheckJoin(player, rally, aim.Lineup, aim.From) is not ErrCodeSuccess and var err)
            aim.Refusal = err;
        else
            aim.Allow(rally.Way.From, 0);
    }

    /// <param name="from">Home, if nothing else is said.</param>
    ErrCode CheckJoin(Player player, Rally rally, Troop? lineup, Coord? from = null)
    {
        long now = player.NowMilliseconds;
        if (player.City.Place is not { } home) return ErrCodeCityNotFound;
        if (rally.AllianceId != book.IdOf(player.Id)) return ErrCodeIsNotSelfUnionRally;
        if (rally.Find(player.Id) != null) return ErrCodeRallyHaveJoined;
        if (rally.State != RallyState.RallyStateReady) return ErrCodeRallyWaitingCanNotJoin;
        if (rally.SetOutBy(now).Count() >= Rally.Places) return ErrCodeRallyJoinNumTooMuch;

        long arrives = now + 1000L * marches.SecondsFor(player, from ?? home, rally.Way.From, lineup);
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
        if (targets.Find(player, march.Order.TargetId) is not { } target) return;

        long now = march.Way.Start;
        var rallies = world.Alliances.Get<Rallies>();
        var waits = tables.Get<CConstConfig>(WaitsRow).Array;
        var rally = new Rally
        {
            Id = MapIds.Rallies + FirstOfPlayers + ++rallies.Count,
            AllianceId = book.IdOf(player.Id),
            Begin = now,
            Due = now + Math.Clamp(march.Order.Wait, waits[0], LongestWait),
            Way = Way.Standing(march.Order.Place, now),
            Members = [new(player.Id, march.Id, march.Way)],
        };
        target.KeepIn(rally);

        long own = lineups.PowerOf(player, player.TroopOf(march), now);

        // Nobody comes with a handful, however weak the target is.
        long missing = Math.Max(own / 2, target.StrengthAt(now) - own / 2);
        rally.Members.AddRange(neighbourRallies.HelpersFor(rally.AllianceId, march.Order.Place, missing, now, rally.Id));
        if (target.IsOfPeople) defence.BreakShield(player);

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
        if (rally.Members.Count >= Rally.Places && rally.Members.FindLastIndex(member => member.Way.Start > now) is >= 0 and var late)
            rally.Members.RemoveAt(late);
        rally.Members.Insert(rally.SetOutBy(now).Count(), new(player.Id, march.Id, march.Way));
        if (targets.Of(rally).IsOfPeople) defence.BreakShield(player);
        Remind(rally);
        views.Tell(rally);
    }

    /// <summary>They go where they came from; if it is the leader, all do.</summary>
    void SendAway(Rally found, RallyMember member)
    {
        var rally = Keep(found);
        long now = world.NowMilliseconds;
        if (member == rally.Members[0])
        {
            End(rally, RallyDelType.RallyDelTypeCancel, now);
            return;
        }

        Remove(rally, member.TroopId);
        if (members.PlayerIn(member) is var (player, march)) marches.SendHome(player, march, now);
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
        foreach (var (player, _) in members.PlayersIn(rally))
        {
            player.Schedule(new RallyDue(rally.Id), rally.Due);
            if (rally is { IsGathering: true, IsFull: true })
                player.Schedule(new RallyComplete(rally.Id), rally.AllArrive);
        }
    }

    /// <summary>A full rally has nobody to wait for.</summary>
    void LeaveWhenFull(Rally rally, long time)
    {
        if (rally.IsFull && rally.AllArrive <= time) Leave(rally, time);
    }

    void Leave(Rally rally, long time)
    {
        var target = targets.Of(rally);
        if (!target.IsThere(rally, time))
        {
            End(rally, RallyDelType.RallyDelTypeTargetDisappear, time);
            return;
        }

        double faster = members.PlayerIn(rally.Members[0]) is var (leader, own) ? marches.SpeedBonusOf(leader, own) : 0;
        var route = tables.Route(rally.Way.From, target.Place);
        rally.Way = Way.Along(cities.Around(route), time, time + 1000L * tables.MarchSeconds(route.Length, faster, isRally: true));
        foreach (var (player, march) in members.PlayersIn(rally))
        {
            march.Way = rally.Way;
            march.Order = march.Order with { Paid = [] };
            marches.StayWith(player, march, MarchStage.Following, player.TroopOf(march).State);
        }
        Enter(rally, RallyState.RallyStateMarching, rally.Way.End);
    }

    void Fight(Rally rally, long time)
    {
        var target = targets.Of(rally);
        if (!target.IsThere(rally, time))
        {
            End(rally, RallyDelType.RallyDelTypeTargetPosUpdated, time);
        }
        else if (target.BusyUntil is var free && free > time)
        {
            Enter(rally, RallyState.RallyStateMarching, free);
        }
        else if (target.TryGoIn(rally, time))
        {
            End(rally, RallyDelType.RallyDelTypeFinish, time);
        }
        else
        {
            fights.Begin(rally, target, time);
            Enter(rally, RallyState.RallyStateBattling, rally.Battle!.End);
        }
    }

    void Finish(Rally rally, long time)
    {
        bool hasWon = fights.Finish(rally, targets.Of(rally), time);
        End(rally, hasWon ? RallyDelType.RallyDelTypeFinish : RallyDelType.RallyDelPVEFailed, time);
    }

    /// <summary>Whatever has happened: everybody goes home, and what was paid for nothing comes back.</summary>
    void End(Rally rally, RallyDelType reason, long time)
    {
        var rallies = world.Alliances.Get<Rallies>();
        rallies.Running.Remove(rally.Id);
        rallies.Close(rally, time);
        targets.Of(rally).Release(time);
        foreach (var (player, march) in members.PlayersIn(rally))
        {
            if (ReasonToTurnBack(player, march, rally, reason) is { } why) player.Send(new ErrCodeNtf { err = why });
            player.Cancel(new RallyDue(rally.Id));
            player.Cancel(new RallyComplete(rally.Id));
            if (rally.IsGathering) GiveBack(player, march);
            if (march.Stage != MarchStage.Garrisoned) marches.SendHome(player, march, time);
        }
        views.TellOfEnd(rally, reason);
        map.Tell();
    }

    /// <summary>Of a fight a letter tells. Null also for the leader who has called the rally off.</summary>
    ErrCode? ReasonToTurnBack(Player player, March march, Rally rally, RallyDelType reason) => reason switch
    {
        RallyDelType.RallyDelTypeCancel when march.Order.Action == MarchAct.MarchActJoinRally => ErrCodeRallyTroopDisappear,
        RallyDelType.RallyDelTypeTargetDisappear or RallyDelType.RallyDelTypeTargetPosUpdated =>
            targets.Find(player, rally.TargetId)?.Check(player) is { } refusal and not ErrCodeSuccess ? refusal : ErrCodeEntityNotFound,
        _ => null,
    };

    void GiveBack(Player player, March march)
    {
        assets.Grant(player, march.Order.Paid);
        march.Order = march.Order with { Paid = [] };
    }
}
