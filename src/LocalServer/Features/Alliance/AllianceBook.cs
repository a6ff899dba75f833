namespace LocalServer;

/// <summary>All alliances that players have had anything to do with, and everyone who is no longer in their original alliance.</summary>
sealed class AllianceBook
{
    /// <summary>The last id given to a new alliance. It starts above the ids of the neighbours' own alliances.</summary>
    public long LastFounded { get; set; } = 2_000;

    public Dictionary<long, Alliance> Alliances { get; set; } = [];

    /// <summary>Ids of alliances that were closed.</summary>
    public HashSet<long> Closed { get; set; } = [];

    /// <summary>The alliance of each player, and of each neighbour who has changed alliances; 0 for none.</summary>
    public Dictionary<long, long> Seats { get; set; } = [];
}
