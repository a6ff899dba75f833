using Game.Config;

namespace LocalServer;

/// <summary>What the alliance features share: permissions, and notices to the members.</summary>
sealed class AllianceFeature(
    World world, TableSet tables, NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book, PresenceFeature presence)
{
    /// <summary>Shows the player any alliance, including their own.</summary>
    public UnionAck Show(Player player, UnionReq request)
    {
        if (book.Find(request.unionID) is not { } alliance) return ErrCodeUnionNotExist;

        player.Send(Describe(alliance));
        return new();
    }

    public void OnDescribing(Player player, Describing describing)
    {
        var info = describing.Info.unifyInfo;
        info.unionJoined = player.Sections.Peek<AllianceLife>().HasJoined;
        if (book.CardOf(book.AllianceIdOf(player.Id)) is not { } alliance) return;

        info.unionID = alliance.Id;
        info.unionNickName = alliance.Tag;
        info.unionName = alliance.Name;
        info.unionFlag = alliance.Flag;
    }

    public void OnLooksChanged(Player player, LooksChanged _)
    {
        if (book.AllianceOf(player.Id) is { } alliance) Notify(alliance);
    }

    /// <summary>
    /// Returns the player's alliance for changing it; null, with the error, if they have none or their rank doesn't permit the action.
    /// </summary>
    public Alliance? OpenFor(Player player, AlliancePermissionEnum right, out ErrCode err)
    {
        err = ErrCodePlayerNotInUnion;
        if (book.OpenAllianceOf(player.Id) is not { } alliance) return null;

        bool isAllowed = HasPermission(alliance, player.Id, right);
        err = isAllowed ? ErrCodeSuccess : ErrCodeUnionAuthorityDenied;
        return isAllowed ? alliance : null;
    }

    public bool HasPermission(Alliance alliance, long memberId, AlliancePermissionEnum right)
    {
        if (alliance.Find(memberId) is not { } member) return false;

        return tables.Find<CUnionClass>(member.RankRow)?.Permission.Contains((int)right) == true;
    }

    /// <summary>Sends the current state of the alliance to all its players who are online.</summary>
    public void Notify(Alliance alliance)
    {
        var present = OnlinePlayersIn(alliance).ToArray();
        if (present is []) return;

        var notice = Describe(alliance);
        foreach (var player in present) player.Send(notice);
    }

    /// <summary>Returns the players among the members who are online.</summary>
    public IEnumerable<Player> OnlinePlayersIn(Alliance alliance) => book.PlayersIn(alliance).Where(player => player.Session != null);

    public UnionNtf Describe(Alliance alliance) => new()
    {
        ID = alliance.Id,
        name = alliance.Name,
        nickName = alliance.Tag,
        leaderID = alliance.Leader.Id,
        desc = alliance.Announcement,
        manifesto = alliance.Manifesto,
        flag = alliance.Flag,
        needApply = alliance.IsOnRequest,
        lang = alliance.Language,
        maxNum = Alliance.MaxMembers,
        limitLv = alliance.CastleNeeded,
        power = PowerOf(alliance),
        powerRank = RankOf(alliance),
        applies = [.. alliance.Requests.Keys.Select(people.FindPerson).OfType<Person>().Select(person => person.Info)],
        hasDetail = true,
        members = [.. alliance.Members.Select(Describe)],
        disbandTimestamp = alliance.ClosesAt,
        up = RulesOf(alliance),
        officials = [.. tables.All<CUnionPosition>()
            .Select(row => new UnionOfficial { official = row.Id, playerID = alliance.Officials.GetValueOrDefault(row.Id) })],
    };

    public UnionInfo Summarize(Alliance alliance, long time = 0)
    {
        var leader = people.FindPerson(alliance.Leader.Id)?.Info;
        return new()
        {
            ID = alliance.Id,
            nickName = alliance.Tag,
            name = alliance.Name,
            power = PowerOf(alliance),
            powerRank = RankOf(alliance),
            num = alliance.Members.Count,
            maxNum = Alliance.MaxMembers,
            desc = alliance.Announcement,
            manifesto = alliance.Manifesto,
            needApply = alliance.IsOnRequest,
            lang = alliance.Language,
            flag = alliance.Flag,
            leaderID = alliance.Leader.Id,
            leaderHead = leader?.head ?? new(),
            leaderName = leader?.head.name ?? "",
            limitLv = alliance.CastleNeeded,
            TS = time / 1000,
        };
    }

    /// <summary>Returns the rules for automatic promotion, one for each rank that can be reached that way.</summary>
    public static UnionPromotion RulesOf(Alliance alliance)
    {
        var answer = new UnionPromotion { IsOpen = true };
        for (int rank = PromotionRule.FirstRank; rank <= PromotionRule.LastRank; rank++)
        {
            var rule = alliance.Promotions.GetValueOrDefault(rank) ?? new();
            answer.pc.Add(new() { classID = CUnionClass.IdOf(rank), power = rule.Power, isOpen = rule.IsOn });
        }

        return answer;
    }

    UnionPlayer Describe(Member member)
    {
        var (isOnline, lastSeen) = presence.Of(member);
        var person = people.FindPerson(member.Id);
        return new()
        {
            playerID = member.Id,
            head = person?.Info.head,
            name = person?.Name ?? "",
            ClassCfgID = member.RankRow,
            power = person?.Power ?? 0,
            killNum = person?.Info.killNum ?? 0,
            cityLevel = person?.Info.cityLevel ?? 1,
            isOnline = isOnline,
            logoutTS = lastSeen,
        };
    }

    public long PowerOf(Alliance alliance) => alliance.Members.Sum(member => PowerOf(member.Id));

    public long PowerOf(long personId) => neighbours.Find(personId)?.PowerAt(world.Now).Total ?? people.FindPerson(personId)?.Power ?? 0;

    int RankOf(Alliance alliance)
    {
        long own = PowerOf(alliance);
        return 1 + book.All.Count(other => other.Id != alliance.Id && PowerOf(other) > own);
    }
}
