using SkiaSharp;

namespace Platform;

/// <summary>Handles PNG and JPG files that players share. Thread-safe.</summary>
public static class PhotoFile
{
    /// <summary>In pixels. Needed because a small file can contain a huge picture.</summary>
    public const int MaxSide = 4096;

    /// <summary>Whether the picture is small enough to be shared. Only the file's header is checked.</summary>
    public static bool CanBeShared(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        return codec != null && Math.Max(codec.Info.Width, codec.Info.Height) <= MaxSide;
    }

    /// <summary>Converts a photo to an upright JPG file of at most the given size. Returns null if the file is broken.</summary>
    /// <param name="isCut">Whether to fill the whole size and crop the rest. Otherwise, nothing is cropped, and the picture is never
    /// enlarged.</param>
    public static byte[]? Shrink(byte[] file, int width, int height, bool isCut)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        using var photo = codec == null ? null : SKBitmap.Decode(codec);
        if (photo == null) return null;

        int quarters = QuarterTurnsToUpright(codec!.EncodedOrigin);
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

    /// <summary>The number of clockwise quarter turns that make the photo upright.</summary>
    static int QuarterTurnsToUpright(SKEncodedOrigin origin) => origin switch
    {
        SKEncodedOrigin.RightTop => 1,
        SKEncodedOrigin.BottomRight => 2,
        SKEncodedOrigin.LeftBottom => 3,
        _ => 0,
    };
}
