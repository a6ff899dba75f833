using System.Collections.Concurrent;

namespace Platform;

/// <summary>
/// The game's own files as they were soon after it started. Players may unpack or pull an update over them, or delete the whole folder,
/// during the game. Thread-safe.
/// </summary>
public static class PreloadedFiles
{
    static readonly ConcurrentDictionary<string, byte[]> files = [];

    /// <summary>Reads the files in the folder, except bundles and translated drawings.</summary>
    public static void Keep(string contentFolder)
    {
        foreach (string file in ContentFiles.PlainFilesOf(contentFolder))
            if (!file.EndsWith(".ab")) files[Path.GetFullPath(file)] = File.ReadAllBytes(file);
    }

    public static bool Exists(string file) => files.ContainsKey(Path.GetFullPath(file)) || File.Exists(file);

    public static byte[] Read(string file) => files.GetValueOrDefault(Path.GetFullPath(file)) ?? File.ReadAllBytes(file);
}
