namespace LocalServer;

/// <summary>What an area's building holds, by its row. Times are in milliseconds.</summary>
sealed class AreaStores
{
    public Dictionary<int, AreaGains> Areas { get; } = [];

    public AreaGains Of(int area) => Areas.GetValueOrDefault(area) ?? new();
}

sealed class AreaGains
{
    public double Stored { get; set; }
    public long StoredAt { get; set; }

    /// <summary>When those who had beaten its guards were paid last.</summary>
    public long PaidAt { get; set; }

    /// <summary>The line-ups that gather, by their ids on the map.</summary>
    public Dictionary<long, Digger> Diggers { get; set; } = [];

    /// <summary>Somebody has taken the stored gold. From then on the building stores anew.</summary>
    public void Empty(long time)
    {
        Stored = 0;
        StoredAt = time;
    }
}

/// <summary>A line-up that gathers in a building.</summary>
/// <param name="Since">When it began.</param>
/// <param name="Start">When its speed changed last, with what it had then.</param>
/// <param name="Speed">Gold a millisecond.</param>
sealed record Digger(long Since, long Start, double Had, double Speed, long End)
{
    /// <summary>How much of its time tasks have counted already.</summary>
    public long Counted { get; init; }

    /// <summary>How much of its gold stands among the player's points already.</summary>
    public long Scored { get; init; }

    /// <summary>Whoever has lost soldiers since he was counted has gathered for less, but nothing is taken back.</summary>
    public long CountedBy(long time) => Math.Max(Counted, Math.Min(time, End) - Since);

    public double At(long time) => Had + Speed * Math.Max(0, Math.Min(time, End) - Start);
}

/// <summary>The weeks by which areas pay, from Monday to Monday. Times are in milliseconds.</summary>
static class AreaWeek
{
    public const long Length = 7 * TimeSpan.MillisecondsPerDay;

    /// <summary>Time is counted from a Thursday.</summary>
    const long FirstMonday = 4 * TimeSpan.MillisecondsPerDay;

    /// <summary>The number of the week to which a time belongs.</summary>
    public static long Of(long time) => (time - FirstMonday) / Length;

    public static long StartOf(long week) => FirstMonday + week * Length;
}

/// <summary>A week has ended. Every player waits for it, so that the first who does lets all share.</summary>
sealed record AreaWeekOver : PlayerEvent;

/// <summary>What a player has done for the areas of the alliance this week.</summary>
sealed class AreaPoints
{
    public long Week { get; set; }
    public long Points { get; set; }

    /// <summary>The share of a chest that the player's line-ups had found when the last of them left an area.</summary>
    public double BegunChest { get; set; }

    public long In(long week) => Week == week ? Points : 0;

    public void Add(long points, long week)
    {
        Points = In(week) + points;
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
