using System.Buffers;
using SkiaSharp;

namespace Platform;

/// <summary>
/// Pixels as RGBA bytes, rows from the bottom. It needs no window; what changed goes to the graphics card when it is drawn.
/// </summary>
public class Texture : Resource
{
    /// <summary>In pixels, of each side of a picture that players share. A small file can hold a vast one.</summary>
    public const int LargestShared = 4096;

    const int JpgQuality = 85;
    const int RowsPerUpload = 64;

    /// <summary>Makes files that are a fifth larger than by default, and saved in half the time.</summary>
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

    /// <summary>How many smaller copies are kept, each half as large, for pictures that are seen from near and far.</summary>
    internal int SmallerCopies { get; private protected init; }

    internal static Texture White => field = field.Alive ?? Filled(255);

    /// <summary>How the graphics card keeps a pixel.</summary>
    private protected virtual int Storage => GL.Rgba8;

    byte[] Pixels => pixels ??= new byte[4 * Width * Height];
    SKImageInfo Format => new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    /// <summary>The size at which the picture fills a room in its own proportions.</summary>
    public Vector2 SizeWithin(Vector2 room) => new Vector2(Width, Height) * Math.Min(room.X / Width, room.Y / Height);

    /// <summary>Reads a PNG or JPG file; a broken one gives null.</summary>
    /// <param name="largestSide">A larger picture gives null too, before any room is made for it.</param>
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

    /// <summary>Whether a PNG or JPG file is small enough to be shared, as far as its beginning tells.</summary>
    public static bool CanBeShared(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        return codec != null && Math.Max(codec.Info.Width, codec.Info.Height) <= LargestShared;
    }

    /// <summary>A photo as a smaller JPG file, upright as its camera was held; null for a broken one. It never grows.</summary>
    /// <param name="isCut">Whether the picture fills the whole size, and what sticks out is cut off.</param>
    public static byte[]? Shrink(byte[] file, int width, int height, bool isCut)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        using var photo = codec == null ? null : SKBitmap.Decode(codec);
        if (photo == null) return null;

        int quarters = QuartersToUpright(codec!.EncodedOrigin);
        bool isTurned = quarters % 2 == 1;
        float across = isTurned ? photo.Height : photo.Width;
        float down = isTurned ? photo.Width : photo.Height;
        float scale = isCut
            ? Math.Max(width / across, height / down)
            : Math.Min(1, Math.Min(width / across, height / down));
        var size = isCut ? new SKSizeI(width, height) : new(Scaled(across), Scaled(down));

        // Any thread may do this: no graphics card is needed.
        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.White);
        canvas.Translate(size.Width / 2f, size.Height / 2f);
        canvas.Scale(scale);
        canvas.RotateDegrees(90 * quarters);
        using var picture = SKImage.FromBitmap(photo);
        canvas.DrawImage(picture, -photo.Width / 2f, -photo.Height / 2f, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var shrunk = surface.Snapshot();
        return shrunk.Encode(SKEncodedImageFormat.Jpeg, JpgQuality).ToArray();

        int Scaled(float side) => Math.Max(1, (int)(side * scale));
    }

    public void SetPixels(ReadOnlySpan<byte> rgba) => SetPixels(0, 0, Width, Height, rgba);

    /// <summary>Changes only that part.</summary>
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

    /// <summary>Sets all pixels without a copy: nobody may change the array from now on.</summary>
    internal void TakePixels(byte[] rgba)
    {
        pixels = rgba;
        changed = (0, 0, Width, Height);
    }

    public virtual void GetPixels(Span<byte> rgba) => Pixels.CopyTo(rgba);

    /// <summary>The picture as a PNG file, or a JPG one.</summary>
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

    /// <summary>Brings the copy on the graphics card up to date, and gives its name there.</summary>
    internal unsafe int Bind(int unit)
    {
        bool fresh = uploaded == null;
        uploaded ??= GpuObject.Texture();
        GL.ActiveTexture(GL.Texture0 + unit);
        GL.BindTexture(GL.Texture2D, uploaded.Id);
        if (fresh) MakeRoom();
        UploadChanges(fresh);
        if (sampling != (Smooth, Repeat)) SetSampling();
        return uploaded.Id;
    }

    internal override void Vanish()
    {
        GpuObject.Free(ref uploaded);
        pixels = null;
        sampling = null;
    }

    /// <param name="fresh">The copy on the graphics card has just been made, and may hold anything.</param>
    private protected virtual void UploadChanges(bool fresh)
    {
        if (fresh) changed = (0, 0, Width, Height);
        if (changed is not var (left, bottom, right, top)) return;

        var part = pixels == null ? [] : pixels.AsSpan(4 * (bottom * Width + left));
        Upload(left, bottom, right - left, top - bottom, part, rowBytes: 4 * Width);
        changed = null;
    }

    /// <summary>Premultiplies and sends an area of the bound texture, in strips, so that no second copy of it is needed.</summary>
    /// <param name="straight">Empty for clear pixels.</param>
    private protected static unsafe void Upload(int x, int y, int width, int height, ReadOnlySpan<byte> straight, int rowBytes)
    {
        byte[] buffer = ArrayPool<byte>.Shared.Rent(4 * width * Math.Min(height, RowsPerUpload));
        if (straight.IsEmpty) Array.Clear(buffer);
        fixed (byte* from = straight, to = buffer)
        {
            for (int row = 0; row < height; row += RowsPerUpload)
            {
                int rows = Math.Min(RowsPerUpload, height - row);
                if (from != null) Premultiply(from + row * rowBytes, rowBytes, to, width, rows);
                GL.TexSubImage2D(GL.Texture2D, 0, x, y + row, width, rows, GL.Rgba, GL.UnsignedByte, to);
            }
        }

        ArrayPool<byte>.Shared.Return(buffer);
    }

    /// <summary>By how many quarters of a circle a photo must be turned, clockwise.</summary>
    static int QuartersToUpright(SKEncodedOrigin origin) => origin switch
    {
        SKEncodedOrigin.RightTop => 1,
        SKEncodedOrigin.BottomRight => 2,
        SKEncodedOrigin.LeftBottom => 3,
        _ => 0,
    };

    static unsafe void Premultiply(byte* from, int rowBytes, byte* to, int width, int height)
    {
        var format = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var straight = new SKPixmap(format, (nint)from, rowBytes);
        straight.ReadPixels(format.WithAlphaType(SKAlphaType.Premul), (nint)to, format.RowBytes);
    }

    static Texture Filled(byte value)
    {
        var texture = new Texture(1, 1);
        texture.SetPixels([value, value, value, value]);
        return texture;
    }

    /// <summary>Gives the bound texture its size on the graphics card, and that of its smaller copies.</summary>
    unsafe void MakeRoom()
    {
        for (int level = 0; level <= SmallerCopies; level++)
            GL.TexImage2D(GL.Texture2D, level, Storage, Width >> level, Height >> level, 0, GL.Rgba, GL.UnsignedByte, null);
        if (SmallerCopies > 0) GL.TexParameteri(GL.Texture2D, GL.MaxLevel, SmallerCopies);
    }

    unsafe void SetSampling()
    {
        sampling = (Smooth, Repeat);
        int filter = Smooth ? GL.Linear : GL.Nearest;
        int wrap = Repeat ? GL.Repeat : GL.ClampToEdge;
        GL.TexParameteri(GL.Texture2D, GL.MinFilter, SmallerCopies > 0 ? GL.LinearMipmapLinear : filter);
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
