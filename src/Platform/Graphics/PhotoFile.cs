using SkiaSharp;

namespace Platform;

/// <summary>PNG and JPG files that players share. Any thread may use it.</summary>
public static class PhotoFile
{
    /// <summary>In pixels. A small file can hold a vast picture.</summary>
    public const int LargestSide = 4096;

    /// <summary>Whether a file is small enough to be shared, as far as its beginning tells.</summary>
    public static bool CanBeShared(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        return codec != null && Math.Max(codec.Info.Width, codec.Info.Height) <= LargestSide;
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

        using var surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.White);
        canvas.Translate(size.Width / 2f, size.Height / 2f);
        canvas.Scale(scale);
        canvas.RotateDegrees(90 * quarters);
        using var picture = SKImage.FromBitmap(photo);
        canvas.DrawImage(picture, -photo.Width / 2f, -photo.Height / 2f, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var shrunk = surface.Snapshot();
        return shrunk.Encode(SKEncodedImageFormat.Jpeg, Texture.JpgQuality).ToArray();

        int Scaled(float side) => Math.Max(1, (int)(side * scale));
    }

    /// <summary>By how many quarters of a circle a photo must be turned, clockwise.</summary>
    static int QuartersToUpright(SKEncodedOrigin origin) => origin switch
    {
        SKEncodedOrigin.RightTop => 1,
        SKEncodedOrigin.BottomRight => 2,
        SKEncodedOrigin.LeftBottom => 3,
        _ => 0,
    };
}
