namespace UI;

/// <summary>A shared generator of random numbers, which starts with the same seed in every run.</summary>
public static class PseudoRandom
{
    static readonly CongruentialRandom generator = new();

    public static int Seed => generator.Seed;
    public static int Count => generator.Count;

    public static void SetStartKey(int n) => generator.SetStartKey(n);
    public static ulong GetN() => generator.N;
    public static ulong RandomUInt() => generator.RandomUInt();
    public static ulong RandomULong() => generator.RandomULong();
    public static ulong Range(ulong max) => generator.Range(max);
    public static ulong RangeULong(ulong max) => generator.Range(max);
    public static int Range(int min, int max) => (int)generator.Range(min, max);
    public static long RangeULong(long min, long max) => generator.Range(min, max);
}

/// <summary>A linear congruential generator. Its ranges are unbiased and exclude the upper bound.</summary>
public sealed class CongruentialRandom
{
    const ulong M = 1UL << 32;
    const ulong A = (1 << 30) + 113;
    const ulong B = (1 << 23) + 1;

    public int Seed { get; private set; } = 1;

    /// <summary>Number of ranges drawn since the last start key.</summary>
    public int Count { get; private set; }
    public ulong N { get; private set; } = 1;

    public void SetStartKey(int n)
    {
        N = (ulong)n;
        Count = 0;
        Seed = n;
    }

    public ulong RandomUInt() => N = (A * N + B) % M;
    public ulong RandomULong() => RandomUInt() * M + RandomUInt();

    public ulong Range(ulong max)
    {
        Count++;
        var span = max > M ? (UInt128)M * M : M;
        var limit = span / max * max;
        while (true)
        {
            ulong drawn = max > M ? RandomULong() : RandomUInt();
            if (drawn < limit) return drawn % max;
        }
    }

    /// <summary>If the range is empty, logs a warning and returns the lower bound.</summary>
    public long Range(long min, long max)
    {
        if (min < max) return min + (long)Range((ulong)(max - min));

        Log.Warning($"Min({min}) >= Max({max})");
        return min;
    }
}
