using System.IO.Compression;

namespace Platform;

/// <summary>
/// Stores the rasterised sizes of one drawing between runs. The key is the hash of the file, so a changed file starts with an empty cache.
/// </summary>
sealed class RasterCache(string hash)
{
    static readonly Lock queueLock = new();
    static Task writing = Task.CompletedTask;

    readonly string folder = Path.Combine(Folders.Pictures, hash);

    public bool HasAny => Directory.Exists(folder);

    /// <summary>Waits until everything is written to disk.</summary>
    public static void Flush() => writing.Wait();

    public Pixels? Read(int width, int height)
    {
        string file = FileFor(width, height);
        if (!File.Exists(file)) return null;
        try
        {
            var pixels = new Pixels(width, height);
            using var packed = new ZLibStream(File.OpenRead(file), CompressionMode.Decompress);
            packed.ReadExactly(pixels.Rgba);
            return pixels;
        }
        catch (Exception damage) when (damage is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} can't be read and will be redrawn: {damage.Message}");
            return null;
        }
    }

    /// <summary>Stores the pixels. May be called on any thread; the file is written in the background.</summary>
    public void Write(Pixels pixels)
    {
        lock (queueLock) writing = writing.ContinueWith(_ => Save(pixels), TaskScheduler.Default);
    }

    void Save(Pixels pixels)
    {
        string file = FileFor(pixels.Width, pixels.Height);
        string aside = $"{file}.{Environment.ProcessId}";
        try
        {
            Directory.CreateDirectory(folder);
            using (var packed = new ZLibStream(File.Create(aside), CompressionLevel.Fastest)) packed.Write(pixels.Rgba);
            SafeFile.Move(aside, file);
        }
        catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} couldn't be saved: {refusal.Message}");
        }
    }

    string FileFor(int width, int height) => Path.Combine(folder, $"{width}x{height}");
}
