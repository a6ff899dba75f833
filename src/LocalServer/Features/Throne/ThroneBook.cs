using Game.Config;

namespace LocalServer;

/// <summary>Who owns the throne, who is king, and what all kings have done. Times are in milliseconds.</summary>
sealed class ThroneBook
{
    /// <summary>The alliance that owns the throne; 0 for none.</summary>
    public long Owner { get; set; }

    /// <summary>The current round; -1 until the first player has logged in.</summary>
    public int Round { get; set; } = -1;

    /// <summary>The current part of the round.</summary>
    public ThroneActStatus Status { get; set; }

    /// <summary>The alliance that owned the throne when the latest battle began; 0 for none.</summary>
    public long Defender { get; set; }

    /// <summary>When the alliance whose troops are at the throne took it. Meaningless while no troops are there.</summary>
    public long HeldSince { get; set; }

    /// <summary>
    /// Everyone who fought on any side in the last battle with a winner, starting with those who have done the most damage.
    /// </summary>
    public List<long> Fighters { get; set; } = [];

    /// <summary>Number of neighbours' armies that have come to the latest battle.</summary>
    public int ArmiesSent { get; set; }

    /// <summary>Increases with each change, because clients ignore anything that isn't newer.</summary>
    public long Revision { get; set; }

    /// <summary>All kings so far. The last one is still king if the reign has no end.</summary>
    public List<Reign> Reigns { get; } = [];

    /// <summary>The holders of the other positions, by row.</summary>
    public Dictionary<int, CourtPost> Posts { get; } = [];

    /// <summary>The gifts that were given since the last battle with a winner.</summary>
    public List<GivenGift> Gifts { get; } = [];

    /// <summary>The latest gifts of all kings, newest first.</summary>
    public List<GivenGift> Remembered { get; } = [];

    /// <summary>The current reign; null if there is no king.</summary>
    public Reign? Reign => Reigns is [.., { End: 0 } reign] ? reign : null;

    public long KingId => Reign?.KingId ?? 0;

    /// <summary>Returns the row of a person's position; 0 for none.</summary>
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

    /// <summary>0 for the current reign.</summary>
    public long End { get; set; }
}

sealed record CourtPost(long HolderId, long Since);

sealed record GivenGift(int Kind, long ReceiverId, long Time);
