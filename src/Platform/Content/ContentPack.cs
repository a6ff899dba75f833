using System.IO.Compression;

namespace Platform;

/// <summary>
/// A zip file with the same paths as content/; only for the game's asset layer. While it is open its files win over those of the folder.
/// </summary>
public sealed class ContentPack : EngineObject
{
    readonly ContentFiles files;
    bool keepLoaded;

    ContentPack(ContentFiles files) => Content.Mount(this.files = files);

    /// <summary>Null when the file is missing or broken.</summary>
    public static ContentPack? Open(string file) => Index(file) is { } files ? new(files) : null;

    public static Loading<ContentPack> OpenAsync(string file)
    {
        var loading = new Loading<ContentPack>();
        OpenInto(loading, file);
        return loading;
    }

    public static bool IsCached(string name, UInt128 hash) => File.Exists(CacheFile(name, hash));

    /// <summary>
    /// From the cache, else downloaded into it. The cache goes by the last step of the address, so a bare name opens what is cached. The hash
    /// only tells versions apart.
    /// </summary>
    public static Loading<ContentPack> Fetch(string address, UInt128 hash)
    {
        string file = CacheFile(address, hash);
        if (File.Exists(file)) return OpenAsync(file);

        var loading = new Loading<ContentPack>();
        Download(loading, address, file);
        return loading;
    }

    /// <summary>What was loaded from it is destroyed, unless it is to be kept.</summary>
    public void Close(bool keepLoaded = false)
    {
        this.keepLoaded = keepLoaded;
        DestroyNow();
    }

    /// <summary>Null when this pack lacks it.</summary>
    public EngineObject? Load(string path, Type kind) => Find(path, kind) is { } file ? Content.Load(file, kind) : null;

    public Loading<EngineObject> LoadAsync(string path, Type kind) => Content.LoadAsync<EngineObject>(Find(path, kind), kind);

    internal override void Vanish() => Content.Unmount(files, destroy: !keepLoaded);

    ContentFile? Find(string path, Type kind) => IsDestroyed ? null : files.Find(path, kind);

    static async void Download(Loading<ContentPack> loading, string address, string file)
    {
        var request = Web.Get(address, timeout: 600);
        while (!request.IsDone)
        {
            loading.Progress = request.Progress;
            await Wait.NextFrame;
        }

        if (request is { Error: null, Result.Bytes: var bytes })
            loading.After(Task.Run(() => Keep(bytes, file)), () => OpenInto(loading, file));
        else loading.Fail(request.Error ?? $"{address} gave nothing.");
    }

    static void Keep(byte[] bytes, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        string aside = $"{file}.{Guid.NewGuid():N}";
        File.WriteAllBytes(aside, bytes);
        File.Move(aside, file, overwrite: true);
    }

    static void OpenInto(Loading<ContentPack> loading, string file)
    {
        var indexing = Task.Run(() => Index(file));
        loading.After(indexing, () =>
        {
            if (indexing.Result is { } files)
            {
                loading.Finish(new(files));
                return;
            }

            // A broken download must not pass for cached.
            if (file.StartsWith(CacheFolder, StringComparison.Ordinal)) File.Delete(file);
            loading.Fail($"{file} is missing or no pack.");
        });
    }

    static ContentFiles? Index(string file)
    {
        if (!File.Exists(file)) return null;
        try
        {
            return ContentFiles.OfZip(new(new MemoryStream(File.ReadAllBytes(file))));
        }
        catch (Exception damage) when (damage is IOException or InvalidDataException)
        {
            Log.Error($"{file}: the pack is broken: {damage.Message}");
            return null;
        }
    }

    /// <summary>Where downloads are kept.</summary>
    public static string CacheFolder => Path.Combine(Folders.Data, "packs") + Path.DirectorySeparatorChar;

    // Names come from a server's list: escaped, they can't lead out of the folder.
    static string CacheFile(string address, UInt128 hash) =>
        $"{CacheFolder}{Uri.EscapeDataString(address.Split('?')[0].Split('/')[^1].ToLowerInvariant())}.{hash:x32}";
}
