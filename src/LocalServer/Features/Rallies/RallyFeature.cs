namespace LocalServer;

/// <summary>
/// Lets players start, join and leave rallies. What happens to a rally after that is handled by <see cref="RallyCourseFeature"/>.
/// </summary>
sealed class RallyFeature(
    TableSet tables, RallyBookFeature rallies, RallyCourseFeature course, RallyTargetFeature targets,
    NeighbourRallyFeature neighbourRallies, AllianceBookFeature book, MarchFeature marches, LineupStrengthFeature lineups,
    ShieldFeature shields)
{
    /// <summary>Distance of the meeting point from the leader's city, in units.</summary>
    public const int DistanceFromCity = 11;

    const int WaitsRow = 10131061;

    /// <summary>In milliseconds.</summary>
    const long MaxWait = 2 * TimeSpan.MillisecondsPerHour;

    public void OnAiming(Player player, Aiming aim)
    {
        if (aim.Action == MarchActRally) AimAtTarget(player, aim);
        if (aim.Action == MarchActJoinRally) AimAtRally(player, aim);
        if (aim.Action == MarchActAttack && MapIds.IsIn(MapIds.RallyTargets, aim.TargetId))
            aim.Refusal = ErrCodeNpcAttackOnlyRally;
    }

    public void OnMarching(Player player, MarchStarted started)
    {
        var march = started.March;
        if (march.Order.Action == MarchActRally) Start(player, march);
        if (march.Order.Action == MarchActJoinRally) Join(player, march);
    }

    public RallyQuitAck Quit(Player player, RallyQuitReq request) =>
        new() { errCode = TryQuit(player, request.rallyTroopID), rallyTroopID = request.rallyTroopID };

    ErrCode TryQuit(Player player, long id)
    {
        if (CheckGathering(player, id, out var rally).Fails(out var err)) return err;
        if (rally!.Find(player.Id) is not { } own) return ErrCodeNotJoinRallyTroop;

        course.SendHome(rally, own, player.NowMilliseconds);
        return ErrCodeSuccess;
    }

    public RallyKickOutAck KickOut(Player player, RallyKickOutReq request)
    {
        var err = TryKickOut(player, request.rallyTroopID, request.targetTroopID);
        return new() { errCode = err, rallyTroopID = request.rallyTroopID, targetTroopID = request.targetTroopID };
    }

    ErrCode TryKickOut(Player player, long id, long troopId)
    {
        if (CheckGathering(player, id, out var rally).Fails(out var err)) return err;
        if (rally!.Members[0].PersonId != player.Id) return ErrCodeNotRallyTroopLeader;
        if (rally.Members.Find(member => member.TroopId == troopId) is not { } member) return ErrCodeTargetTroopNotInRallyTroop;
        if (member.PersonId == player.Id) return ErrCodeCanNotKickOutLeader;

        course.TurnBack(rally, member, player.NowMilliseconds);
        return ErrCodeSuccess;
    }

    public DisbandRallyAck Disband(Player player, DisbandRallyReq request) =>
        new() { errCode = TryDisband(player, request.rallyTroopID), rallyTroopID = request.rallyTroopID };

    ErrCode TryDisband(Player player, long id)
    {
        if (CheckGathering(player, id, out var rally).Fails(out var err)) return err;

        var leader = rally!.Members[0];
        if (leader.PersonId != player.Id) return ErrCodeNotRallyTroopLeader;

        course.SendHome(rally, leader, player.NowMilliseconds);
        return ErrCodeSuccess;
    }

    /// <summary>Returns the rallies of the player's alliance that a line-up could still join.</summary>
    /// <param name="lineup">Null to ignore the speed bonuses of its heroes.</param>
    public IEnumerable<Rally> OpenFor(Player player, Troop? lineup = null) =>
        rallies.Of(book.AllianceIdOf(player.Id)).Where(rally => CheckJoin(player, rally, lineup) == ErrCodeSuccess);

    void AimAtTarget(Player player, Aiming aim)
    {
        long allianceId = book.AllianceIdOf(player.Id);
        if (allianceId == 0)
            aim.Refusal = ErrCodePlayerNotInUnion;
        else if (!player.IsOpen("UnlockUnionRally"))
            aim.Refusal = ErrCodeConditionFailed;
        else if (rallies.WithPlayers.Any(rally => rally.Members[0].PersonId == player.Id))
            aim.Refusal = ErrCodeMoreThanOneRally;
        else if (rallies.IsTargeted(allianceId, aim.TargetId))
            aim.Refusal = ErrCodeOtherIsRallyingTarget;
        else if (targets.Find(player, aim.TargetId) is not { } target)
            aim.Refusal = ErrCodeNpcTroopNotExist;
        else if (target.Check(player).Fails(out var err))
            aim.Refusal = err;
        else
            aim.Allow(GatheringPointOf(player), 0, target.Cost);
    }

    void AimAtRally(Player player, Aiming aim)
    {
        if (rallies.Find(aim.TargetId) is not { } rally)
            aim.Refusal = ErrCodeRallyTroopDisappear;
        else if (CheckJoin(player, rally, aim.Lineup, aim.From).Fails(out var err))
            aim.Refusal = err;
        else
            aim.Allow(rally.Way.From, 0);
    }

    /// <param name="from">Where the line-up is; at home by default.</param>
    ErrCode CheckJoin(Player player, Rally rally, Troop? lineup, Coord? from = null)
    {
        long now = player.NowMilliseconds;
        if (player.City.Place is not { } home) return ErrCodeCityNotFound;
        if (rally.AllianceId != book.AllianceIdOf(player.Id)) return ErrCodeIsNotSelfUnionRally;
        if (rally.Find(player.Id) != null) return ErrCodeRallyHaveJoined;
        if (rally.State != RallyStateReady) return ErrCodeRallyWaitingCanNotJoin;
        if (rally.DepartedBy(now).Count() >= TableSet.MaxRallyLineups) return ErrCodeRallyJoinNumTooMuch;

        long arrives = now + 1000L * marches.SecondsFor(player, from ?? home, rally.Way.From, lineup);
        if (arrives > rally.Due + TableSet.RallyGracePeriod) return ErrCodeRallyWaitingCanNotJoin;
        return ErrCodeSuccess;
    }

    ErrCode CheckGathering(Player player, long id, out Rally? rally)
    {
        rally = rallies.Find(id);
        if (rally == null) return ErrCodeRallyTroopDisappear;
        if (rally.AllianceId != book.AllianceIdOf(player.Id)) return ErrCodeIsNotSelfUnionRally;
        if (!rally.IsGathering) return ErrCodeCanNotRecallInRallyMarching;
        return ErrCodeSuccess;
    }

    static Coord GatheringPointOf(Player player) => player.City.Place!.Moved(0, -DistanceFromCity);

    void Start(Player player, March march)
    {
        if (targets.Find(player, march.Order.TargetId) is not { } target) return;

        long now = march.Way.Start;
        var waits = tables.Get<CConstConfig>(WaitsRow).Array;
        var rally = new Rally
        {
            Id = rallies.NextId(),
            AllianceId = book.AllianceIdOf(player.Id),
            Begin = now,
            Due = now + Math.Clamp(march.Order.Wait, waits[0], MaxWait),
            Way = Way.Standing(march.Order.Place, now),
            Members = [new(player.Id, march.Id, march.Way)],
        };
        target.SaveTo(rally);

        long own = lineups.PowerOf(player, player.TroopOf(march), now);

        // Together, the neighbours are at least half as strong as the leader, however weak the target is.
        long missing = Math.Max(own / 2, target.StrengthAt(now) - own / 2);
        rally.Members.AddRange(neighbourRallies.HelpersFor(rally.AllianceId, march.Order.Place, missing, now, rally.Id));
        if (target.EndsShield) shields.Break(player);
        course.Update(rallies.Keep(rally));
    }

    void Join(Player player, March march)
    {
        if (rallies.Find(march.Order.TargetId) is not { } found) return;

        var rally = rallies.Keep(found);
        long now = march.Way.Start;

        // A neighbour who hasn't set out yet gives up their place for the player.
        int late = rally.Members.FindLastIndex(member => member.Way.Start > now);
        if (rally.Members.Count >= TableSet.MaxRallyLineups && late >= 0) rally.Members.RemoveAt(late);
        rally.Members.Insert(rally.DepartedBy(now).Count(), new(player.Id, march.Id, march.Way));
        if (targets.Of(rally).EndsShield) shields.Break(player);
        course.Update(rally);
    }
}
