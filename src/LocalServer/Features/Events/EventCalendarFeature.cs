namespace LocalServer;

/// <summary>
/// Determines which events are on. Some follow a cycle that begins on the server's first day; the others start on the day on which the
/// player unlocks them.
/// </summary>
sealed class EventCalendarFeature(World world, TableSet tables)
{
    const int PersonalSchedule = 1;

    /// <summary>The server's first day, numbered as in <see cref="Player.Day"/>.</summary>
    public long FirstDay => (world.Shared.Peek<Opening>().Milliseconds ?? world.NowMilliseconds) / TimeSpan.MillisecondsPerDay;

    /// <summary>Returns the player's events on a day, in the order of their tabs.</summary>
    public IEnumerable<EventRun> EventsOn(Player player, long day) => tables.All<CActvOnline>()
        .Where(row => IsOpen(player, row))
        .OrderByDescending(row => row.Order)
        .Select(row => RunOn(player, row, day))
        .OfType<EventRun>();

    public IEnumerable<EventRun> Today(Player player) => EventsOn(player, player.Day);

    /// <summary>Returns the run with this id and kind; null if there is none for the player today.</summary>
    public EventRun? Find(Player player, long id, EventKind kind) => Today(player).FirstOrDefault(run => run.Id == id && run.Kind == kind);

    /// <summary>Returns a run in which the player has taken part; null if its event no longer exists.</summary>
    public EventRun? FindPastRun(long id, EventProgress progress) =>
        tables.Find<CActvOnline>(EventRun.RowOf(id)) is { } row ? new(row, EventRun.NumberOf(id), progress.StartDay) : null;

    /// <summary>Records which events begin today through the player's own progress.</summary>
    public void Open(Player player)
    {
        foreach (var row in tables.All<CActvOnline>())
        {
            if (row.TriggerType == PersonalSchedule && IsOpen(player, row))
                player.Events.Opened.TryAdd(row.Id, player.Day);
        }
    }

    /// <summary>
    /// Whether the run began on an earlier day, through the player's own progress, and ended so long ago that nothing is saved about it. It
    /// mustn't come back if its row now specifies a longer duration.
    /// </summary>
    public static bool IsForgotten(Player player, EventRun run) =>
        run is { Row.TriggerType: PersonalSchedule, Number: 0 } && run.StartDay < player.Day && !player.Events.HasJoined(run);

    /// <summary>
    /// Whether the event has opened today through the player's own progress. It then also counts what they have done since midnight. False
    /// while the player is offline, for instance during a head start.
    /// </summary>
    public static bool HasJustOpened(Player player, EventRun run) =>
        run is { Row.TriggerType: PersonalSchedule, Number: 0 } && run.StartDay == player.Day && player.Session != null;

    static bool IsOpen(Player player, CActvOnline row) =>
        player.Progress.Stage > row.LevelVal && player.Techs.CastleLevel >= row.LevelShowup;

    EventRun? RunOn(Player player, CActvOnline row, long day)
    {
        long first = row.TriggerType == PersonalSchedule
            ? player.Events.Opened.GetValueOrDefault(row.Id, player.Day)
            : FirstDay + int.Parse(row.TriggerVal);
        if (day < first) return null;

        int every = int.Parse(row.TriggerRept);
        int number = every > 0 ? (int)((day - first) / every) : 0;
        var run = new EventRun(row, number, first + number * every);
        return day < run.CloseDay ? run : null;
    }
}
