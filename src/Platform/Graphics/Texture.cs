using System.Buffers;
using SkiaSharp;

namespace Platform;

/// <summary>
/// Pixels as RGBA bytes, with the bottom row first. It works without a window; changes are uploaded to the graphics card when it is drawn.
/// </summary>
public class Texture : Resource
{
    internal const int JpgQuality = 85;

    const int RowsPerUpload = 64;

    /// <summary>Encodes faster than the default, but the files are larger.</summary>
    static readonly SKPngEncoderOptions quickPng = new(SKPngEncoderFilterFlags.Sub, zLibLevel: 1);

    byte[]? pixels;
    GpuObject? uploaded;
    (int Left, int Bottom, int Right, int Top)? changed;
    (bool Smooth, bool Repeat)? sampling;

    public Texture(int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(width);
        ArgumentOutOfRangeException.ThrowIfNegative(height);
        Width = Math.Max(1, width);
        Height = Math.Max(1, height);
    }

    public int Width { get; }
    public int Height { get; }
    public bool Smooth { get; set; } = true;
    public bool Repeat { get; set; }

    /// <summary>Number of mipmaps, for pictures seen from near and far. Each has half the width and height of the previous one.</summary>
    internal int MipLevels { get; private protected init; }

    internal static Texture White => field = field.Alive ?? Filled(255);

    /// <summary>The pixel format on the graphics card.</summary>
    private protected virtual int Storage => GL.Rgba8;

    byte[] Pixels => pixels ??= new byte[4 * Width * Height];
    SKImageInfo Format => new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    /// <summary>The largest size that fits into the given one and keeps the texture's proportions.</summary>
    public Vector2 SizeWithin(Vector2 room) => new Vector2(Width, Height) * Math.Min(room.X / Width, room.Y / Height);

    /// <summary>Reads a PNG or JPG file. Returns null if it is broken or too large.</summary>
    /// <param name="largestSide">In pixels. Checked before any memory is allocated for the picture.</param>
    public static unsafe Texture? Decode(ReadOnlySpan<byte> file, int largestSide = int.MaxValue)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec == null || Math.Max(codec.Info.Width, codec.Info.Height) > largestSide) return null;
        if ((long)codec.Info.Width * codec.Info.Height > int.MaxValue / 4) return null;

        var texture = new Texture(codec.Info.Width, codec.Info.Height);
        fixed (byte* first = texture.Pixels)
            if (codec.GetPixels(texture.Format, (nint)first) != SKCodecResult.Success) return null;

        texture.FlipRows(texture.Pixels);
        return texture;
    }

    public void SetPixels(ReadOnlySpan<byte> rgba) => SetPixels(0, 0, Width, Height, rgba);

    /// <summary>Changes only the given part.</summary>
    public void SetPixels(int x, int y, int width, int height, ReadOnlySpan<byte> rgba)
    {
        bool isInside = x >= 0 && y >= 0 && x + width <= Width && y + height <= Height;
        if (!isInside || rgba.Length < 4 * width * height)
        {
            throw new ArgumentException(
                $"{rgba.Length} bytes for {width} x {height} at {x}, {y} don't fit a texture of {Width} x {Height}.");
        }

        for (int row = 0; row < height; row++)
            rgba.Slice(4 * width * row, 4 * width).CopyTo(Pixels.AsSpan(4 * ((y + row) * Width + x)));
        var (left, bottom, right, top) = changed ?? (x, y, x, y);
        changed = (Math.Min(left, x), Math.Min(bottom, y), Math.Max(right, x + width), Math.Max(top, y + height));
    }

    /// <summary>Sets all pixels without copying them, so the array must not be changed afterwards.</summary>
    internal void TakePixels(byte[] rgba)
    {
        pixels = rgba;
        changed = (0, 0, Width, Height);
    }

    public virtual void GetPixels(Span<byte> rgba) => Pixels.CopyTo(rgba);

    /// <summary>Returns the picture as a PNG or JPG file.</summary>
    public unsafe byte[] Encode(bool jpg = false)
    {
        byte[] rgba = GC.AllocateUninitializedArray<byte>(4 * Width * Height);
        GetPixels(rgba);
        FlipRows(rgba);
        fixed (byte* first = rgba)
        {
            using var picture = new SKPixmap(Format, (nint)first);
            using var file = jpg ? picture.Encode(SKEncodedImageFormat.Jpeg, JpgQuality) : picture.Encode(quickPng);
            return file!.ToArray();
        }
    }

    /// <summary>Binds the texture, uploads any changes, and returns its OpenGL name.</summary>
    internal unsafe int Bind(int unit)
    {
        bool fresh = uploaded == null;
        uploaded ??= GpuObject.Texture();
        GL.ActiveTexture(GL.Texture0 + unit);
        GL.BindTexture(GL.Texture2D, uploaded.Id);
        if (fresh) AllocateStorage();
        UploadChanges(fresh);
        if (sampling != (Smooth, Repeat)) SetSampling();
        return uploaded.Id;
    }

    internal override void ReleaseResources()
    {
        GpuObject.Free(ref uploaded);
        pixels = null;
        sampling = null;
    }

    /// <param name="fresh">True if the texture was only just created on the graphics card, so its content is undefined.</param>
    private protected virtual void UploadChanges(bool fresh)
    {
        if (fresh) changed = (0, 0, Width, Height);
        if (changed is not var (left, bottom, right, top)) return;

        var part = pixels == null ? [] : pixels.AsSpan(4 * (bottom * Width + left));
        Upload(left, bottom, right - left, top - bottom, part, rowBytes: 4 * Width);
        changed = null;
    }

    /// <summary>Premultiplies and uploads an area of the bound texture, in strips, which avoids a second copy of the whole area.</summary>
    /// <param name="straight">The pixels without premultiplied alpha; empty for transparent ones.</param>
    private protected static unsafe void Upload(int x, int y, int width, int height, ReadOnlySpan<byte> straight, int rowBytes)
    {
        byte[] buffer = ArrayPool<byte>.Shared.Rent(4 * width * Math.Min(height, RowsPerUpload));
        if (straight.IsEmpty) Array.Clear(buffer);
        fixed (byte* from = straight, to = buffer)
        {
            for (int row = 0; row < height; row += RowsPerUpload)
            {
                int rows = Math.Min(RowsPerUpload, height - row);
                if (from != null) Premultiply(from + row * rowBytes, rowBytes, to, 4 * width, width, rows);
                GL.TexSubImage2D(GL.Texture2D, 0, x, y + row, width, rows, GL.Rgba, GL.UnsignedByte, to);
            }
        }

        ArrayPool<byte>.Shared.Return(buffer);
    }

    /// <param name="fromRow">Number of bytes from one row of the source to the next.</param>
    /// <param name="toRow">The same for the target.</param>
    private protected static unsafe void Premultiply(byte* from, int fromRow, byte* to, int toRow, int width, int height)
    {
        var format = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var straight = new SKPixmap(format, (nint)from, fromRow);
        straight.ReadPixels(format.WithAlphaType(SKAlphaType.Premul), (nint)to, toRow);
    }

    static Texture Filled(byte value)
    {
        var texture = new Texture(1, 1);
        texture.SetPixels([value, value, value, value]);
        return texture;
    }

    /// <summary>Allocates memory on the graphics card for the bound texture and its mipmaps.</summary>
    unsafe void AllocateStorage()
    {
        for (int level = 0; level <= MipLevels; level++)
            GL.TexImage2D(GL.Texture2D, level, Storage, Width >> level, Height >> level, 0, GL.Rgba, GL.UnsignedByte, null);
        if (MipLevels > 0) GL.TexParameteri(GL.Texture2D, GL.MaxLevel, MipLevels);
    }

    unsafe void SetSampling()
    {
        sampling = (Smooth, Repeat);
        int filter = Smooth ? GL.Linear : GL.Nearest;
        int wrap = Repeat ? GL.Repeat : GL.ClampToEdge;
        GL.TexParameteri(GL.Texture2D, GL.MinFilter, MipLevels > 0 ? GL.LinearMipmapLinear : filter);
        GL.TexParameteri(GL.Texture2D, GL.MagFilter, filter);
        GL.TexParameteri(GL.Texture2D, GL.WrapS, wrap);
        GL.TexParameteri(GL.Texture2D, GL.WrapT, wrap);
    }

    void FlipRows(Span<byte> rgba)
    {
        int length = 4 * Width;
        byte[] spare = new byte[length];
        for (int row = 0; row < Height / 2; row++)
        {
            var lower = rgba.Slice(row * length, length);
            var upper = rgba.Slice((Height - 1 - row) * length, length);
            lower.CopyTo(spare);
            upper.CopyTo(lower);
            spare.CopyTo(upper);
        }
    }
}
