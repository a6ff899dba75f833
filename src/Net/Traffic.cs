namespace Net.Common;

/// <summary>
/// Counts the frames, chat elements and attempts to connect over TCP that are still under way. Only meaningful if both ends run in one
/// process, as in tests, whose clock waits for them.
/// </summary>
public static class Traffic
{
    static int inFlight;

    public static int InFlight => Volatile.Read(ref inFlight);

    /// <summary>Resets the count, which would otherwise still include messages lost with a closed connection.</summary>
    public static void Reset() => Volatile.Write(ref inFlight, 0);

    internal static void Begin() => Interlocked.Increment(ref inFlight);
    internal static void End() => Interlocked.Decrement(ref inFlight);
}
