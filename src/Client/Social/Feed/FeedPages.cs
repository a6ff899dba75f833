namespace Logic;

/// <summary>Which page of a list was asked for: the newest, or the next older one.</summary>
public enum PullTimming { Invalid, Latest, History }

/// <summary>A list that grows page by page. All pages come newest first.</summary>
/// <param name="hasOldestFirst">The list is kept the other way round.</param>
sealed class FeedPages<T>(bool hasOldestFirst = false)
{
    /// <summary>
    /// In ticks. The server's clock may be a little ahead, and what the player has just written must be in the newest page.
    /// </summary>
    const long Ahead = 10 * TimeSpan.TicksPerSecond;

    /// <summary>Answers don't say which page they bring, but they come in order.</summary>
    readonly Queue<PullTimming> asked = [];

    long? next;

    public List<T> Items { get; } = [];

    /// <returns>The pull point to send, in ticks.</returns>
    public long Ask(PullTimming page)
    {
        // What is older can't be told before all that is on its way has come, so that answer won't count.
        bool isTooEarly = page == PullTimming.History && asked.Count > 0;
        asked.Enqueue(isTooEarly ? PullTimming.Invalid : page);
        return page == PullTimming.History && next is { } point ? point : GameTime.UtcTicks + Ahead;
    }

    /// <summary>Takes the page that was asked for, and says which that was. Null is a failure.</summary>
    public PullTimming Take(IReadOnlyList<T>? page, long nextPoint)
    {
        var taken = asked.Count > 0 ? asked.Dequeue() : PullTimming.Invalid;
        if (page == null || taken == PullTimming.Invalid) return PullTimming.Invalid;

        next = nextPoint;
        if (taken == PullTimming.Latest) Items.Clear();
        if (hasOldestFirst)
            Items.InsertRange(0, page.Reverse());
        else
            Items.AddRange(page);
        return taken;
    }

    /// <summary>Called when the connection has come back. What was asked before stays without an answer.</summary>
    public void ForgetAsked() => asked.Clear();
}
