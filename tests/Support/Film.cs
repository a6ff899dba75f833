using SkiaSharp;

namespace Testing;

/// <summary>Short films that tests make themselves.</summary>
public static class Film
{
    /// <summary>Adds one to this test's content.</summary>
    /// <param name="seconds">How long each picture is seen.</param>
    /// <param name="sound">The path of a sound that is to be heard with it.</param>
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
