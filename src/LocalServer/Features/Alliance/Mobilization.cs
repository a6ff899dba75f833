namespace LocalServer;

/// <summary>The current round of the mobilization, or the last one.</summary>
sealed class Mobilization
{
    public const int Days = 2;

    /// <summary>0 before the first round.</summary>
    public int Number { get; set; }

    /// <summary>In milliseconds.</summary>
    public long Start { get; set; }

    public long End { get; set; }

    /// <summary>Whether the rewards for this round have been paid.</summary>
    public bool IsSettled { get; set; }

    /// <summary>Points by alliance and player.</summary>
    public Dictionary<long, Dictionary<long, long>> Points { get; set; } = [];

    public bool IsRunningAt(long time) => !IsSettled && Start < time && time < End;

    /// <summary>Starts a round. Only people who are already members of an alliance can take part.</summary>
    public void Begin(long now)
    {
        Number++;
        Start = now - 1;
        End = now + Days * TimeSpan.MillisecondsPerDay;
        IsSettled = false;
        Points.Clear();
    }

    public long PointsOf(long alliance, long player) => Points.GetValueOrDefault(alliance)?.GetValueOrDefault(player) ?? 0;

    public Dictionary<long, long> MemberPointsOf(long alliance) => Points.GetOrAdd(alliance);
}
