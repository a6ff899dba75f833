namespace LocalServer;

/// <summary>Clients read the lists of the feed page by page, the latest entries first. They say in ticks where a page begins.</summary>
static class FeedPage
{
    const int LongestPage = 20;

    /// <summary>In milliseconds. The latest page may begin at the end of time.</summary>
    public static long StartOf(long ticks) => ticks >= DateTime.MaxValue.Ticks
        ? long.MaxValue
        : (Math.Max(ticks, DateTime.UnixEpoch.Ticks) - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;

    /// <param name="wanted">How many entries the client asks for.</param>
    /// <param name="start">In ticks: where the client lets this page begin.</param>
    /// <returns>The page, and where the next one begins, in ticks.</returns>
    public static (T[] Entries, long Next) Cut<T>(IEnumerable<T> latestFirst, long wanted, long start, Func<T, long> timeOf)
    {
        T[] entries = [.. latestFirst.Take((int)Math.Clamp(wanted, 1, LongestPage))];
        return (entries, entries is [.., var oldest] ? TicksAt(timeOf(oldest)) : start);
    }

    static long TicksAt(long milliseconds) => DateTime.UnixEpoch.Ticks + milliseconds * TimeSpan.TicksPerMillisecond;
}
