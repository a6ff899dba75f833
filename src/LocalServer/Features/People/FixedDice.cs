namespace LocalServer;

/// <summary>Chance that repeats: the same purpose and numbers roll the same on every machine and in every run.</summary>
static class FixedDice
{
    /// <summary>One of forty that were tried: even whoever wins all stages in one go has ten neighbours ahead until the last.</summary>
    const ulong Seed = 27;

    /// <returns>From 0 to 1, without 1.</returns>
    public static double Roll(string purpose, params ReadOnlySpan<long> about)
    {
        ulong hash = Seed;
        foreach (char letter in purpose) hash = Mix(hash + letter);
        foreach (long number in about) hash = Mix(hash + (ulong)number);

        const int unusedBits = 11;
        return (hash >> unusedBits) * Math.Pow(2, unusedBits - 64);
    }

    /// <summary>Goes through that many things, shuffles them and begins again, never with the one that was last.</summary>
    public static int TakeTurns(int count, long turn)
    {
        if (count < 3) return (int)(turn % count);

        int[] order = Shuffled(count, turn / count);
        int last = Shuffled(count, turn / count - 1)[^1];
        if (order[0] == last) (order[0], order[1]) = (order[1], order[0]);
        return order[turn % count];
    }

    static int[] Shuffled(int count, long round) => [.. Enumerable.Range(0, count).OrderBy(index => Roll("order", round, index))];

    /// <summary>Spreads a difference of one bit over all bits.</summary>
    static ulong Mix(ulong bits)
    {
        bits += 0x9E3779B97F4A7C15;
        bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
        return bits ^ bits >> 31;
    }
}
