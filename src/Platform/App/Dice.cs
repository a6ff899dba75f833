namespace Platform;

/// <summary>Random numbers for fights, so that a seed reproduces them. Decoration may use others.</summary>
public static class Dice
{
    static Random random = new();

    public static void Seed(int seed) => random = new(seed);

    /// <summary>Never returns the second bound, unless both are equal.</summary>
    public static int Between(int min, int below) => min <= below ? random.Next(min, below) : random.Next(below, min) + 1;

    public static float Between(float min, float max) => min + (max - min) * random.NextSingle();
}
