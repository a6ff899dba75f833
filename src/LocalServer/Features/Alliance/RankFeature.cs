using Game.Config;

namespace LocalServer;

/// <summary>The ranks of members, and who leads.</summary>
sealed class RankFeature(
    World world, TableSet tables, NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances,
    PresenceFeature presence, MembershipFeature members, OfficeFeature offices, MailFeature mail)
{
    /// <summary>In milliseconds, between two neighbours who ask for a higher rank.</summary>
    const long AsksApart = 6 * TimeSpan.MillisecondsPerHour;

    /// <summary>How many wait for an answer at the same time.</summary>
    const int MostAsking = 3;

    /// <summary>Gives a member a rank, perhaps one he has asked for. To turn him down, the client sets the rank that he has.</summary>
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
            alliances.Tell(alliance);
            return;
        }

        member.IsHeldBack = rank < member.Rank;
        GiveRank(member, rank);
        if (rank != Member.OfficialRank) offices.End(alliance, member.Id);

        alliances.Tell(alliance);
        player.Raise(new MemberRanked(alliance.Id, member.Id, rank));
    }

    /// <summary>Who has asked for a rank that the player can give, one record for each rank.</summary>
    public UnionAllOfficerApplyAck ListWishes(Player player, UnionAllOfficerApplyReq request)
    {
        if (book.FindOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (!alliances.Can(alliance, player.Id, AlliancePermissionEnum.SetClass)) return ErrCodeUnionAuthorityDenied;

        int own = alliance.Find(player.Id)!.Rank;
        for (int rank = 2; rank <= Member.OfficialRank; rank++)
        {
            var asking = alliance.Members.Where(member => member.IsAsking && member.WantedRank == rank && rank < own);
            player.Send(new ClassApplyRecord { cfgID = CUnionClass.IdOf(rank), applicants = [.. asking.Select(member => member.Id)] });
        }

        return new();
    }

    /// <summary>Neighbours ask for the next rank where a player leads. In their own alliances all have theirs.</summary>
    public void OnLives(Player player, AllianceLives life)
    {
        var alliance = life.Alliance;
        if (neighbours.Has(alliance.Leader.Id)) return;

        bool hasNew = false;
        foreach (var (time, dice) in life.Moments("rank", AsksApart))
        {
            Member[] willing = [.. alliance.Members.Where(member => CanAsk(alliance, member, time))];
            if (willing is [] || alliance.Members.Count(member => member.IsAsking) >= MostAsking) continue;

            var next = willing[(int)(dice * willing.Length)];
            next.WantedRank = next.Rank + 1;
            hasNew = true;
        }

        if (hasNew) alliances.Tell(alliance);
    }

    /// <summary>Whether a member is a neighbour for whom there is a higher rank.</summary>
    bool CanAsk(Alliance alliance, Member member, long time)
    {
        if (!neighbours.Has(member.Id) || member.Since >= time) return false;
        if (member.IsAsking || member.Rank >= Member.OfficialRank) return false;

        // Nobody asks for a place for which others do already.
        int next = member.Rank + 1;
        return FreePlaces(alliance, next) > alliance.Members.Count(other => other.IsAsking && other.WantedRank == next);
    }

    public RemoveUnionMemberAck Remove(Player player, RemoveUnionMemberReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.Kick, out var err);
        if (alliance != null) err = CheckBelow(alliance, player.Id, request.targetPlayerID);
        if (err == ErrCodeSuccess) members.PutOut(alliance!, request.targetPlayerID, wasRemoved: true);
        return new() { errCode = err, targetPlayerID = request.targetPlayerID };
    }

    public UnionLeaderTransferAck HandOver(Player player, UnionLeaderTransferReq request)
    {
        if (alliances.OpenFor(player, AlliancePermissionEnum.LeaderTrans, out var err) is not { } alliance) return err;
        if (CheckBelow(alliance, player.Id, request.targetPlayerID).Fails(out err)) return err;

        LeadAndTell(alliance, request.targetPlayerID, ReportTemplate.NewLeader);
        return new();
    }

    /// <summary>Whoever asks leads in place of a leader who has been away for too long.</summary>
    public UnionLeaderDismissAck ReplaceLeader(Player player, UnionLeaderDismissReq request)
    {
        if (book.OpenOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (CheckAbsence(alliance, player).Fails(out var err)) return err;

        LeadAndTell(alliance, player.Id, ReportTemplate.LeaderReplaced);
        return new();
    }

    /// <summary>The next in rank leads, among equals who has been there longest. False when nobody else is left.</summary>
    public bool TryReplaceLeader(Alliance alliance)
    {
        var others = alliance.Members.Where(member => member != alliance.Leader);
        if (others.OrderByDescending(member => member.Rank).ThenBy(member => member.Since).FirstOrDefault() is not { } next)
            return false;

        Lead(alliance, next.Id);
        return true;
    }

    /// <summary>Tells the alliance's players by letter who leads now, since some may be away.</summary>
    void LeadAndTell(Alliance alliance, long personId, int letter)
    {
        LetterArg[] names = [people.FindPerson(personId)?.Name ?? "", people.FindPerson(alliance.Leader.Id)?.Name ?? ""];
        Lead(alliance, personId);
        alliances.Tell(alliance);
        foreach (var player in book.PlayersIn(alliance)) mail.Send(player, letter, names);
    }

    /// <summary>
    /// Makes a member the leader. The former one gets the highest rank below, even if others have all its places. If he wanted to close
    /// the alliance, it goes on.
    /// </summary>
    void Lead(Alliance alliance, long personId)
    {
        alliance.ClosesAt = 0;

        var former = alliance.Leader;
        GiveRank(alliance.Find(personId)!, Member.LeaderRank);
        GiveRank(former, Member.OfficialRank);
        offices.End(alliance, personId);
    }

    public void GiveRank(Member member, int rank)
    {
        member.Rank = rank;
        world.TryFindPlayer(member.Id)?.Raise(new RankChanged());
    }

    ErrCode CheckRank(Alliance alliance, long actorId, long targetId, int rank)
    {
        if (rank is < 1 or > Member.OfficialRank) return ErrCodeUnionClassIDError;
        if (CheckBelow(alliance, actorId, targetId).Fails(out var err)) return err;
        if (rank >= alliance.Find(actorId)!.Rank) return ErrCodeUnionAuthorityDenied;

        var target = alliance.Find(targetId)!;
        if (target.Rank == rank) return target.IsAsking ? ErrCodeSuccess : ErrCodeUnionClassNotChange;

        // Places limit only those who rise, or nobody could be demoted once all ranks are full.
        bool isRising = rank > target.Rank;
        if (isRising && !HasPlace(alliance, rank)) return ErrCodeOverUnionClassMaxNum;
        return ErrCodeSuccess;
    }

    static ErrCode CheckBelow(Alliance alliance, long actorId, long targetId)
    {
        if (alliance.Find(targetId) is not { } target) return ErrCodeTargetNotInUnion;
        if (target.Rank >= alliance.Find(actorId)!.Rank) return ErrCodeUnionAuthorityDenied;
        return ErrCodeSuccess;
    }

    /// <summary>A leader who is there isn't away, however long ago he last left.</summary>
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

    /// <summary>Whether another member can rise to that rank.</summary>
    public bool HasPlace(Alliance alliance, int rank) => FreePlaces(alliance, rank) > 0;

    int FreePlaces(Alliance alliance, int rank)
    {
        int places = tables.Find<CUnionClass>(CUnionClass.IdOf(rank))?.Num ?? 0;
        return places - alliance.Members.Count(member => member.Rank == rank);
    }
}

/// <summary>The player has another rank in his alliance.</summary>
sealed record RankChanged : PlayerEvent;

/// <summary>The player has given somebody in his alliance another rank.</summary>
sealed record MemberRanked(long AllianceId, long PersonId, int Rank) : PlayerEvent;
