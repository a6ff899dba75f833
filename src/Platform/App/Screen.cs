namespace Platform;

/// <summary>
/// The area that the game draws, in pixels from its bottom-left corner. By default, it has the window's shape, as long as that is between
/// 9:16 and <see cref="MaxAspect"/>. Otherwise the window shows a margin, which isn't part of the screen.
/// </summary>
public static class Screen
{
    internal const int DesignWidth = 1080, DesignHeight = 1920;

    /// <summary>
    /// Ratio of width to height. The widest screen is a window that fills a 16:9 desktop, minus its title bar and a taskbar.
    /// </summary>
    internal const float MinAspect = (float)DesignWidth / DesignHeight, MaxAspect = 1.95f;

    /// <summary>Ratio of width to height.</summary>
    const float WideAspect = 5 / 4f;

    public static int Width { get; private set; } = DesignWidth;
    public static int Height { get; private set; } = DesignHeight;
    public static Rect SafeArea => new(0, 0, Width, Height);

    /// <summary>The size in design units. The height is always the same.</summary>
    public static Vector2 Units => new((float)DesignHeight * Width / Height, DesignHeight);

    /// <summary>Whether there is room for two windows side by side, and for buttons beside the menu.</summary>
    public static bool IsWide => Width >= WideAspect * Height;

    /// <summary>Room on either side of the column that most windows occupy, in design units.</summary>
    public static float SideMargin => Math.Max(0, (Units.X - DesignWidth) / 2);

    /// <summary>
    /// How much wider than that column the area between the wings is, in design units, so that pages can be shown side by side.
    /// </summary>
    public static float ExtraWidth { get; set; }

    /// <summary>Maximum length of the shorter side in pixels. In a larger window, the picture is scaled up.</summary>
    public static int MaxShortSide { get; set; } = int.MaxValue;

    internal static Vector2 Size => new(Width, Height);

    /// <summary>The texture that the window shows. Cameras without a target of their own draw to it.</summary>
    internal static RenderTexture Picture
    {
        get
        {
            if (field != null && (field.Width, field.Height) == (Width, Height)) return field;

            field?.DestroyNow();
            return field = new(Width, Height, depthBits: 24);
        }
    }

    /// <summary>The screen size for which pictures are rasterised. It doesn't change while the window is being resized.</summary>
    internal static Vector2 RasterSize { get; private set; }

    internal static void Resize(int width, int height)
    {
        Width = width;
        Height = height;
        RasterSize = new(width, height);
    }

    /// <summary>The number of pixels drawn for a window of that size.</summary>
    public static (int Width, int Height) RenderSize(float width, float height)
    {
        float share = Math.Min(1, MaxShortSide / Math.Min(width, height));
        return ((int)MathF.Round(width * share), (int)MathF.Round(height * share));
    }

    internal static void Fill(Vector2 window)
    {
        var (width, height) = RenderSize(window.X, window.Y);
        Resize(width, height);
    }

    /// <summary>Adopts a new shape at once but keeps the height in pixels, so that most pictures needn't be rasterised again.</summary>
    internal static void Reshape(Vector2 size) => Width = (int)MathF.Round(Height * size.X / size.Y);
}
