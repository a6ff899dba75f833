namespace LocalServer;

/// <summary>The saved alliances and memberships.</summary>
sealed class AllianceBook
{
    /// <summary>The last id given to a new alliance. It starts above the ids of the neighbours' own alliances.</summary>
    public long LastFounded { get; set; } = 2_000;

    public Dictionary<long, Alliance> Alliances { get; set; } = [];

    /// <summary>Ids of alliances that were closed.</summary>
    public HashSet<long> Closed { get; set; } = [];

    /// <summary>The alliance of each player or neighbour who has joined or left one during the game; 0 for none.</summary>
    public Dictionary<long, long> Seats { get; set; } = [];
}
