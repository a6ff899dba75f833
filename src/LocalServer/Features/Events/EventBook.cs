namespace LocalServer;

/// <summary>A player's progress in one run of an event.</summary>
sealed class EventProgress
{
    public long StartDay { get; set; }

    /// <summary>
    /// Whether all rewards have been paid. The progress is still kept for a while, because it affects the rankings of others.
    /// </summary>
    public bool IsClosed { get; set; }

    /// <summary>What the player has done on each day of the event, from 1.</summary>
    public Dictionary<int, Dictionary<Deed, long>> Deeds { get; } = [];

    /// <summary>Rewards that the player has received. The keys depend on the kind of event.</summary>
    public HashSet<int> Claimed { get; } = [];

    /// <summary>Other numbers that this kind of event counts, such as exchanges, visits or bought diamonds.</summary>
    public Dictionary<int, long> Counts { get; } = [];

    /// <summary>How many unclaimed rewards the client knows about.</summary>
    public int PrizesTold { get; set; }

    /// <summary>When the player last tried to spin the wheel or to exchange tokens, in milliseconds.</summary>
    public long LastDeal { get; set; }

    public long CountOn(int day, Deed deed) => Deeds.GetValueOrDefault(day)?.GetValueOrDefault(deed) ?? 0;

    public long TotalOf(Deed deed) => Deeds.Values.Sum(day => day.GetValueOrDefault(deed));

    public void Count(int key, long times = 1) => Counts.Increase(key, times);
}

/// <summary>The events in which the player takes part, or has recently done so.</summary>
sealed class EventBook
{
    /// <summary>For each event that opens through the player's own progress, the day on which it did, by the event's row.</summary>
    public Dictionary<int, long> Opened { get; } = [];

    public Dictionary<long, EventProgress> Runs { get; } = [];

    /// <summary>Whether the player takes part in this run.</summary>
    public bool HasJoined(EventRun run) => Runs.ContainsKey(run.Id);
}

static class EventSection
{
    extension(Player player)
    {
        public EventBook Events => player.Section<EventBook>();
    }
}
