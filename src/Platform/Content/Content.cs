namespace Platform;

/// <summary>
/// Loads files by path. Paths are relative to content/ and ignore case. The extension may be omitted, or be one that stands for the actual
/// one (.png for .svg, .template for .xml). Files in open packs take precedence over those in the folder.
/// </summary>
public static class Content
{
    /// <summary>Each line holds an alias path, a tab, and the file it stands for. The folder and each pack may have such a file.</summary>
    public const string LinksFile = ContentFiles.LinksFile;

    static readonly Dictionary<(ContentFile File, Type Kind), EngineObject?> loaded = [];
    static string? folderPath;
    static Lazy<ContentFiles> folder = new(() => new([]));
    static ContentFiles[] packs = [];

    /// <summary>May be called on any thread.</summary>
    public static bool Exists(string path) => Find(path) != null;

    /// <summary>Reads the bytes of a file without caching them. Returns null if it is missing. May be called on any thread.</summary>
    public static byte[]? Read(string path) => Find(path)?.Read();

    /// <summary>All paths and aliases that begin with this text, sorted. May be called on any thread.</summary>
    public static IEnumerable<string> Files(string beginning = "") => packs.Append(folder.Value)
        .SelectMany(files => files.Paths)
        .Where(path => path.StartsWith(beginning, StringComparison.OrdinalIgnoreCase))
        .Distinct()
        .Order(StringComparer.Ordinal);

    /// <summary>The paths under which this one may be stored, in the order in which they are tried.</summary>
    public static IEnumerable<string> CandidatePaths(string path, Type? kind = null) => ContentFiles.CandidatePaths(path, kind);

    /// <summary>All paths and aliases in a content folder, sorted, each with its file. An alias differs from its file's path.</summary>
    public static IEnumerable<(string Path, string Stored, Func<byte[]> Read)> ListFolder(string contentFolder)
    {
        var files = ContentFiles.FromFolder(contentFolder);
        return from path in files.Paths.Order(StringComparer.Ordinal)
               let file = files.Find(path)!
               select (path, file.Path, file.Read);
    }

    /// <summary>
    /// Loads a file synchronously, or returns the object that was loaded before. Null if it is missing or doesn't contain such an
    /// object. A SceneObject is the shared template: Clone it.
    /// </summary>
    public static T? Load<T>(string path) where T : EngineObject => Load(path, typeof(T)) as T;

    /// <summary>The type EngineObject accepts any file.</summary>
    public static EngineObject? Load(string path, Type kind)
    {
        if (kind == typeof(PictureAtlas)) return LoadAtlas(path.Replace(".spriteatlas", ""));
        return Find(path, kind) is { } file ? Load(file, kind) : null;
    }

    /// <summary>Never finishes within the current frame. The result is null if the file is missing or has another type.</summary>
    public static Loading<T> LoadAsync<T>(string path) where T : EngineObject => LoadAsync<T>(Find(path, typeof(T)), typeof(T), path);

    public static Loading<EngineObject> LoadAsync(string path, Type kind) => LoadAsync<EngineObject>(Find(path, kind), kind, path);

    /// <summary>Drops text assets from the cache, as they are cheap to load again and nothing depends on them.</summary>
    public static void UnloadUnused() => Unload(key => key.Kind == typeof(TextAsset), destroy: false);

    /// <summary>An atlas stands for the folder that holds its pictures.</summary>
    static PictureAtlas? LoadAtlas(string name) => Files(name + "/").Any() ? new PictureAtlas(name) : null;

    /// <summary>
    /// Another world with the same folder reuses the list of files, since the game itself never changes these files.
    /// </summary>
    internal static void Open(string path)
    {
        if (path == folderPath) return;

        folderPath = path;
        folder = new(() => Directory.Exists(path) ? ContentFiles.FromFolder(path) : new([]));
    }

    /// <summary>Lists the folder in the background.</summary>
    internal static void Prepare() => Task.Run(() => folder.Value);

    internal static void Close()
    {
        Unload(_ => true, destroy: true);
        packs = [];
        Theme.ClearCache();
        Expander.ClearCache();
        Atlas.Clear();
        RasterCache.Flush();
    }

    internal static void Mount(ContentFiles pack)
    {
        packs = [pack, .. packs];
        if (!pack.Paths.Any(path => path.EndsWith(".xml", StringComparison.OrdinalIgnoreCase))) return;

        // The pack may contain another theme, or other template parts.
        Theme.ClearCache();
        Expander.ClearCache();
    }

    internal static void Unmount(ContentFiles pack, bool destroy)
    {
        packs = [.. packs.Where(other => other != pack)];
        Unload(key => ReferenceEquals(pack.Find(key.File.Path), key.File), destroy);
    }

    internal static ContentFile? Find(string path, Type? kind = null)
    {
        foreach (var pack in packs)
            if (pack.Find(path, kind) is { } file) return file;
        return folder.Value.Find(path, kind);
    }

    internal static EngineObject? Load(ContentFile file, Type kind, byte[]? bytes = null)
    {
        var key = (file, Kind: AssetReader.KindOf(file, kind));

        // A broken file stays null, so that it is reported only once. A destroyed object is loaded again.
        if (!loaded.TryGetValue(key, out var asset) || asset is { IsDestroyed: true })
        {
            loaded[key] = null; // In case the file refers to itself.
            asset = AssetReader.Read(file, key.Kind, bytes);
            loaded[key] = asset;
        }

        return kind.IsInstanceOfType(asset) ? asset : null;
    }

    internal static Loading<T> LoadAsync<T>(ContentFile? file, Type kind, string? path = null) where T : EngineObject
    {
        var loading = new Loading<T>();
        bool needsBytes = file != null && !file.Is(".xml") && !loaded.ContainsKey((file, AssetReader.KindOf(file, kind)));
        var reading = needsBytes ? Task.Run(file!.Read) : null;
        loading.After(reading ?? Task.CompletedTask, () =>
        {
            EngineObject? asset = null;
            if (file != null)
                asset = Load(file, kind, reading?.Result);
            else if (path != null)
                asset = Load(path, kind); // An atlas is a folder, and has no file of its own.

            loading.Progress = .5f;
            loading.After(AssetReader.Prepare(asset), () => loading.Finish(asset as T), later: false);
        });
        return loading;
    }

    static void Unload(Func<(ContentFile File, Type Kind), bool> which, bool destroy)
    {
        foreach (var key in loaded.Keys.Where(which).ToArray())
            if (loaded.Remove(key, out var asset) && destroy) asset?.DestroyNow();
    }
}
