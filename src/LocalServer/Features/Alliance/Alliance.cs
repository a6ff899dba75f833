using Game.Config;

namespace LocalServer;

/// <summary>An alliance, with everything its members can change. All times are in milliseconds.</summary>
sealed class Alliance
{
    public const int MaxMembers = 30;

    public long Id { get; set; }
    public string Tag { get; set; } = "";
    public string Name { get; set; } = "";
    public string Announcement { get; set; } = "";

    /// <summary>The text with which the alliance introduces itself to others.</summary>
    public string Manifesto { get; set; } = "";

    /// <summary>Packed into one number, as in messages.</summary>
    public uint Flag { get; set; }

    /// <inheritdoc cref="AllianceCard.Language"/>
    public int Language { get; set; }

    /// <summary>Whether people who weren't invited have to ask before they can join.</summary>
    public bool IsOnRequest { get; set; }

    /// <summary>Minimum castle level of people who join without an invitation.</summary>
    public int CastleNeeded { get; set; } = 1;

    public List<Member> Members { get; set; } = [];

    /// <summary>Former members, the latest last. Old entries are removed when another member leaves.</summary>
    public List<FormerMember> Former { get; set; } = [];

    /// <summary>People who have asked to join, with the time of the request.</summary>
    public Dictionary<long, long> Requests { get; set; } = [];

    /// <summary>Neighbours who were declined or removed, with the time. For some days, they only come back if invited.</summary>
    public Dictionary<long, long> TurnedAway { get; set; } = [];

    /// <summary>People who were invited, with the time of the invitation.</summary>
    public Dictionary<long, long> Invited { get; set; } = [];

    /// <summary>The holder of each position, by the position's row.</summary>
    public Dictionary<int, long> Officials { get; set; } = [];

    /// <summary>Rules for automatic promotion, by the rank that members are promoted to.</summary>
    public Dictionary<int, PromotionRule> Promotions { get; set; } = [];

    /// <summary>Rules for removing members who are absent too long, by their rank.</summary>
    public Dictionary<int, AbsenceRule> Absences { get; set; } = [];

    /// <summary>Its players' open requests for help.</summary>
    public List<Ask> Asks { get; set; } = [];

    /// <summary>Gifts that members have left for everyone.</summary>
    public List<Gift> Gifts { get; set; } = [];

    public AllianceChest Chest { get; set; } = new();

    /// <summary>Technologies by group. Missing ones are at level 0, without any donations.</summary>
    public Dictionary<int, AllianceTech> Techs { get; set; } = [];

    /// <summary>When the alliance last called for new members.</summary>
    public long LastCall { get; set; }

    /// <summary>Players' posts on the alliance's message board, and neighbours' greetings to new members, oldest first.</summary>
    public List<UnionMessageBoard> Posts { get; set; } = [];

    /// <summary>The alliance's chat rooms.</summary>
    public List<AllianceRoom> Rooms { get; set; } = [new()];

    /// <summary>Number of the last room created. Numbers are never reused.</summary>
    public int LastRoom { get; set; }

    /// <summary>When the alliance is going to be closed; otherwise 0.</summary>
    public long ClosesAt { get; set; }

    /// <summary>When the neighbours who want to join will arrive, earliest first.</summary>
    public List<long> Newcomers { get; set; } = [];

    /// <summary>When the neighbours who respond to a call for members will arrive, earliest first.</summary>
    public List<long> Called { get; set; } = [];

    /// <summary>The time up to which the neighbours' activity in the alliance has been simulated.</summary>
    public long LivedUntil { get; set; }

    public Member Leader => Members.Find(member => member.Rank == Member.LeaderRank)!;
    public bool IsFull => Members.Count >= MaxMembers;

    public AllianceRoom? FindRoom(string address) =>
        Rooms.Find(room => ChatAddress.IsSame(address, ChatAddress.OfAlliance(Id, room.Number)));

    public Member? Find(long personId) => Members.Find(member => member.Id == personId);

    /// <summary>Removes a person from their position, if they hold one.</summary>
    public void RemoveFromOffice(long personId)
    {
        foreach (var (position, _) in Officials.Where(entry => entry.Value == personId).ToArray())
            Officials.Remove(position);
    }

    public AllianceCard ToCard() => new(Id, Tag, Name, Flag, Language);
}

/// <summary>The power that members need for automatic promotion to a rank.</summary>
sealed class PromotionRule
{
    /// <summary>The lowest and the highest rank that can be reached by automatic promotion.</summary>
    public const int FirstRank = 2, LastRank = 4;

    public bool IsOn { get; set; }
    public long Power { get; set; }
}

/// <summary>How long members of a rank can be absent before they are removed.</summary>
sealed class AbsenceRule
{
    /// <summary>Members above this rank are never removed for being absent.</summary>
    public const int LastRank = 3;

    public bool IsOn { get; set; }
    public int Hours { get; set; } = MetaConfig.Auto_Kickout_Time_Setting[^1];
}
