namespace LocalServer;

/// <summary>Repeatable random numbers: the same purpose and numbers give the same result on every machine and in every run.</summary>
static class FixedDice
{
    /// <summary>Changing it changes all neighbours, and what appears on the map.</summary>
    const ulong Seed = 27;

    /// <returns>A number from 0 up to, but not including, 1.</returns>
    public static double Roll(string purpose, params ReadOnlySpan<long> about)
    {
        ulong hash = Seed;
        foreach (char letter in purpose) hash = Mix(hash + letter);
        foreach (long number in about) hash = Mix(hash + (ulong)number);

        const int unusedBits = 11;
        return (hash >> unusedBits) * Math.Pow(2, unusedBits - 64);
    }

    /// <summary>
    /// Returns the index for this turn. Each round goes through all indexes in a new random order, but never starts with the last index of
    /// the previous round. Fewer than three indexes keep their order.
    /// </summary>
    public static int TakeTurns(int count, long turn)
    {
        if (count < 3) return (int)(turn % count);

        int[] order = Shuffled(count, turn / count);
        int last = Shuffled(count, turn / count - 1)[^1];
        if (order[0] == last) (order[0], order[1]) = (order[1], order[0]);
        return order[turn % count];
    }

    static int[] Shuffled(int count, long round) => [.. Enumerable.Range(0, count).OrderBy(index => Roll("order", round, index))];

    /// <summary>Spreads a difference in a single bit to all bits.</summary>
    static ulong Mix(ulong bits)
    {
        bits += 0x9E3779B97F4A7C15;
        bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
        return bits ^ bits >> 31;
    }
}
