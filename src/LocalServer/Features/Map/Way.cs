namespace LocalServer;

/// <summary>A route travelled at constant speed, in straight lines from bend to bend. Times are in milliseconds.</summary>
sealed record Way(Coord From, Coord To, long Start, long End)
{
    /// <summary>The places between both ends where it changes direction.</summary>
    public List<Coord> Bends { get; init; } = [];

    public static Way Standing(Coord place, long time) => new(place, place, time, time);

    /// <param name="route">Including both ends.</param>
    public static Way Along(IReadOnlyList<Coord> route, long start, long end) =>
        new(route[0], route[^1], start, end) { Bends = [.. route.Skip(1).SkipLast(1)] };

    public bool IsOver(long time) => time >= End;

    public Coord At(long time) => IsOver(time) ? To : TravelledRoute(time)[^1];

    /// <summary>Returns the same way in the opposite direction, at other times.</summary>
    public Way Reversed(long start, long end) => Along([.. Points.Reverse()], start, end);

    /// <summary>Returns the way back to the start from the position at the given time. It takes as long as the way there.</summary>
    public Way Home(long time)
    {
        long underWay = Math.Min(time, End) - Start;
        return Along([.. TravelledRoute(time).Reverse()], time, time + underWay);
    }

    /// <summary>In units per second, and never 0.</summary>
    public float Speed => Math.Max(.001f, (float)(Points.Length * 1000 / Math.Max(1, End - Start)));

    /// <summary>Whether any part of the way can be seen.</summary>
    public bool Crosses(Func<Coord, Coord, bool> isSeen)
    {
        var from = From;
        foreach (var bend in Bends)
        {
            if (isSeen(from, bend)) return true;
            from = bend;
        }

        return isSeen(from, To);
    }

    /// <summary>The places that the client moves the entity to, one after another.</summary>
    public IEnumerable<Coord> Waypoints => Bends.Append(To);

    IReadOnlyList<Coord> Points => [From, .. Bends, To];

    /// <summary>Returns the part of the way that has been covered by the given time.</summary>
    IReadOnlyList<Coord> TravelledRoute(long time)
    {
        if (IsOver(time)) return Points;

        double share = Math.Max(0, time - Start) / (double)(End - Start);
        return Points.UpTo(share * Points.Length);
    }
}
