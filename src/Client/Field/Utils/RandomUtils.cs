namespace Game.Utils;

public static class RandomUtils
{
    public static float Range(float min, float max) => Dice.Between(min, max);

    /// <summary><paramref name="max"/> is exclusive, unless it equals <paramref name="min"/>.</summary>
    public static int Range(int min, int max) => Dice.Between(min, max);

    /// <summary>Whether a random number between the limits is at most <paramref name="range"/>.</summary>
    public static bool IsInRandomRange(float min, float max, float range) => range >= Range(min, max);

    /// <inheritdoc cref="IsInRandomRange(float, float, float)"/>
    public static bool IsInRandomRange(int min, int max, int range) => range >= Range(min, max);

    /// <summary>Returns a random element; the default value if there is none. Uses no random number for a single element.</summary>
    public static T? RandomOne<T>(IReadOnlyList<T>? list) => list switch
    {
        null or [] => default,
        [var only] => only,
        _ => list[Range(0, list.Count)],
    };
}
