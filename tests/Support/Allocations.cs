namespace Testing;

public static class Allocations
{
    /// <summary>
    /// Returns the smallest number of bytes that this thread allocates in one of several identical rounds. That is what the work itself
    /// needs each time, without the occasional allocations of the runtime.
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
