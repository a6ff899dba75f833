using Cfg;

namespace LocalServer;

/// <summary>What kinds of events there are. The client calls them by the same numbers.</summary>
enum EventKind
{
    StageRanking = 1,
    SignIn = 2,
    Commander = 3,
    KingsRoad = 4,
    Recharge = 5,
    BattlePass = 6,
    Exchange = 8,
    DailyTasks = 9,
    ThroneWar = 10,
    Summon = 11,
    Wheel = 12,
}

/// <summary>One run of an event, on whole days of the server. An event that comes again is another run, with progress of its own.</summary>
/// <param name="Number">The event's runs are counted from 0.</param>
sealed record EventRun(CActvOnline Row, int Number, long StartDay)
{
    const int MostRuns = 10_000;

    public long Id => Row.Id * (long)MostRuns + Number;
    public EventKind Kind => (EventKind)Row.Type;
    public int Days => int.Parse(Row.Duration);

    /// <summary>The first day on which nothing counts any more.</summary>
    public long EndDay => StartDay + Days;

    /// <summary>The first day on which it is gone.</summary>
    public long CloseDay => EndDay + int.Parse(Row.CloseAfterEnd);

    public DateTimeOffset Start => DateTimeOffset.UnixEpoch.AddDays(StartDay);
    public DateTimeOffset End => DateTimeOffset.UnixEpoch.AddDays(EndDay);
    public DateTimeOffset Close => DateTimeOffset.UnixEpoch.AddDays(CloseDay);

    /// <summary>Its day, from 1 to the last.</summary>
    public int DayOf(Player player) => (int)Math.Clamp(player.Day - StartDay + 1, 1, Days);

    public bool IsOver(Player player) => player.Day >= EndDay;

    public static int RowOf(long id) => (int)(id / MostRuns);

    public static int NumberOf(long id) => (int)(id % MostRuns);
}

/// <summary>How far a player is with one run of an event.</summary>
sealed class EventProgress
{
    public long StartDay { get; set; }

    /// <summary>The event has paid out. It is kept for a while, since others' places depend on it.</summary>
    public bool IsClosed { get; set; }

    /// <summary>What was done on each of its days, from 1.</summary>
    public Dictionary<int, Dictionary<Deed, long>> Deeds { get; } = [];

    /// <summary>The prizes that were handed over, by the keys of their kind of event.</summary>
    public HashSet<int> Claimed { get; } = [];

    /// <summary>What else its kind of event counts: exchanges, visits, bought diamonds.</summary>
    public Dictionary<int, long> Counts { get; } = [];

    /// <summary>How many prizes the client knows to wait.</summary>
    public int PrizesTold { get; set; }

    /// <summary>When diamonds or tokens were last spent in it, in milliseconds.</summary>
    public long LastDeal { get; set; }

    public long On(int day, Deed deed) => Deeds.GetValueOrDefault(day)?.GetValueOrDefault(deed) ?? 0;

    public long InAll(Deed deed) => Deeds.Values.Sum(day => day.GetValueOrDefault(deed));

    public void Count(int key, long times = 1) => Counts.Increase(key, times);
}

/// <summary>The events that the player has met.</summary>
sealed class EventBook
{
    /// <summary>The day on which each event of the player's own road has opened, by its row.</summary>
    public Dictionary<int, long> Opened { get; } = [];

    public Dictionary<long, EventProgress> Runs { get; } = [];

    /// <summary>Whether the player takes part in it.</summary>
    public bool Has(EventRun run) => Runs.ContainsKey(run.Id);
}

static class EventSection
{
    extension(Player player)
    {
        public EventBook Events => player.Section<EventBook>();
    }
}
