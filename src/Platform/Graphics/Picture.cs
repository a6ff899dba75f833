using System.Numerics;

namespace Platform;

/// <summary>Part of a texture: what sprites, icons and frames are.</summary>
public sealed class Picture : Resource
{
    public Picture(Texture texture, Rect? part = null, Vector2? pivot = null, float pixelsPerUnit = 100) { }
    public static Picture White => null!;
    public Texture Texture => null!;
    public Rect Rect => default;
    public Vector2 Pivot => default;
    public float PixelsPerUnit => default;
}

public sealed class PictureAtlas : Resource
{
    public Picture? Find(string name) => default;
}
