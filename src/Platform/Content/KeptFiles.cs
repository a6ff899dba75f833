using System.Collections.Concurrent;

namespace Platform;

/// <summary>
/// The game's own files as they were at its start. A player may unpack or pull an update over them, or delete the whole folder, while he
/// plays. Any thread may use it.
/// </summary>
public static class KeptFiles
{
    static readonly ConcurrentDictionary<string, byte[]> files = [];

    /// <summary>Reads what may be asked for later on. Bundles are left out, since the game has opened those that it needs.</summary>
    public static void Keep(string contentFolder)
    {
        foreach (string file in ContentFiles.PlainFilesOf(contentFolder))
            if (!file.EndsWith(".ab")) files[Path.GetFullPath(file)] = File.ReadAllBytes(file);
    }

    public static bool Exists(string file) => files.ContainsKey(Path.GetFullPath(file)) || File.Exists(file);

    public static byte[] Read(string file) => files.GetValueOrDefault(Path.GetFullPath(file)) ?? File.ReadAllBytes(file);
}
