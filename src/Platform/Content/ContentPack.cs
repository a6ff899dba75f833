namespace Platform;

/// <summary>A zip file with the same paths as content/. While open, its files take precedence over the folder's.</summary>
public sealed class ContentPack : EngineObject
{
    readonly ContentFiles files;
    bool keepLoaded;

    ContentPack(ContentFiles files)
    {
        this.files = files;
        Content.Mount(files);
    }

    /// <summary>Null when the file is missing or broken.</summary>
    public static ContentPack? Open(string file) => Index(file) is { } files ? new(files) : null;

    public static Loading<ContentPack> OpenAsync(string file)
    {
        var loading = new Loading<ContentPack>();
        OpenInto(loading, file);
        return loading;
    }

    /// <summary>Destroys everything loaded from the pack, unless <paramref name="keepLoaded"/> is set.</summary>
    public void Close(bool keepLoaded = false)
    {
        this.keepLoaded = keepLoaded;
        DestroyNow();
    }

    /// <summary>Returns null if this pack doesn't contain the file.</summary>
    public EngineObject? Load(string path, Type kind) => Find(path, kind) is { } file ? Content.Load(file, kind) : null;

    public Loading<EngineObject> LoadAsync(string path, Type kind) => Content.LoadAsync<EngineObject>(Find(path, kind), kind);

    internal override void ReleaseResources() => Content.Unmount(files, destroy: !keepLoaded);

    ContentFile? Find(string path, Type kind) => IsDestroyed ? null : files.Find(path, kind);

    /// <summary>Opens the pack in the background and finishes the loading with it.</summary>
    internal static void OpenInto(Loading<ContentPack> loading, string file)
    {
        var indexing = Task.Run(() => Index(file));
        loading.After(indexing, () =>
        {
            if (indexing.Result is { } files)
            {
                loading.Finish(new(files));
                return;
            }

            // A broken download must not stay in the cache.
            if (PackCache.Contains(file)) File.Delete(file);
            loading.Fail($"{file} is missing or isn't a pack.");
        });
    }

    static ContentFiles? Index(string file)
    {
        if (!File.Exists(file)) return null;
        try
        {
            return ContentFiles.FromZip(new(new MemoryStream(File.ReadAllBytes(file))));
        }
        catch (Exception damage) when (damage is IOException or InvalidDataException)
        {
            Log.Error($"{file}: the pack is damaged: {damage.Message}");
            return null;
        }
    }
}
