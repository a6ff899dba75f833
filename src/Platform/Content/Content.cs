namespace Platform;

/// <summary>
/// All that the game loads by path. Paths are as in content/, and letter case doesn't matter. The ending may be left out, or be one that
/// stands for the stored one (.png for .svg, .template for .xml). Open packs are looked into before the folder.
/// </summary>
public static class Content
{
    /// <summary>Lines of a path that is asked for, a tab, and the file that stands for it. A folder and each pack may have one.</summary>
    public const string LinksFile = ContentFiles.LinksFile;

    static readonly Dictionary<(ContentFile File, Type Kind), EngineObject?> loaded = [];
    static string? folderPath;
    static Lazy<ContentFiles> folder = new(() => new([]));
    static ContentFiles[] packs = [];

    /// <summary>Any thread.</summary>
    public static bool Exists(string path) => Find(path) != null;

    /// <summary>The bytes of a file, read anew; null when missing. Any thread.</summary>
    public static byte[]? Read(string path) => Find(path)?.Read();

    /// <summary>The stored paths that begin with this, in order. Any thread.</summary>
    public static IEnumerable<string> Files(string beginning = "") => packs.Append(folder.Value)
        .SelectMany(files => files.Paths)
        .Where(path => path.StartsWith(beginning, StringComparison.OrdinalIgnoreCase))
        .Distinct()
        .Order(StringComparer.Ordinal);

    /// <summary>The paths under which this one may be stored, the likeliest first.</summary>
    public static IEnumerable<string> Spellings(string path, Type? kind = null) => ContentFiles.Spellings(path, kind);

    /// <summary>All paths that a content folder answers to, in order, each with its file: for a link another than itself.</summary>
    public static IEnumerable<(string Path, string Stored, Func<byte[]> Read)> ListFolder(string contentFolder)
    {
        var files = ContentFiles.OfFolder(contentFolder);
        return from path in files.Paths.Order(StringComparer.Ordinal)
               let file = files.Find(path)!
               select (path, file.Path, file.Read);
    }

    /// <summary>
    /// Loads at once, and gives the same object each time; null when missing. A SceneObject is the shared template: Clone it.
    /// </summary>
    public static T? Load<T>(string path) where T : EngineObject => Load(path, typeof(T)) as T;

    /// <summary>The kind EngineObject gives whatever the file is.</summary>
    public static EngineObject? Load(string path, Type kind)
    {
        if (kind == typeof(PictureAtlas)) return LoadAtlas(path.Replace(".spriteatlas", ""));
        return Find(path, kind) is { } file ? Load(file, kind) : null;
    }

    /// <summary>Always done in a later frame. The result is null when the file is missing.</summary>
    public static Loading<T> LoadAsync<T>(string path) where T : EngineObject => LoadAsync<T>(Find(path, typeof(T)), typeof(T), path);

    public static Loading<EngineObject> LoadAsync(string path, Type kind) => LoadAsync<EngineObject>(Find(path, kind), kind, path);

    /// <summary>Forgets what is cheap to read again and that nothing else is built on.</summary>
    public static void DropUnused() => Unload(key => key.Kind == typeof(TextAsset), destroy: false);

    /// <summary>An atlas is the folder of its pictures.</summary>
    static PictureAtlas? LoadAtlas(string name) => Files(name + "/").Any() ? new PictureAtlas(name) : null;

    /// <summary>
    /// The shipped files stay as they are while the program runs, so the next world on the same folder needn't list them again.
    /// </summary>
    internal static void Open(string path)
    {
        if (path == folderPath) return;

        folderPath = path;
        folder = new(() => Directory.Exists(path) ? ContentFiles.OfFolder(path) : new([]));
    }

    /// <summary>Lists the folder in the background.</summary>
    internal static void Prepare() => Task.Run(() => folder.Value);

    internal static void Close()
    {
        Unload(_ => true, destroy: true);
        packs = [];
        Theme.Forget();
        Expander.Forget();
        Atlas.Clear();
        RasterCache.Flush();
    }

    internal static void Mount(ContentFiles pack)
    {
        packs = [pack, .. packs];
        if (!pack.Paths.Any(path => path.EndsWith(".xml", StringComparison.OrdinalIgnoreCase))) return;

        // The pack may bring another theme, or other parts.
        Theme.Forget();
        Expander.Forget();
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

        // What is broken stays null, so that it is reported once; what was destroyed is read again.
        if (!loaded.TryGetValue(key, out var thing) || thing is { IsDestroyed: true })
        {
            loaded[key] = null; // For a file that refers to itself.
            thing = AssetReader.Read(file, key.Kind, bytes);
            loaded[key] = thing;
        }

        return kind.IsInstanceOfType(thing) ? thing : null;
    }

    internal static Loading<T> LoadAsync<T>(ContentFile? file, Type kind, string? path = null) where T : EngineObject
    {
        var loading = new Loading<T>();
        bool needsBytes = file != null && !file.Is(".xml") && !loaded.ContainsKey((file, AssetReader.KindOf(file, kind)));
        var reading = needsBytes ? Task.Run(file!.Read) : null;
        loading.After(reading ?? Task.CompletedTask, () =>
        {
            EngineObject? thing = null;
            if (file != null)
                thing = Load(file, kind, reading?.Result);
            else if (path != null)
                thing = Load(path, kind); // An atlas is a folder, and has no file of its own.

            loading.Progress = .5f;
            loading.After(AssetReader.Prepare(thing), () => loading.Finish(thing as T), later: false);
        });
        return loading;
    }

    static void Unload(Func<(ContentFile File, Type Kind), bool> which, bool destroy)
    {
        foreach (var key in loaded.Keys.Where(which).ToArray())
            if (loaded.Remove(key, out var thing) && destroy) thing?.DestroyNow();
    }
}
