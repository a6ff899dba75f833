using Cfg;

namespace LocalServer;

/// <summary>
/// Says what is on. It follows from the day, the server's first day and the player's stage alone: nothing is started or stopped, and a
/// server that was off for a month is right at once.
/// </summary>
sealed class EventCalendarFeature(World world, TableSet tables)
{
    const int OwnRoad = 1;

    /// <summary>The server's first day, counted as in <see cref="Player.Day"/>.</summary>
    public long FirstDay => (world.Shared.Peek<Opening>().Milliseconds ?? world.NowMilliseconds) / TimeSpan.MillisecondsPerDay;

    /// <summary>The player's events on that day, in the order of their tabs.</summary>
    public IEnumerable<EventRun> On(Player player, long day) => tables.All<CActvOnline>()
        .Where(row => IsOpen(player, row))
        .OrderByDescending(row => row.Order)
        .Select(row => RunOn(player, row, day))
        .OfType<EventRun>();

    public IEnumerable<EventRun> Today(Player player) => On(player, player.Day);

    /// <summary>The run with that id, if it is on for the player.</summary>
    public EventRun? Find(Player player, long id, EventKind kind) => Today(player).FirstOrDefault(run => run.Id == id && run.Kind == kind);

    /// <summary>A run that the player has taken part in; null when its event is no more.</summary>
    public EventRun? Recall(long id, EventProgress progress) =>
        tables.Find<CActvOnline>(EventRun.RowOf(id)) is { } row ? new(row, EventRun.NumberOf(id), progress.StartDay) : null;

    /// <summary>Writes down which events of the player's own road begin today.</summary>
    public void Open(Player player)
    {
        foreach (var row in tables.All<CActvOnline>())
        {
            if (row.TriggerType == OwnRoad && IsOpen(player, row))
                player.Events.Opened.TryAdd(row.Id, player.Day);
        }
    }

    /// <summary>
    /// Whether it began on the player's own road on an earlier day, and has been over for so long that nothing is known of it. It doesn't
    /// come back when its row says now that it lasts longer.
    /// </summary>
    public static bool IsForgotten(Player player, EventRun run) =>
        run is { Row.TriggerType: OwnRoad, Number: 0 } && run.StartDay < player.Day && !player.Events.Has(run);

    /// <summary>
    /// Whether the player has come to it today, on his own road. Then all that he has done since midnight counts, but not what a head start
    /// has done for him.
    /// </summary>
    public static bool HasJustOpened(Player player, EventRun run) =>
        run is { Row.TriggerType: OwnRoad, Number: 0 } && run.StartDay == player.Day && player.Session != null;

    static bool IsOpen(Player player, CActvOnline row) =>
        player.Progress.Stage > row.LevelVal && player.Techs.CastleLevel >= row.LevelShowup;

    EventRun? RunOn(Player player, CActvOnline row, long day)
    {
        long first = row.TriggerType == OwnRoad
            ? player.Events.Opened.GetValueOrDefault(row.Id, player.Day)
            : FirstDay + int.Parse(row.TriggerVal);
        if (day < first) return null;

        int every = int.Parse(row.TriggerRept);
        int number = every > 0 ? (int)((day - first) / every) : 0;
        var run = new EventRun(row, number, first + number * every);
        return day < run.CloseDay ? run : null;
    }
}
