namespace LocalServer;

/// <summary>The kinds of events. Clients use the same numbers.</summary>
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

/// <summary>
/// One run of an event. It lasts for whole server days. If the event is repeated, that is a new run with its own progress.
/// </summary>
/// <param name="Number">The runs of an event are numbered from 0.</param>
sealed record EventRun(CActvOnline Row, int Number, long StartDay)
{
    const int MaxRuns = 10_000;

    public long Id => Row.Id * (long)MaxRuns + Number;
    public EventKind Kind => (EventKind)Row.Type;
    public int Days => int.Parse(Row.Duration);

    /// <summary>The first day on which nothing counts for the event any more.</summary>
    public long EndDay => StartDay + Days;

    /// <summary>The first day on which the event is no longer shown.</summary>
    public long CloseDay => EndDay + int.Parse(Row.CloseAfterEnd);

    public DateTimeOffset Start => DateTimeOffset.UnixEpoch.AddDays(StartDay);
    public DateTimeOffset End => DateTimeOffset.UnixEpoch.AddDays(EndDay);
    public DateTimeOffset Close => DateTimeOffset.UnixEpoch.AddDays(CloseDay);

    /// <summary>Returns the current day of the run, from 1 to the last one.</summary>
    public int DayOf(Player player) => (int)Math.Clamp(player.Day - StartDay + 1, 1, Days);

    public bool IsOver(Player player) => player.Day >= EndDay;

    public static int RowOf(long id) => (int)(id / MaxRuns);

    public static int NumberOf(long id) => (int)(id % MaxRuns);
}
