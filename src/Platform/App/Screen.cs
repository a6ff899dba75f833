namespace Platform;

/// <summary>
/// The drawn area, in pixels, from its bottom-left corner. It has the window's shape, from 9:16 up to the widest; what lies beside it in a
/// window of another shape doesn't count.
/// </summary>
public static class Screen
{
    internal const int DesignWidth = 1080, DesignHeight = 1920;

    /// <summary>Width to height. The widest is a window that fills a desktop of 16:9, less its title and a bar.</summary>
    internal const float Narrowest = (float)DesignWidth / DesignHeight, Widest = 1.95f;

    /// <summary>Width to height.</summary>
    const float Wide = 5 / 4f;

    public static int Width { get; private set; } = DesignWidth;
    public static int Height { get; private set; } = DesignHeight;
    public static Rect SafeArea => new(0, 0, Width, Height);

    /// <summary>The size in units of the design. The height is always the same number of them.</summary>
    public static Vector2 Units => new((float)DesignHeight * Width / Height, DesignHeight);

    /// <summary>Two windows have room side by side, and buttons beside the menu.</summary>
    public static bool IsWide => Width >= Wide * Height;

    /// <summary>What a wide screen shows at each side of the column in which most windows stand, in units of the design.</summary>
    public static float SideRoom => Math.Max(0, (Units.X - DesignWidth) / 2);

    /// <summary>
    /// How much wider than that column the room between the wings is, in units of the design: pages may stand side by side.
    /// </summary>
    public static float ExtraWidth { get; set; }

    /// <summary>How many pixels the shorter side may have. In a larger window the picture is stretched.</summary>
    public static int MostPixels { get; set; } = int.MaxValue;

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

    /// <summary>The size for which pictures are drawn.</summary>
    internal static Vector2 SharpSize { get; private set; }

    internal static void Resize(int width, int height)
    {
        Width = width;
        Height = height;
        SharpSize = new(width, height);
    }

    /// <summary>The pixels with which a window of that size is drawn.</summary>
    public static (int Width, int Height) DrawnSize(float width, float height)
    {
        float share = Math.Min(1, MostPixels / Math.Min(width, height));
        return ((int)MathF.Round(width * share), (int)MathF.Round(height * share));
    }

    internal static void Fill(Vector2 window)
    {
        var (width, height) = DrawnSize(window.X, window.Y);
        Resize(width, height);
    }

    /// <summary>Takes a shape at once, without more pixels in height, so that all pictures stay as they are.</summary>
    internal static void Reshape(Vector2 size) => Width = (int)MathF.Round(Height * size.X / size.Y);
}
