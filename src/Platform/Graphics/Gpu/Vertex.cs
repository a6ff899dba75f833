using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Platform;

/// <summary>A vertex in the format of the graphics card. A v of 0 is the bottom row of the texture.</summary>
struct Vertex(Vector3 position, Vector2 uv, uint rgba)
{
    public Vector3 Position = position;
    public Vector2 Uv = uv;
    public uint Rgba = rgba;

    public Vertex(Vector3 position, Vector2 uv, Color color) : this(position, uv, Pack(color)) { }

    public static uint Pack(Color color)
    {
        var scaled = Vector4.ClampNative(color.Vector, Vector4.Zero, Vector4.One) * 255 + new Vector4(.5f);
        var parts = Vector128.ConvertToInt32Native(scaled.AsVector128());
        return (uint)(parts[0] | parts[1] << 8 | parts[2] << 16 | parts[3] << 24);
    }

    /// <summary>Writes the vertices of a quad, given by a corner and two edges: bottom-left, top-left, top-right, bottom-right.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Quad(Span<Vertex> four, Vector3 corner, Vector3 right, Vector3 up, in Rect uv, uint rgba)
    {
        // Position and u are adjacent in memory, as are v and colour, so each vertex takes two stores.
        var left = new Vector4(corner, uv.X);
        var across = new Vector4(right, uv.Width);
        var upward = new Vector4(up, 0);
        ulong bottom = (ulong)rgba << 32 | BitConverter.SingleToUInt32Bits(uv.Y);
        ulong top = (ulong)rgba << 32 | BitConverter.SingleToUInt32Bits(uv.Y + uv.Height);
        four = four[..4];
        four[0].Write(left, bottom);
        four[1].Write(left + upward, top);
        four[2].Write(left + across + upward, top);
        four[3].Write(left + across, bottom);
    }

    void Write(Vector4 positionAndU, ulong vAndColor)
    {
        Unsafe.As<Vector3, Vector4>(ref Position) = positionAndU;
        Unsafe.As<float, ulong>(ref Uv.Y) = vAndColor;
    }
}
