using System.Runtime.Intrinsics;

namespace Platform;

/// <summary>A corner as the graphics card takes it. A v of 0 is the texture's bottom row.</summary>
struct Vertex(Vector3 position, Vector2 uv, uint rgba)
{
    public Vector3 Position = position;
    public Vector2 Uv = uv;
    public uint Rgba = rgba;

    public Vertex(Vector3 position, Vector2 uv, Color color) : this(position, uv, Pack(color)) { }

    public static uint Pack(Color color)
    {
        var parts = Vector128.ConvertToInt32Native((Vector4.ClampNative(color.Vector, Vector4.Zero, Vector4.One) * 255 + new Vector4(.5f)).AsVector128());
        return (uint)(parts[0] | parts[1] << 8 | parts[2] << 16 | parts[3] << 24);
    }

    /// <summary>Writes bottom-left, top-left, top-right and bottom-right of the quad that two edges span from a corner.</summary>
    public static void Quad(Span<Vertex> four, Vector3 corner, Vector3 right, Vector3 up, in Rect uv, uint rgba)
    {
        four[3] = new(corner + right, new(uv.X + uv.Width, uv.Y), rgba);
        four[2] = new(corner + right + up, new(uv.X + uv.Width, uv.Y + uv.Height), rgba);
        four[1] = new(corner + up, new(uv.X, uv.Y + uv.Height), rgba);
        four[0] = new(corner, new(uv.X, uv.Y), rgba);
    }
}
