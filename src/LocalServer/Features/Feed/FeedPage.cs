namespace LocalServer;

/// <summary>Clients read the lists of the feed page by page, latest entries first. They specify the start of a page in ticks.</summary>
static class FeedPage
{
    const int MaxPageSize = 20;

    /// <summary>Converts the start of a page to milliseconds. The maximum date and anything after it stand for the latest page.</summary>
    public static long StartOf(long ticks) => ticks >= DateTime.MaxValue.Ticks
        ? long.MaxValue
        : (Math.Max(ticks, DateTime.UnixEpoch.Ticks) - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;

    /// <param name="requestedCount">Number of entries that the client asks for.</param>
    /// <param name="start">Start of this page as sent by the client, in ticks.</param>
    /// <returns>The page, and the start of the next one in ticks.</returns>
    public static (T[] Entries, long Next) GetPage<T>(IEnumerable<T> latestFirst, long requestedCount, long start, Func<T, long> timeOf)
    {
        T[] entries = [.. latestFirst.Take((int)Math.Clamp(requestedCount, 1, MaxPageSize))];
        return (entries, entries is [.., var oldest] ? TicksAt(timeOf(oldest)) : start);
    }

    static long TicksAt(long milliseconds) => DateTime.UnixEpoch.Ticks + milliseconds * TimeSpan.TicksPerMillisecond;
}
