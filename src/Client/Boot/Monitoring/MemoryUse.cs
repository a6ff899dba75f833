namespace Script.Logo;

/// <summary>What the process holds, in bytes.</summary>
static class MemoryUse
{
    /// <summary>Everything, pictures and sounds included.</summary>
    public static long Allocated => Environment.WorkingSet;

    /// <summary>What the managed heap has taken from the system.</summary>
    public static long Heap => GC.GetGCMemoryInfo().TotalCommittedBytes;

    /// <summary>The heap as the last collection left it.</summary>
    public static long Survived => GC.GetGCMemoryInfo().HeapSizeBytes;

    /// <summary>Objects, alive or not yet collected.</summary>
    public static long Objects => GC.GetTotalMemory(forceFullCollection: false);

    public static long Unused => Math.Max(0, Heap - Objects);

    public static string Megabytes(long bytes) => FormattableString.Invariant($"{bytes / 1024.0 / 1024:F2}");
}
