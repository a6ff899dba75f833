namespace LocalServer;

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
