namespace LocalServer;

/// <summary>What the server remembers of a player for the sake of alliances.</summary>
sealed class AllianceLife
{
    /// <summary>The player has been in an alliance before.</summary>
    public bool HasJoined { get; set; }

    /// <summary>In milliseconds, the last time that the player left the game.</summary>
    public long LastSeen { get; set; }

    /// <summary>In milliseconds, when the player last wrote on a message board.</summary>
    public long LastPost { get; set; }

    /// <summary>Members who have called the player, of whom he hasn't heard yet.</summary>
    public HashSet<long> CalledBy { get; set; } = [];

    /// <summary>How often the player has donated for a technology.</summary>
    public long Donations { get; set; }
}

static class AllianceSection
{
    extension(Player player)
    {
        public AllianceLife AllianceLife => player.Section<AllianceLife>();

        /// <summary>Whether the player has come far enough to belong to an alliance.</summary>
        public bool KnowsAlliances => player.IsOpen("UnlockUnionBtn");
    }
}
