namespace Platform;

/// <summary>The drawn area, in pixels.</summary>
public static class Screen
{
    public static int Width => default;
    public static int Height => default;
    public static Rect SafeArea => default;
    public static float Dpi => default;
}
