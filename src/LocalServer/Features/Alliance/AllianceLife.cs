namespace LocalServer;

/// <summary>What the alliance features save about a player, apart from their own sections.</summary>
sealed class AllianceLife
{
    /// <summary>Whether the player has ever joined an alliance.</summary>
    public bool HasJoined { get; set; }

    /// <summary>When the player was last seen online, in milliseconds.</summary>
    public long LastSeen { get; set; }

    /// <summary>When the player last wrote on a message board, in milliseconds.</summary>
    public long LastPost { get; set; }

    /// <summary>Members whose reminders the player hasn't been notified of yet.</summary>
    public HashSet<long> CalledBy { get; set; } = [];

    /// <summary>How often the player has donated to a technology.</summary>
    public long Donations { get; set; }
}

static class AllianceSection
{
    extension(Player player)
    {
        public AllianceLife AllianceLife => player.Section<AllianceLife>();

        /// <summary>Whether the player has unlocked alliances.</summary>
        public bool HasUnlockedAlliances => player.IsOpen("UnlockUnionBtn");
    }
}
