using Game.Config;

namespace LocalServer;

/// <summary>Lets members invite players and neighbours without an alliance, who can accept or decline.</summary>
sealed class InvitationFeature(
    World world, NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances,
    MembershipFeature members, AllianceLifeFeature life, AssetFeature assets)
{
    /// <summary>Maximum number of open invitations per alliance.</summary>
    const int MaxInvitations = 20;

    /// <summary>Maximum length of the list of people without an alliance.</summary>
    const int MaxShown = 30;

    /// <summary>In seconds: how long it takes an invited neighbour to decide.</summary>
    const int MinDelay = 15, MaxDelay = 55;

    /// <summary>Share of neighbours who accept. Those who have asked to join always do.</summary>
    const double AcceptChance = 2 / 3.0;

    /// <summary>In minutes: minimum time between two calls for members.</summary>
    const int CallDuration = 5;

    /// <summary>In seconds after a call: the arrivals of neighbours are scheduled between these times.</summary>
    const int MinArrivalDelay = 20, MaxArrivalDelay = CallDuration * 60 - 10;

    /// <summary>Lists people without an alliance, starting with those closest to the player's stage.</summary>
    public UnionInviteRecommendPlayerAck Recommend(Player player, UnionInviteRecommendPlayerReq request)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;

        int stage = player.Progress.Stage;
        var shown = people.AllStandings
            .Where(one => one.AllianceId == 0 && one.Id != player.Id && !alliance.Invited.ContainsKey(one.Id))
            .OrderBy(one => Math.Abs(one.Stage - stage))
            .Take(MaxShown)
            .Select(one => people.FindPerson(one.Id))
            .OfType<Person>();
        return new()
        {
            result = [.. shown.Select(person => new PlayerInfo { unifyInfo = person.Info })],
            invitedPlayerID = [.. alliance.Invited.Keys],
        };
    }

    public QueryPlayerInviteJoinUnionAck Search(Player player, QueryPlayerInviteJoinUnionReq request)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;

        var found = people.Search(player, new QueryPlayerByNameReq { name = request.name }).result;
        var free = found.Where(info => info.unionID == 0 && info.ID != player.Id);
        return new() { result = [.. free], invitedPlayerID = [.. alliance.Invited.Keys] };
    }

    public UnionInviteAck Invite(Player player, UnionInviteReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.Invite, out var err);
        if (alliance != null) err = CheckInvitation(player, alliance, request.targetPlayerID);

        if (err == ErrCodeSuccess) SendInvitation(player, alliance!, request.targetPlayerID);
        return new() { errCode = err, targetPlayerID = request.targetPlayerID, batch = request.batch };
    }

    public UnionCancelInviteAck Cancel(Player player, UnionCancelInviteReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.Invite, out var err);
        if (alliance != null && !alliance.Invited.Remove(request.targetPlayerID))
            err = ErrCodePlayerNotBeUnionInvited;
        return new() { errCode = err, targetPlayerID = request.targetPlayerID };
    }

    public void OnLordDecides(Player player, LordDecides decision)
    {
        if (book.Find(decision.AllianceId)?.Invited.ContainsKey(decision.LordId) != true) return;

        var alliance = book.Open(decision.AllianceId)!;
        alliance.Invited.Remove(decision.LordId);
        bool isWilling = alliance.Requests.ContainsKey(decision.LordId) || player.Random.NextDouble() < AcceptChance;
        if (isWilling && !alliance.IsFull && book.AllianceIdOf(decision.LordId) == 0)
            members.Enter(alliance, decision.LordId);
    }

    public PlayerBeUnionInvitedRecordAck ListInvitations(Player player, PlayerBeUnionInvitedRecordReq request)
    {
        var inviting = book.All.Where(alliance => alliance.Invited.ContainsKey(player.Id));
        return new() { result = [.. inviting.Select(alliance => alliances.Summarize(alliance, alliance.Invited[player.Id]))] };
    }

    public PlayerHandleUnionInviteAck Answer(Player player, PlayerHandleUnionInviteReq request)
    {
        var err = CheckAnswer(player, request);
        if (err == ErrCodeSuccess)
        {
            var alliance = book.Open(request.unionID)!;
            alliance.Invited.Remove(player.Id);
            if (request.isAgree) members.Enter(alliance, player);
        }

        return new() { errCode = err, unionID = request.unionID, isAgree = request.isAgree };
    }

    ErrCode CheckAnswer(Player player, PlayerHandleUnionInviteReq request)
    {
        var alliance = book.Find(request.unionID);
        if (alliance?.Invited.ContainsKey(player.Id) != true) return ErrCodePlayerNotBeUnionInvited;
        if (!request.isAgree) return ErrCodeSuccess;
        if (book.AllianceIdOf(player.Id) != 0) return ErrCodePlayerHasJoinedUnion;
        if (!player.HasUnlockedAlliances) return ErrCodeConditionFailed;
        if (alliance.IsFull) return ErrCodeUnionMemberReachedMaxNum;
        return ErrCodeSuccess;
    }

    /// <summary>Calls for new members, for diamonds. Up to five neighbours respond.</summary>
    public UnionRecruitAck Call(Player player, UnionRecruitReq request)
    {
        if (alliances.OpenFor(player, AlliancePermissionEnum.Recruit, out var err) is not { } alliance) return err;
        if (CheckCall(player, alliance).Fails(out err)) return err;
        if (assets.TryPay(player, Amount.Diamonds(MetaConfig.UnionOpenRecruitGems)).Fails(out err)) return err;

        alliance.LastCall = player.NowMilliseconds;
        int count = player.Random.Next(3, 6);
        for (int lord = 0; lord < count; lord++)
        {
            var arrival = player.Now.AddSeconds(player.Random.Next(MinArrivalDelay, MaxArrivalDelay));
            alliance.Called.Add(arrival.ToUnixTimeMilliseconds());
        }

        alliance.Called.Sort();
        player.Raise(new AllianceWorkScheduled());
        return new() { lastTime = alliance.LastCall };
    }

    void SendInvitation(Player player, Alliance alliance, long personId)
    {
        alliance.Invited[personId] = player.NowMilliseconds;
        if (neighbours.Has(personId))
        {
            player.Schedule(new LordDecides(alliance.Id, personId), player.Now.AddSeconds(player.Random.Next(MinDelay, MaxDelay)));
            return;
        }

        world.TryFindPlayer(personId)?.Send(new UnionInvitedNtf
        {
            ID = alliance.Id,
            isInvite = true,
            name = alliance.Name,
            nickName = alliance.Tag,
            flag = alliance.Flag,
            leaderHead = people.FindPerson(alliance.Leader.Id)?.Info.head,
        });
    }

    /// <summary>Refuses calls that come too soon, and those to which nobody could respond.</summary>
    ErrCode CheckCall(Player player, Alliance alliance)
    {
        if (alliance.IsFull) return ErrCodeUnionMemberReachedMaxNum;
        if (player.NowMilliseconds < alliance.LastCall + CallDuration * TimeSpan.MillisecondsPerMinute) return ErrCodeUnionRecruitCD;
        if (!life.CandidatesFor(alliance).Any()) return ErrCodeUnionRecruitNobody;
        return ErrCodeSuccess;
    }

    ErrCode CheckInvitation(Player player, Alliance alliance, long personId)
    {
        if (personId == player.Id || people.FindPerson(personId) is not { } other) return ErrCodePlayerNotFound;
        if (other.Player?.HasBlocked(player.Id) == true) return ErrCodeFriendInBlackList;
        if (book.AllianceIdOf(personId) != 0) return ErrCodePlayerHasInUnion;
        if (alliance.IsFull) return ErrCodeUnionMemberReachedMaxNum;
        if (alliance.Invited.ContainsKey(personId)) return ErrCodeUnionHasInvitedPlayer;
        if (alliance.Invited.Count >= MaxInvitations) return ErrCodeUnionUpMaxInviteNum;
        return ErrCodeSuccess;
    }
}

/// <summary>An invited neighbour has made their decision.</summary>
sealed record LordDecides(long AllianceId, long LordId) : PlayerEvent;

/// <summary>Something new is going to happen in the player's alliance, so the next step of its simulation has to be rescheduled.</summary>
sealed record AllianceWorkScheduled : PlayerEvent;
