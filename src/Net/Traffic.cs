namespace Net.Common;

/// <summary>
/// Counts the frames and key exchanges that this process has begun and not yet seen arrive. That means something where both ends are in
/// one process: a test's clock waits for them.
/// </summary>
public static class Traffic
{
    static int underWay;

    public static int UnderWay => Volatile.Read(ref underWay);

    /// <summary>Gives up on what was lost with a connection.</summary>
    public static void Forget() => Volatile.Write(ref underWay, 0);

    internal static void Begin() => Interlocked.Increment(ref underWay);
    internal static void End() => Interlocked.Decrement(ref underWay);
}
