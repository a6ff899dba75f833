namespace Platform;

/// <summary>The one source of chance in play, so that a seed repeats a fight.</summary>
public static class Dice
{
    public static void Seed(int seed) { }
    public static int Between(int min, int below) => default;
    public static float Between(float min, float max) => default;
}
