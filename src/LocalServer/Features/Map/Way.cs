namespace LocalServer;

/// <summary>A way at an even pace, straight from bend to bend. Times are milliseconds.</summary>
sealed record Way(Coord From, Coord To, long Start, long End)
{
    /// <summary>Where it turns between both ends.</summary>
    public List<Coord> Bends { get; init; } = [];

    public static Way Standing(Coord place, long time) => new(place, place, time, time);

    /// <param name="route">Both ends included.</param>
    public static Way Along(IReadOnlyList<Coord> route, long start, long end) =>
        new(route[0], route[^1], start, end) { Bends = [.. route.Skip(1).SkipLast(1)] };

    public bool IsOver(long time) => time >= End;

    public Coord At(long time) => IsOver(time) ? To : Walked(time)[^1];

    /// <summary>The same way in the other direction, at other times.</summary>
    public Way Back(long start, long end) => Along([.. Points.Reverse()], start, end);

    /// <summary>The way back from where one is at that time to the beginning, as quickly as one has come.</summary>
    public Way Home(long time)
    {
        long underWay = Math.Min(time, End) - Start;
        return Along([.. Walked(time).Reverse()], time, time + underWay);
    }

    /// <summary>Units a second. Never 0, or the client waits for ever.</summary>
    public float Speed => Math.Max(.001f, (float)(Points.Length * 1000 / Math.Max(1, End - Start)));

    /// <summary>Whether somebody who looks at an area may see any of it.</summary>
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

    /// <summary>Where the client turns, one after the other.</summary>
    public IEnumerable<Coord> Turns => Bends.Append(To);

    IReadOnlyList<Coord> Points => [From, .. Bends, To];

    /// <summary>The part of the way that is behind one at that time.</summary>
    IReadOnlyList<Coord> Walked(long time)
    {
        if (IsOver(time)) return Points;

        double share = Math.Max(0, time - Start) / (double)(End - Start);
        return Points.UpTo(share * Points.Length);
    }
}
