using System.Runtime.InteropServices;
using SkiaSharp;

namespace Platform;

/// <summary>RGBA without premultiplied alpha, with the bottom row first.</summary>
sealed class Pixels(int width, int height)
{
    const uint Alpha = 0xFF000000;

    public int Width => width;
    public int Height => height;
    public byte[] Rgba { get; } = new byte[width * height * 4];

    Span<uint> All => MemoryMarshal.Cast<byte, uint>(Rgba.AsSpan());

    /// <summary>On the canvas, the y axis points down.</summary>
    public static unsafe Pixels Draw(int width, int height, Action<SKCanvas> paint)
    {
        var format = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(format);
        surface.Canvas.Clear();
        surface.Canvas.Scale(1, -1, 0, height / 2f);
        paint(surface.Canvas);

        var pixels = new Pixels(width, height);
        fixed (byte* into = pixels.Rgba) surface.ReadPixels(format.WithAlphaType(SKAlphaType.Unpremul), (nint)into, width * 4, 0, 0);
        pixels.Bleed();
        return pixels;
    }

    public Texture ToTexture()
    {
        var texture = new Texture(width, height) { Smooth = true };
        texture.SetPixels(Rgba);
        return texture;
    }

    /// <summary>
    /// Returns a copy with its outermost pixels repeated around it, so that filtering never picks up a neighbour on a shared page.
    /// </summary>
    public Pixels Framed()
    {
        var framed = new Pixels(width + 2, height + 2);
        for (int y = 0; y < framed.Height; y++)
        {
            var from = All.Slice(Math.Clamp(y - 1, 0, height - 1) * width, width);
            var to = framed.All.Slice(y * framed.Width, framed.Width);
            from.CopyTo(to[1..]);
            to[0] = from[0];
            to[^1] = from[^1];
        }

        return framed;
    }

    // Transparent pixels beside a shape take its colour. Otherwise, scaling the picture without premultiplied alpha, as for an icon, would
    // draw a dark line around every shape.
    void Bleed()
    {
        var all = All;
        ReadOnlySpan<int> neighbours = [-1, 1, -width, width, -width - 1, -width + 1, width - 1, width + 1];
        for (int i = 0; i < all.Length; i++)
        {
            if (all[i] != 0) continue;

            foreach (int step in neighbours)
            {
                if ((uint)(i + step) >= all.Length || (all[i + step] & Alpha) == 0) continue;

                all[i] = all[i + step] & ~Alpha;
                break;
            }
        }
    }
}
