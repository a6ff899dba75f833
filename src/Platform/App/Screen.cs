namespace Platform;

/// <summary>The drawn area, in pixels, from its bottom-left corner. The bars beside it in a window of another shape don't count.</summary>
public static class Screen
{
    internal const int DesignWidth = 1080, DesignHeight = 1920;

    public static int Width { get; private set; } = DesignWidth;
    public static int Height { get; private set; } = DesignHeight;
    public static Rect SafeArea => new(0, 0, Width, Height);

    internal static Vector2 Size => new(Width, Height);

    /// <summary>What the cameras draw into, and the window shows.</summary>
    internal static RenderTexture Picture
    {
        get
        {
            if (field != null && (field.Width, field.Height) == (Width, Height)) return field;

            field?.DestroyNow();
            return field = new(Width, Height, depthBits: 24);
        }
    }

    internal static void Resize(int width, int height) => (Width, Height) = (width, height);
}
