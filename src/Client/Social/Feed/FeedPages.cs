namespace Logic;

/// <summary>Which page of a list was requested: the newest or the next older one.</summary>
public enum PullTimming { Invalid, Latest, History }

/// <summary>A list that is loaded page by page. Each page is sorted from newest to oldest.</summary>
/// <param name="hasOldestFirst">Whether the list itself is sorted from oldest to newest.</param>
sealed class FeedPages<T>(bool hasOldestFirst = false)
{
    /// <summary>
    /// In ticks. The server's clock may be slightly ahead, and the newest page must include what the player has just written.
    /// </summary>
    const long ClockTolerance = 10 * TimeSpan.TicksPerSecond;

    /// <summary>The requested pages. Answers don't identify their page, but arrive in order.</summary>
    readonly Queue<PullTimming> requested = [];

    long? next;

    public List<T> Items { get; } = [];

    /// <returns>The pull point for the request, in ticks.</returns>
    public long Ask(PullTimming page)
    {
        // The start of the next older page isn't known while other pages are pending, so ignore that answer.
        bool isTooEarly = page == PullTimming.History && requested.Count > 0;
        requested.Enqueue(isTooEarly ? PullTimming.Invalid : page);
        return page == PullTimming.History && next is { } point ? point : GameTime.UtcTicks + ClockTolerance;
    }

    /// <summary>Stores the answer to a request, and returns which page it was; Invalid if the answer is ignored.</summary>
    /// <param name="page">Null if the request failed.</param>
    public PullTimming Take(IReadOnlyList<T>? page, long nextPoint)
    {
        var timing = requested.Count > 0 ? requested.Dequeue() : PullTimming.Invalid;
        if (page == null || timing == PullTimming.Invalid) return PullTimming.Invalid;

        next = nextPoint;
        if (timing == PullTimming.Latest) Items.Clear();
        if (hasOldestFirst)
            Items.InsertRange(0, page.Reverse());
        else
            Items.AddRange(page);
        return timing;
    }

    public void ClearRequests() => requested.Clear();
}
