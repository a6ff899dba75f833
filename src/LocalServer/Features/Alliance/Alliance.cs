using Game.Config;

namespace LocalServer;

/// <summary>
/// An alliance as its members have made it. It is kept from the moment in which the first player has to do with it. All times are in
/// milliseconds.
/// </summary>
sealed class Alliance
{
    public const int MostMembers = 30;

    public long Id { get; set; }
    public string Tag { get; set; } = "";
    public string Name { get; set; } = "";
    public string Announcement { get; set; } = "";

    /// <summary>What it says about itself to others.</summary>
    public string Manifesto { get; set; } = "";

    /// <summary>Packed into one number, as messages carry it.</summary>
    public uint Flag { get; set; }

    /// <inheritdoc cref="AllianceCard.Language"/>
    public int Language { get; set; }

    /// <summary>Whoever wants to join has to ask first.</summary>
    public bool IsOnRequest { get; set; }

    /// <summary>The castle level that new members need.</summary>
    public int CastleNeeded { get; set; } = 1;

    public List<Member> Members { get; set; } = [];

    /// <summary>Who has left lately, the last one at the end.</summary>
    public List<FormerMember> Former { get; set; } = [];

    /// <summary>Who has asked to join, and when.</summary>
    public Dictionary<long, long> Requests { get; set; } = [];

    /// <summary>Neighbours whom it has declined or removed, and when. For some days they don't come by themselves.</summary>
    public Dictionary<long, long> TurnedAway { get; set; } = [];

    /// <summary>Who was invited, and when.</summary>
    public Dictionary<long, long> Invited { get; set; } = [];

    /// <summary>The holder of each position, by its row.</summary>
    public Dictionary<int, long> Officials { get; set; } = [];

    /// <summary>When members rise to a rank by themselves, by the rank.</summary>
    public Dictionary<int, PromotionRule> Promotions { get; set; } = [];

    /// <summary>When members of a rank are removed for staying away, by the rank.</summary>
    public Dictionary<int, AbsenceRule> Absences { get; set; } = [];

    /// <summary>What its players ask help for.</summary>
    public List<Ask> Asks { get; set; } = [];

    /// <summary>What members have left for all, the oldest first.</summary>
    public List<Gift> Gifts { get; set; } = [];

    public AllianceChest Chest { get; set; } = new();

    /// <summary>Its technologies by their group. One that is missing hasn't been begun.</summary>
    public Dictionary<int, AllianceTech> Techs { get; set; } = [];

    /// <summary>When it last called for members.</summary>
    public long LastCall { get; set; }

    /// <summary>What was written on its board, the oldest first.</summary>
    public List<UnionMessageBoard> Posts { get; set; } = [];

    /// <summary>Where its members talk.</summary>
    public List<AllianceRoom> Rooms { get; set; } = [new()];

    /// <summary>No number is given twice, since clients keep lines by the room's address.</summary>
    public int LastRoom { get; set; }

    /// <summary>When it is closed; 0 while nobody has asked for that.</summary>
    public long ClosesAt { get; set; }

    /// <summary>When lords who would like to join come by themselves, the next one first.</summary>
    public List<long> Newcomers { get; set; } = [];

    /// <summary>When lords who have heard it call for members come, the next one first. They come until it is full.</summary>
    public List<long> Called { get; set; } = [];

    /// <summary>Up to this time was worked out what its neighbours do in it.</summary>
    public long LivedUntil { get; set; }

    public Member Leader => Members.Find(member => member.Rank == Member.LeaderRank)!;
    public bool IsFull => Members.Count >= MostMembers;

    public AllianceRoom? FindRoom(string address) =>
        Rooms.Find(room => ChatAddress.IsSame(address, ChatAddress.OfAlliance(Id, room.Number)));

    public Member? Find(long personId) => Members.Find(member => member.Id == personId);

    /// <summary>Takes away the position that somebody has, if any.</summary>
    public void Dismiss(long personId)
    {
        foreach (var (position, _) in Officials.Where(held => held.Value == personId).ToArray())
            Officials.Remove(position);
    }

    public AllianceCard ToCard() => new(Id, Tag, Name, Flag, Language);
}

/// <summary>Says with which power members rise to a rank by themselves.</summary>
sealed class PromotionRule
{
    /// <summary>The lowest rank to which members can rise by themselves, and the highest.</summary>
    public const int FirstRank = 2, LastRank = 4;

    public bool IsOn { get; set; }
    public long Power { get; set; }
}

/// <summary>Says after how long an absence members of a rank are removed.</summary>
sealed class AbsenceRule
{
    /// <summary>Members of a higher rank are never removed for staying away.</summary>
    public const int LastRank = 3;

    public bool IsOn { get; set; }
    public int Hours { get; set; } = MetaConfig.Auto_Kickout_Time_Setting[^1];
}
