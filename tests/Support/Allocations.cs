namespace Testing;

public static class Allocations
{
    /// <summary>
    /// The bytes that this thread takes in the thriftiest of several equal rounds: what the work itself needs each time, without what the
    /// runtime adds once in a while.
    /// </summary>
    public static long Least(Action round)
    {
        long least = long.MaxValue;
        for (int i = 0; i < 5 && least > 0; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            round();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }

        return least;
    }
}
