using Game.Config;

namespace LocalServer;

/// <summary>Finding an alliance, asking to join it, and leaving it.</summary>
sealed class JoinFeature(
    NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances, MembershipFeature members)
{
    /// <summary>Maximum number of alliances that a player can ask at the same time.</summary>
    const int MaxRequests = 5;

    /// <summary>Maximum number of alliances in a search result.</summary>
    const int MaxSearchResults = 20;

    /// <inheritdoc cref="AllianceCard.Language"/>
    const int English = 1, Chinese = 2;

    /// <summary>In seconds: the delay of <see cref="RequestRead"/>.</summary>
    const int MinDelay = 20, MaxDelay = 60;

    public RecommendUnionAck Recommend(Player player, RecommendUnionReq request) => new()
    {
        result = [.. SuitableAlliances(player).Select(alliance => alliances.Summarize(alliance))],
        applied = [.. Asked(player).Select(alliance => alliance.Id)],
    };

    /// <summary>Returns the alliance that invites a newcomer.</summary>
    public UnionQuickRecommendAck RecommendOne(Player player, UnionQuickRecommendReq request) =>
        FindInviting(player) is { } alliance ? new() { union = alliances.Summarize(alliance) } : new();

    public UnionQueryByNameAck Search(Player player, UnionQueryByNameReq request)
    {
        string part = request.name.Replace(" ", "");
        var found = book.All.Where(alliance => MatchesSearch(alliance.Tag) || MatchesSearch(alliance.Name.Replace(" ", "")));
        return new() { result = [.. found.Take(MaxSearchResults).Select(alliance => alliances.Summarize(alliance))] };

        bool MatchesSearch(string name) => name.Contains(part, StringComparison.OrdinalIgnoreCase);
    }

    public JoinUnionAck Join(Player player, JoinUnionReq request)
    {
        if (CheckJoin(player, book.Find(request.unionID)).Fails(out var err)) return new() { errCode = err, unionID = request.unionID };

        var alliance = book.Open(request.unionID)!;
        bool hasToAsk = NeedsApproval(alliance, player);
        if (hasToAsk)
            Ask(alliance, player);
        else
            members.Enter(alliance, player);
        return new() { unionID = alliance.Id, isApply = hasToAsk };
    }

    public QuickJoinUnionAck JoinAny(Player player, QuickJoinUnionReq request)
    {
        if (book.AllianceIdOf(player.Id) != 0) return ErrCodePlayerHasJoinedUnion;
        if (!player.HasUnlockedAlliances) return ErrCodeConditionFailed;
        if (FindInviting(player) is not { } alliance) return ErrCodeMatchedUnionNotFound;

        members.Enter(book.Open(alliance.Id)!, player);
        return new() { unionID = alliance.Id };
    }

    public UnionApplyRecordAck ListRequests(Player player, UnionApplyRecordReq request) => new()
    {
        result = [.. Asked(player).Select(alliance => alliances.Summarize(alliance, alliance.Requests[player.Id]))],
    };

    public CancelApplyJoinUnionAck Cancel(Player player, CancelApplyJoinUnionReq request)
    {
        if (book.Find(request.unionID)?.Requests.ContainsKey(player.Id) != true)
            return new() { errCode = ErrCodePlayerNotAppliedThisUnion, unionID = request.unionID };

        var alliance = book.Open(request.unionID)!;
        alliance.Requests.Remove(player.Id);
        alliances.Notify(alliance);
        return new() { unionID = alliance.Id };
    }

    public HandleUnionApplyAck AnswerRequest(Player player, HandleUnionApplyReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.UpdateJoinApply, out var err);
        if (alliance != null) err = AnswerRequest(alliance, request.targetPlayerID, request.isAgree);
        return new() { errCode = err, targetPlayerID = request.targetPlayerID, isAgree = request.isAgree };
    }

    /// <summary>Answers a player who has asked to join an alliance led by a neighbour.</summary>
    public void OnRequestRead(Player player, RequestRead request)
    {
        if (book.Find(request.AllianceId)?.Requests.ContainsKey(player.Id) != true) return;

        var alliance = book.Open(request.AllianceId)!;
        AnswerRequest(alliance, player.Id, isWelcome: !alliance.IsFull);
    }

    /// <summary>A neighbour who leads an alliance answers all requests to join, including those made to a previous leader.</summary>
    public void AnswerRequests(Alliance alliance)
    {
        foreach (long id in alliance.Requests.Keys.ToArray())
            AnswerRequest(alliance, id, isWelcome: !alliance.IsFull);
    }

    /// <summary>
    /// If an alliance no longer requires a request, neighbours who have asked to join are admitted while there is room. Players can join by
    /// themselves.
    /// </summary>
    public void OnChanged(Player officer, AllianceChanged changed)
    {
        if (book.Find(changed.AllianceId) is not { IsOnRequest: false } alliance) return;

        var waiting = alliance.Requests.Where(asked => neighbours.Has(asked.Key)).OrderBy(asked => asked.Value);
        foreach (var (id, _) in waiting.Take(Alliance.MaxMembers - alliance.Members.Count).ToArray())
            AnswerRequest(book.Open(alliance.Id)!, id, isWelcome: true);
    }

    public QuitUnionAck Quit(Player player, QuitUnionReq request)
    {
        if (book.OpenAllianceOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (alliance.Leader.Id == player.Id) return ErrCodeUnionAuthorityDenied;

        members.RemoveMember(alliance, player.Id);
        return new();
    }

    void Ask(Alliance alliance, Player player)
    {
        alliance.Requests[player.Id] = player.NowMilliseconds;
        alliances.Notify(alliance);
        if (neighbours.Has(alliance.Leader.Id))
            player.Schedule(new RequestRead(alliance.Id), player.Now.AddSeconds(player.Random.Next(MinDelay, MaxDelay)));
    }

    ErrCode AnswerRequest(Alliance alliance, long personId, bool isWelcome)
    {
        if (!alliance.Requests.ContainsKey(personId)) return ErrCodePlayerNotApplyUnion;
        if (isWelcome && alliance.IsFull) return ErrCodeUnionMemberReachedMaxNum;

        alliance.Requests.Remove(personId);
        if (isWelcome)
        {
            members.Enter(alliance, personId);
        }
        else
        {
            members.DelayReturn(alliance, personId);
            alliances.Notify(alliance);
        }

        if (people.FindPerson(personId)?.Player is { } player) members.SendAnswer(player, alliance, isWelcome);
        return ErrCodeSuccess;
    }

    ErrCode CheckJoin(Player player, Alliance? alliance)
    {
        if (book.AllianceIdOf(player.Id) != 0) return ErrCodePlayerHasJoinedUnion;
        if (!player.HasUnlockedAlliances) return ErrCodeConditionFailed;
        if (alliance == null) return ErrCodeUnionNotExist;
        if (alliance.IsFull) return ErrCodeUnionMemberReachedMaxNum;
        if (alliance.Invited.ContainsKey(player.Id)) return ErrCodeSuccess;
        if (player.Techs.CastleLevel < alliance.CastleNeeded) return ErrCodeUnionApplyLevel;
        if (!NeedsApproval(alliance, player)) return ErrCodeSuccess;
        if (alliance.Requests.ContainsKey(player.Id)) return ErrCodeTheUnionHasApplied;
        if (Asked(player).Count() >= MaxRequests) return ErrCodeOverMaxUnionApplyNum;
        return ErrCodeSuccess;
    }

    /// <summary>An invited player can join immediately, even after asking to join.</summary>
    static bool NeedsApproval(Alliance alliance, Player player) => alliance.IsOnRequest && !alliance.Invited.ContainsKey(player.Id);

    IEnumerable<Alliance> Asked(Player player) => book.All.Where(alliance => alliance.Requests.ContainsKey(player.Id));

    /// <summary>
    /// Returns an alliance that the player can join immediately, if any, followed by all others, starting with those whose original
    /// neighbours are closest to the player's stage.
    /// </summary>
    IEnumerable<Alliance> SuitableAlliances(Player player)
    {
        var inviting = FindInviting(player);
        var others = ByStrength(player).Where(alliance => alliance.Id != inviting?.Id);
        return inviting == null ? others : others.Prepend(inviting);
    }

    /// <summary>
    /// Returns an alliance that the player can join immediately; null if there is none. Those that are about to be closed, or are led by a
    /// neighbour who had stopped playing, are left out. One that doesn't list the player as a former member is preferred, then one with the
    /// player's language.
    /// </summary>
    Alliance? FindInviting(Player player)
    {
        int own = player.SpeaksChinese ? Chinese : English;
        return ByStrength(player)
            .Where(alliance => alliance is { IsFull: false, IsOnRequest: false, ClosesAt: 0, Leader.AwaySince: 0 })
            .Where(alliance => alliance.CastleNeeded <= player.Techs.CastleLevel)
            .OrderBy(alliance => alliance.Former.Exists(former => former.Id == player.Id))
            .ThenByDescending(alliance => alliance.Language == own)
            .FirstOrDefault();
    }

    IEnumerable<Alliance> ByStrength(Player player) =>
        book.All.OrderBy(alliance => neighbours.DistanceTo(alliance.Id, player.Progress.Stage));
}

/// <summary>Neighbours have read the player's request to join their alliance.</summary>
sealed record RequestRead(long AllianceId) : PlayerEvent;
