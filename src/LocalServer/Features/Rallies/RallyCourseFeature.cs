namespace LocalServer;

/// <summary>
/// The course of a rally: it gathers, marches and fights, and then everyone goes home or stays in the building that they have taken. Each
/// step is scheduled for all players in the rally, so it doesn't matter who is online.
/// </summary>
sealed class RallyCourseFeature(
    TableSet tables, RallyBookFeature rallies, RallyTargetFeature targets, RallyMemberFeature members, RallyFightFeature fights,
    RallyViewFeature views, CityFeature cities, MarchFeature marches, MapViewFeature map)
{
    public void OnArrived(Player player, MarchArrived arrived)
    {
        var march = arrived.March;
        if (march.Order.Action is not (MarchActRally or MarchActJoinRally)) return;
        if (rallies.OpenRallyOf(march) is not { IsGathering: true } rally) return;

        bool leads = rally.Members[0].TroopId == march.Id;
        marches.StayWith(player, march, MarchStage.Rallying, leads ? LineupStateRally : LineupStateJoinRally);

        DepartIfFull(rally, arrived.Time);
        views.NotifyChange(rally);
    }

    /// <summary>
    /// Lets a full rally set out when its last member has arrived. If that is a neighbour, no march raises an event for it.
    /// </summary>
    public void OnComplete(Player player, RallyComplete complete)
    {
        var found = rallies.FindWithPlayers(complete.Id);
        if (found is not { IsGathering: true } || found.LastArrival > player.NowMilliseconds) return;

        var rally = rallies.Keep(found);
        DepartIfFull(rally, rally.LastArrival);
        map.SendUpdates();
    }

    public void OnDue(Player player, RallyDue due)
    {
        if (rallies.FindWithPlayers(due.Id) is not { } found || found.Due > player.NowMilliseconds) return;

        var rally = rallies.Keep(found);
        long time = rally.Due;
        switch (rally.State)
        {
            case RallyStateReady:
                rally.Members = [.. rally.DepartedBy(time)];
                if (rally.LastArrival > time)
                    Enter(rally, RallyStateWaiting, rally.LastArrival);
                else
                    Depart(rally, time);
                break;

            case RallyStateWaiting:
                Depart(rally, time);
                break;

            case RallyStateMarching:
                Fight(rally, time);
                break;

            default:
                Finish(rally, time);
                break;
        }

        map.SendUpdates();
    }

    /// <summary>Handles a line-up that leaves its rally for another order. Without its leader, a rally is over.</summary>
    public void OnCalledOff(Player player, MarchCalledOff off)
    {
        if (rallies.OpenRallyOf(off.March) is not { IsGathering: true } rally) return;

        if (rally.Members[0].TroopId == off.March.Id)
        {
            rally.Members.RemoveAt(0);
            marches.RefundOrder(player, off.March);
            End(rally, RallyDelType.RallyDelTypeCancel, off.Time);
        }
        else
        {
            Remove(rally, off.March.Id);
        }
    }

    /// <summary>
    /// Until a rally sets out, it ends if the owner of its target joins the alliance, and members who leave the alliance are removed.
    /// </summary>
    public void OnMoved(Player witness, MemberMoved moved)
    {
        if (!moved.HasJoined)
        {
            SendHome(moved.AllianceId, moved.PersonId, witness.NowMilliseconds);
            return;
        }

        foreach (var rally in GatheringIn(moved.AllianceId))
        {
            if (targets.Of(rally).OwnerId == moved.PersonId)
                End(rally, RallyDelType.RallyDelTypeTargetDisappear, witness.NowMilliseconds);
        }
    }

    /// <summary><see cref="MemberMoved"/> is raised for one of the remaining players, so it doesn't cover the last one to leave.</summary>
    public void OnLeftAlliance(Player player, LeftAlliance left) => SendHome(left.AllianceId, player.Id, player.World.Moment);

    /// <summary>
    /// Ends rallies whose next state is more than a minute overdue, and sends home line-ups whose rally no longer exists. Either can happen
    /// if a file was lost.
    /// </summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        const long late = 60_000;
        long now = player.NowMilliseconds;
        foreach (var rally in rallies.WithPlayers.Where(rally => rally.Due + late < now).ToArray())
            End(rally, RallyDelType.RallyDelTypeTargetDisappear, now);
        foreach (var march in player.Marches.All.Where(march => march.IsInRally && rallies.OpenRallyOf(march) == null).ToArray())
            marches.SendHome(player, march, now);
    }

    /// <summary>
    /// Must be called when a member has joined, or when a new state begins. Schedules what comes next for the players in the rally, and
    /// notifies their alliance.
    /// </summary>
    public void Update(Rally rally)
    {
        foreach (var (player, _) in members.PlayersIn(rally))
        {
            player.Schedule(new RallyDue(rally.Id), rally.Due);
            if (rally is { IsGathering: true, IsFull: true })
                player.Schedule(new RallyComplete(rally.Id), rally.LastArrival);
        }

        views.NotifyChange(rally);
    }

    /// <summary>Sends a line-up home for the leader, and tells its owner why it is turning back.</summary>
    public void TurnBack(Rally rally, RallyMember member, long time)
    {
        if (members.PlayerIn(member) is var (friend, _))
            friend.Send(new ErrCodeNtf { err = ErrCodeNotJoinRallyTroop });
        SendHome(rally, member, time);
    }

    /// <summary>Sends a member home. If it is the leader, everyone goes home.</summary>
    /// <param name="time">In milliseconds.</param>
    public void SendHome(Rally found, RallyMember member, long time)
    {
        var rally = rallies.Keep(found);
        if (member == rally.Members[0])
        {
            End(rally, RallyDelType.RallyDelTypeCancel, time);
            return;
        }

        Remove(rally, member.TroopId);
        if (members.PlayerIn(member) is var (player, march)) marches.SendHome(player, march, time);
        map.SendUpdates();
    }

    void SendHome(long allianceId, long personId, long time)
    {
        foreach (var rally in GatheringIn(allianceId))
        {
            if (rally.Find(personId) is { } member) SendHome(rally, member, time);
        }
    }

    Rally[] GatheringIn(long allianceId) =>
        [.. rallies.WithPlayers.Where(rally => rally.AllianceId == allianceId && rally.IsGathering)];

    /// <summary>Removes a line-up from a rally. If no player is left in it, the rally is derived from the time again.</summary>
    void Remove(Rally rally, long troopId)
    {
        rally.Members.RemoveAll(member => member.TroopId == troopId);
        if (!rally.Members.Exists(member => member.Strength == 0)) rallies.Release(rally);
        if (rallies.Find(rally.Id) is { } left) views.NotifyChange(left);
    }

    void Enter(Rally rally, RallyState state, long until)
    {
        rally.State = state;
        rally.Due = until;
        Update(rally);
    }

    /// <summary>Lets a rally set out early if it is full and everyone has arrived.</summary>
    void DepartIfFull(Rally rally, long time)
    {
        if (rally.IsFull && rally.LastArrival <= time) Depart(rally, time);
    }

    void Depart(Rally rally, long time)
    {
        var target = targets.Of(rally);
        if (!target.IsPresent(rally, time))
        {
            End(rally, RallyDelType.RallyDelTypeTargetDisappear, time);
            return;
        }

        double faster = members.PlayerIn(rally.Members[0]) is var (leader, own) ? marches.SpeedBonusOf(leader, own) : 0;
        var route = tables.Route(rally.Way.From, target.Place);
        long walk = 1000L * tables.MarchSeconds(route.Length, faster, isRally: true);
        rally.Way = Way.Along(cities.DetourAroundCities(route), time, time + walk);
        foreach (var (player, march) in members.PlayersIn(rally))
        {
            march.Way = rally.Way;
            marches.StayWith(player, march, MarchStage.Following, player.TroopOf(march).State);
        }

        Enter(rally, RallyStateMarching, rally.Way.End);
        target.Warn(views.HeadOf(rally.Members[0].PersonId).name);
    }

    void Fight(Rally rally, long time)
    {
        var target = targets.Of(rally);
        if (!target.IsPresent(rally, time))
        {
            End(rally, RallyDelType.RallyDelTypeTargetPosUpdated, time);
            return;
        }

        long free = target.BusyUntil;
        if (free > time)
        {
            Enter(rally, RallyStateMarching, free);
        }
        else if (target.TryEnter(rally, time))
        {
            ClearRefunds(rally);
            foreach (var (player, _) in members.PlayersIn(rally)) player.Raise(new RallyFought());
            End(rally, RallyDelType.RallyDelTypeFinish, time);
        }
        else
        {
            ClearRefunds(rally);
            fights.Begin(rally, target, time);
            Enter(rally, RallyStateBattling, rally.Battle!.End);
        }
    }

    /// <summary>From now on, the cost of the rally is no longer refunded.</summary>
    void ClearRefunds(Rally rally)
    {
        foreach (var (_, march) in members.PlayersIn(rally)) march.Order = march.Order with { Paid = [] };
    }

    void Finish(Rally rally, long time)
    {
        bool hasWon = fights.Finish(rally, targets.Of(rally), time);
        End(rally, hasWon ? RallyDelType.RallyDelTypeFinish : RallyDelType.RallyDelPVEFailed, time);
    }

    /// <summary>
    /// Ends a rally for any reason. Everyone goes home, except those who stay in a building, and anything that was paid in vain is
    /// refunded.
    /// </summary>
    void End(Rally rally, RallyDelType reason, long time)
    {
        rallies.Close(rally, time);
        targets.Of(rally).Release(rally, time);
        foreach (var (player, march) in members.PlayersIn(rally))
        {
            if (ReasonToTurnBack(player, march, rally, reason) is { } why)
                player.Send(new ErrCodeNtf { err = why });
            player.Cancel(new RallyDue(rally.Id));
            player.Cancel(new RallyComplete(rally.Id));
            marches.RefundOrder(player, march);
            if (march.Stage != MarchStage.Garrisoned) marches.SendHome(player, march, time);
        }

        views.SendEnd(rally, reason);
        map.SendUpdates();
    }

    /// <summary>
    /// Returns the reason to show the player; null after a fight, in a building that the rally has entered, and for the leader of a
    /// cancelled rally.
    /// </summary>
    ErrCode? ReasonToTurnBack(Player player, March march, Rally rally, RallyDelType reason) => reason switch
    {
        RallyDelType.RallyDelTypeCancel when march.Order.Action == MarchActJoinRally => ErrCodeRallyTroopDisappear,
        RallyDelType.RallyDelTypeTargetDisappear or RallyDelType.RallyDelTypeTargetPosUpdated => CheckTarget(player, rally),
        _ => null,
    };

    ErrCode CheckTarget(Player player, Rally rally)
    {
        if (targets.Find(player, rally.TargetId) is not { } target) return ErrCodeEntityNotFound;
        if (target.Check(player).Fails(out var refusal)) return refusal;

        bool hasMoved = !rally.IsGathering && target.Place.DistanceTo(rally.Way.To) > 0;
        return hasMoved ? ErrCodeTargetCoordChange : ErrCodeEntityNotFound;
    }
}
