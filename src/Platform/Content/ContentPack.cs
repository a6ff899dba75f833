using System.IO.Compression;

namespace Platform;

/// <summary>
/// A zip file with the same paths as content/; only for the game's asset layer. While it is open its files win over those of the folder.
/// </summary>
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

    /// <summary>Opens it in the background, and ends the loading with it.</summary>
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

            // A broken download must not pass for cached.
            if (PackCache.Holds(file)) File.Delete(file);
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
}
