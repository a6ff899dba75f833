namespace LocalServer;

/// <summary>All alliances that players have to do with, and who has left the place that was his at first.</summary>
sealed class AllianceBook
{
    /// <summary>Ids above those of the neighbours' own alliances.</summary>
    public long LastFounded { get; set; } = 2_000;

    public Dictionary<long, Alliance> Alliances { get; set; } = [];

    /// <summary>Alliances that are no more.</summary>
    public HashSet<long> Closed { get; set; } = [];

    /// <summary>The alliance of each player and of each neighbour who has moved.</summary>
    public Dictionary<long, long> Seats { get; set; } = [];
}
