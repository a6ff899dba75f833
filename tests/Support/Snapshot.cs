namespace Testing;

/// <summary>A picture whose pixels can be read.</summary>
public sealed class Snapshot
{
    readonly byte[] rgba;
    readonly int width;

    public Snapshot(Texture texture)
    {
        width = texture.Width;
        rgba = new byte[4 * texture.Width * texture.Height];
        texture.GetPixels(rgba);
    }

    /// <summary>Takes a picture of the screen. Needs a stage with a window.</summary>
    public static Snapshot OfScreen() => new(Host.TakeScreenshot());

    /// <summary>The colour at a point as "RRGGBB". The origin is the bottom-left corner.</summary>
    public string this[float x, float y] => Convert.ToHexString(rgba, 4 * ((int)y * width + (int)x), 3);

    public string this[Vector2 point] => this[point.X, point.Y];
}
