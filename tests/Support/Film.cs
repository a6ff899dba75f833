using SkiaSharp;

namespace Testing;

/// <summary>Creates short videos for tests.</summary>
public static class Film
{
    /// <summary>Adds a video to the content of this test.</summary>
    /// <param name="seconds">How long each picture is shown.</param>
    /// <param name="sound">The path of a sound to play with the video.</param>
    public static void Add(string path, float seconds, IEnumerable<Texture> pictures, string? sound = null)
    {
        SKBitmap[] bitmaps = [.. pictures.Select(picture => SKBitmap.Decode(picture.Encode()))];
        SKWebpEncoderFrame[] frames = [.. bitmaps.Select(bitmap => new SKWebpEncoderFrame(bitmap, TimeSpan.FromSeconds(seconds)))];
        byte[] film = SKWebpEncoder.EncodeAnimated(frames, SKWebpEncoderOptions.Default)!.ToArray();
        foreach (var bitmap in bitmaps) bitmap.Dispose();

        List<ContentFile> files = [new(path, () => film)];
        if (sound != null) files.Add(new(Path.ChangeExtension(path, ".ogg"), Content.Find(sound)!.Read));
        Content.Mount(new(files));
    }
}
