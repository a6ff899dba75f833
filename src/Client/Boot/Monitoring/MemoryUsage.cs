namespace Script.Logo;

/// <summary>Memory use of the process, in bytes.</summary>
static class MemoryUsage
{
    /// <summary>Physical memory used by the whole process, not only by managed objects.</summary>
    public static long WorkingSet => Environment.WorkingSet;

    /// <summary>Memory committed for the managed heap at the last garbage collection.</summary>
    public static long Heap => GC.GetGCMemoryInfo().TotalCommittedBytes;

    /// <summary>Size of the managed heap after the last garbage collection.</summary>
    public static long HeapAfterCollection => GC.GetGCMemoryInfo().HeapSizeBytes;

    /// <summary>Managed objects, including those that haven't been collected yet.</summary>
    public static long Objects => GC.GetTotalMemory(forceFullCollection: false);

    public static long Unused => Math.Max(0, Heap - Objects);

    public static string FormatMegabytes(long bytes) => FormattableString.Invariant($"{bytes / 1024.0 / 1024:F2}");
}
