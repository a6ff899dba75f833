using Game.Config;

namespace LocalServer;

/// <summary>Who owns the throne, who sits on it, and what its kings have done. Times are milliseconds.</summary>
sealed class ThroneBook
{
    /// <summary>The alliance that owns it; 0 for none.</summary>
    public long Owner { get; set; }

    /// <summary>The round that is on; -1 until the first player has come.</summary>
    public int Round { get; set; } = -1;

    /// <summary>The part of the round that is on.</summary>
    public ThroneActStatus Status { get; set; }

    /// <summary>Who owned it when the battle began.</summary>
    public long Defender { get; set; }

    /// <summary>When the alliance that stands in it has taken it; 0 while nobody does.</summary>
    public long HeldSince { get; set; }

    /// <summary>Who has fought in the last battle that somebody has won, on whatever side, the hardest fighters first.</summary>
    public List<long> Fighters { get; set; } = [];

    /// <summary>How many armies of neighbours have come to the battle.</summary>
    public int ArmiesSent { get; set; }

    /// <summary>Rises with each change: clients drop what isn't newer.</summary>
    public long Revision { get; set; }

    /// <summary>All kings so far. The last one reigns if his time has no end.</summary>
    public List<Reign> Reigns { get; } = [];

    /// <summary>Who holds the other positions, by their rows.</summary>
    public Dictionary<int, CourtPost> Posts { get; } = [];

    /// <summary>What the king has given since the last battle.</summary>
    public List<GivenGift> Gifts { get; } = [];

    /// <summary>All gifts of all kings, the newest first, as far as they are remembered.</summary>
    public List<GivenGift> Remembered { get; } = [];

    /// <summary>Null while there is no king.</summary>
    public Reign? Reign => Reigns is [.., { End: 0 } reign] ? reign : null;

    public long KingId => Reign?.KingId ?? 0;

    /// <summary>The row of somebody's position; 0 for none.</summary>
    public int PostOf(long personId)
    {
        if (personId == KingId) return MetaConfig.KingWar_King_ID;

        return Posts.FirstOrDefault(post => post.Value.HolderId == personId).Key;
    }
}

sealed class Reign
{
    public long KingId { get; set; }
    public long Begin { get; set; }

    /// <summary>0 while it lasts.</summary>
    public long End { get; set; }
}

sealed record CourtPost(long HolderId, long Since);

sealed record GivenGift(int Kind, long ReceiverId, long Time);
