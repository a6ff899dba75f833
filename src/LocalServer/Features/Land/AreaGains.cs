namespace LocalServer;

/// <summary>What is stored in the buildings of areas, by area row. Times are in milliseconds.</summary>
sealed class AreaStores
{
    public Dictionary<int, AreaGains> Areas { get; } = [];

    public AreaGains Of(int area) => Areas.GetValueOrDefault(area) ?? new();
}

sealed class AreaGains
{
    public double Stored { get; set; }
    public long StoredAt { get; set; }

    /// <summary>When the players who had beaten the guards were last paid.</summary>
    public long PaidAt { get; set; }

    /// <summary>Line-ups that are gathering here, by their ids on the map.</summary>
    public Dictionary<long, Digger> Diggers { get; set; } = [];

    /// <summary>Must be called after the stored gold was taken. The building then starts again from zero.</summary>
    public void Empty(long time)
    {
        Stored = 0;
        StoredAt = time;
    }
}

/// <summary>A line-up that gathers in a building. Times are in milliseconds.</summary>
/// <param name="Since">When it started.</param>
/// <param name="Start">When its speed was last calculated. <paramref name="Had"/> is what it had gathered by then.</param>
/// <param name="Speed">Gold per millisecond.</param>
sealed record Digger(long Since, long Start, double Had, double Speed, long End)
{
    /// <summary>How much of its time has already been counted for tasks.</summary>
    public long Counted { get; init; }

    /// <summary>How much of its gold is already included in the player's points.</summary>
    public long Scored { get; init; }

    /// <summary>Losing soldiers shortens the gathering time, but time that was already counted stays.</summary>
    public long CountedBy(long time) => Math.Max(Counted, Math.Min(time, End) - Since);

    public double At(long time) => Had + Speed * Math.Max(0, Math.Min(time, End) - Start);
}

/// <summary>The weeks after which areas pay, from Monday to Monday. Times are in milliseconds.</summary>
static class AreaWeek
{
    public const long Length = 7 * TimeSpan.MillisecondsPerDay;

    /// <summary>Unix time starts on a Thursday.</summary>
    const long FirstMonday = 4 * TimeSpan.MillisecondsPerDay;

    /// <summary>Returns the number of the week that contains the given time.</summary>
    public static long Of(long time) => (time - FirstMonday) / Length;

    public static long StartOf(long week) => FirstMonday + week * Length;
}

/// <summary>
/// A week has ended. This is scheduled for every player; the first one for whom it is raised triggers the sharing for their alliance.
/// </summary>
sealed record AreaWeekOver : PlayerEvent;

/// <summary>What a player has done for the alliance's areas.</summary>
sealed class AreaPoints
{
    public long Week { get; set; }

    /// <summary>Points earned in <see cref="Week"/>.</summary>
    public long Points { get; set; }

    /// <summary>The fraction of the next chest that the player's line-ups have already found.</summary>
    public double BegunChest { get; set; }

    public long PointsIn(long week) => Week == week ? Points : 0;

    public void Add(long points, long week)
    {
        Points = PointsIn(week) + points;
        Week = week;
    }
}

static class AreaSection
{
    extension(Player player)
    {
        public AreaPoints AreaPoints => player.Section<AreaPoints>();
    }
}
