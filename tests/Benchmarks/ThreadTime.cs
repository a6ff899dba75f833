using System.Runtime.InteropServices;

namespace Benchmarks;

static class ThreadTime
{
    const int ThreadCpuClock = 3;

    /// <summary>
    /// Milliseconds of processor time that this thread has used, so that other programs don't count. Only available on Linux; 0 elsewhere.
    /// </summary>
    public static double Now
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return 0;

            _ = clock_gettime(ThreadCpuClock, out var time);
            return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
        }
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out Time time);

    readonly record struct Time(long Seconds, long Nanoseconds);
}
