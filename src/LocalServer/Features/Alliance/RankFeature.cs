using Game.Config;

namespace LocalServer;

/// <summary>The ranks of members, including that of leader, and the removal of members by others.</summary>
sealed class RankFeature(
    World world, TableSet tables, NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances,
    PresenceFeature presence, MembershipFeature members, OfficeFeature offices, MailFeature mail)
{
    /// <summary>In milliseconds: how often a neighbour asks for a higher rank.</summary>
    const long RequestInterval = 6 * TimeSpan.MillisecondsPerHour;

    /// <summary>How many members can be waiting for an answer at the same time.</summary>
    const int MaxPendingRequests = 3;

    /// <summary>
    /// Changes a member's rank, possibly to one they have asked for. To refuse such a request, the client sets the member's current rank.
    /// </summary>
    public UnionMemberClassAdjustAck SetRank(Player player, UnionMemberClassAdjustReq request)
    {
        int rank = CUnionClass.RankOf(request.targetClassID);
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.SetClass, out var err);
        if (alliance != null) err = CheckRank(alliance, player.Id, request.targetPlayerID, rank);
        if (err == ErrCodeSuccess) SetRank(player, alliance!, alliance!.Find(request.targetPlayerID)!, rank);
        return new() { errCode = err, targetPlayerID = request.targetPlayerID, targetClassID = request.targetClassID };
    }

    void SetRank(Player player, Alliance alliance, Member member, int rank)
    {
        member.WantedRank = 0;
        if (member.Rank == rank)
        {
            alliances.Notify(alliance);
            return;
        }

        member.IsHeldBack = rank < member.Rank;
        AssignRank(member, rank);
        if (rank != Member.OfficialRank) offices.End(alliance, member.Id);

        alliances.Notify(alliance);
        player.Raise(new MemberRanked(alliance.Id, member.Id, rank));
    }

    /// <summary>Sends the members who have asked for a rank that the player can give, in one record per rank.</summary>
    public UnionAllOfficerApplyAck ListRankRequests(Player player, UnionAllOfficerApplyReq request)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (!alliances.HasPermission(alliance, player.Id, AlliancePermissionEnum.SetClass)) return ErrCodeUnionAuthorityDenied;

        int own = alliance.Find(player.Id)!.Rank;
        for (int rank = 2; rank <= Member.OfficialRank; rank++)
        {
            var asking = alliance.Members.Where(member => member.HasRankRequest && member.WantedRank == rank && rank < own);
            player.Send(new ClassApplyRecord { cfgID = CUnionClass.IdOf(rank), applicants = [.. asking.Select(member => member.Id)] });
        }

        return new();
    }

    /// <summary>Lets neighbours ask for promotion in alliances led by a player.</summary>
    public void OnTimePassed(Player player, AllianceLives life)
    {
        var alliance = life.Alliance;
        if (neighbours.Has(alliance.Leader.Id)) return;

        bool hasNew = false;
        foreach (var (time, roll) in life.Occurrences("rank", RequestInterval))
        {
            Member[] willing = [.. alliance.Members.Where(member => CanRequestRank(alliance, member, time))];
            if (willing is [] || alliance.Members.Count(member => member.HasRankRequest) >= MaxPendingRequests) continue;

            var next = willing[(int)(roll * willing.Length)];
            next.WantedRank = next.Rank + 1;
            hasNew = true;
        }

        if (hasNew) alliances.Notify(alliance);
    }

    /// <summary>Whether the member is a neighbour who can ask for a higher rank.</summary>
    bool CanRequestRank(Alliance alliance, Member member, long time)
    {
        if (!neighbours.Has(member.Id) || member.Since >= time) return false;
        if (member.HasRankRequest || member.Rank >= Member.OfficialRank) return false;

        // Don't ask for a free place if others are already asking for it.
        int next = member.Rank + 1;
        return FreeSlots(alliance, next) > alliance.Members.Count(other => other.HasRankRequest && other.WantedRank == next);
    }

    public RemoveUnionMemberAck Remove(Player player, RemoveUnionMemberReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.Kick, out var err);
        if (alliance != null) err = CheckOutranks(alliance, player.Id, request.targetPlayerID);
        if (err == ErrCodeSuccess) members.RemoveMember(alliance!, request.targetPlayerID, wasRemoved: true);
        return new() { errCode = err, targetPlayerID = request.targetPlayerID };
    }

    public UnionLeaderTransferAck TransferLeadership(Player player, UnionLeaderTransferReq request)
    {
        if (alliances.OpenFor(player, AlliancePermissionEnum.LeaderTrans, out var err) is not { } alliance) return err;
        if (CheckOutranks(alliance, player.Id, request.targetPlayerID).Fails(out err)) return err;

        ReplaceLeaderAndNotify(alliance, request.targetPlayerID, ReportTemplate.NewLeader);
        return new();
    }

    /// <summary>Makes the player the leader if the current one has been absent too long.</summary>
    public UnionLeaderDismissAck ReplaceLeader(Player player, UnionLeaderDismissReq request)
    {
        if (book.OpenAllianceOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (CheckAbsence(alliance, player).Fails(out var err)) return err;

        ReplaceLeaderAndNotify(alliance, player.Id, ReportTemplate.LeaderReplaced);
        return new();
    }

    /// <summary>
    /// Makes the highest-ranking other member the leader; among equals, the one who joined first. Returns false if there is no other
    /// member.
    /// </summary>
    public bool TryReplaceLeader(Alliance alliance)
    {
        var others = alliance.Members.Where(member => member != alliance.Leader);
        if (others.OrderByDescending(member => member.Rank).ThenBy(member => member.Since).FirstOrDefault() is not { } next)
            return false;

        MakeLeader(alliance, next.Id);
        return true;
    }

    /// <summary>Changes the leader, and notifies the alliance's players by mail, since some may be offline.</summary>
    void ReplaceLeaderAndNotify(Alliance alliance, long personId, int letter)
    {
        LetterArg[] names = [people.FindPerson(personId)?.Name ?? "", people.FindPerson(alliance.Leader.Id)?.Name ?? ""];
        MakeLeader(alliance, personId);
        alliances.Notify(alliance);
        foreach (var player in book.PlayersIn(alliance)) mail.Send(player, letter, names);
    }

    /// <summary>
    /// Makes a member the leader. The former leader gets the rank below, even if that has no free places. If the alliance was going to be
    /// closed, that is cancelled.
    /// </summary>
    void MakeLeader(Alliance alliance, long personId)
    {
        alliance.ClosesAt = 0;

        var former = alliance.Leader;
        AssignRank(alliance.Find(personId)!, Member.LeaderRank);
        AssignRank(former, Member.OfficialRank);
        offices.End(alliance, personId);
    }

    public void AssignRank(Member member, int rank)
    {
        member.Rank = rank;
        world.TryFindPlayer(member.Id)?.Raise(new RankChanged());
    }

    ErrCode CheckRank(Alliance alliance, long actorId, long targetId, int rank)
    {
        if (rank is < 1 or > Member.OfficialRank) return ErrCodeUnionClassIDError;
        if (CheckOutranks(alliance, actorId, targetId).Fails(out var err)) return err;
        if (rank >= alliance.Find(actorId)!.Rank) return ErrCodeUnionAuthorityDenied;

        var target = alliance.Find(targetId)!;
        if (target.Rank == rank) return target.HasRankRequest ? ErrCodeSuccess : ErrCodeUnionClassNotChange;

        // The limit applies only to promotions; otherwise nobody could be demoted once all ranks are full.
        bool isRising = rank > target.Rank;
        if (isRising && !HasFreeSlot(alliance, rank)) return ErrCodeOverUnionClassMaxNum;
        return ErrCodeSuccess;
    }

    static ErrCode CheckOutranks(Alliance alliance, long actorId, long targetId)
    {
        if (alliance.Find(targetId) is not { } target) return ErrCodeTargetNotInUnion;
        if (target.Rank >= alliance.Find(actorId)!.Rank) return ErrCodeUnionAuthorityDenied;
        return ErrCodeSuccess;
    }

    /// <summary>Checks whether the leader has been absent long enough for the player to replace them.</summary>
    ErrCode CheckAbsence(Alliance alliance, Player player)
    {
        if (alliance.Leader.Id == player.Id) return ErrCodeUnionAuthorityDenied;

        var rank = tables.Find<CUnionClass>(alliance.Find(player.Id)!.RankRow);
        long needed = tables.SecondsToReplaceLeader(CastleOf(alliance.Leader.Id), rank?.ImpeachTimes ?? 0);

        var (isOnline, lastSeen) = presence.Of(alliance.Leader);
        bool isAwayLongEnough = !isOnline && player.NowMilliseconds - lastSeen >= needed * 1000;
        return isAwayLongEnough ? ErrCodeSuccess : ErrCodeUnionImpeachmentTimeLimit;
    }

    int CastleOf(long personId) =>
        neighbours.Find(personId)?.CastleAt(world.Now) ?? world.TryFindPlayer(personId)?.Techs.CastleLevel ?? 1;

    /// <summary>Whether the rank has room for another member.</summary>
    public bool HasFreeSlot(Alliance alliance, int rank) => FreeSlots(alliance, rank) > 0;

    int FreeSlots(Alliance alliance, int rank)
    {
        int places = tables.Find<CUnionClass>(CUnionClass.IdOf(rank))?.Num ?? 0;
        return places - alliance.Members.Count(member => member.Rank == rank);
    }
}

/// <summary>The player's rank in their alliance has changed.</summary>
sealed record RankChanged : PlayerEvent;

/// <summary>The player has changed another member's rank in their alliance.</summary>
sealed record MemberRanked(long AllianceId, long PersonId, int Rank) : PlayerEvent;
