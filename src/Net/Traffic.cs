namespace Net.Common;

/// <summary>
/// Counts the frames and key exchanges that this process has sent but not yet received. Only meaningful if both ends run in one process, as
/// in tests, whose clock waits for them.
/// </summary>
public static class Traffic
{
    static int underWay;

    public static int UnderWay => Volatile.Read(ref underWay);

    /// <summary>Resets the count, which would otherwise still include messages lost with a closed connection.</summary>
    public static void Forget() => Volatile.Write(ref underWay, 0);

    internal static void Begin() => Interlocked.Increment(ref underWay);
    internal static void End() => Interlocked.Decrement(ref underWay);
}
