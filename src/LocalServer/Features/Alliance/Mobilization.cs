namespace LocalServer;

/// <summary>The round that runs, or the last one.</summary>
sealed class Mobilization
{
    public const int Days = 2;

    /// <summary>0 until there was one.</summary>
    public int Number { get; set; }

    /// <summary>In milliseconds.</summary>
    public long Start { get; set; }

    public long End { get; set; }

    /// <summary>Places have been paid.</summary>
    public bool IsSettled { get; set; }

    /// <summary>What players have gathered for each alliance.</summary>
    public Dictionary<long, Dictionary<long, long>> Points { get; set; } = [];

    public bool IsRunningAt(long time) => !IsSettled && Start < time && time < End;

    /// <summary>Everybody who is a member by now takes part.</summary>
    public void Begin(long now)
    {
        Number++;
        Start = now - 1;
        End = now + Days * TimeSpan.MillisecondsPerDay;
        IsSettled = false;
        Points.Clear();
    }

    public long PointsOf(long alliance, long player) => Points.GetValueOrDefault(alliance)?.GetValueOrDefault(player) ?? 0;

    public Dictionary<long, long> Of(long alliance) => Points.GetOrAdd(alliance);
}
