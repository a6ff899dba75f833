using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;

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

    /// <summary>Where downloads are kept.</summary>
    public static string CacheFolder => Path.Combine(Folders.Data, "packs") + Path.DirectorySeparatorChar;

    /// <summary>Null when the file is missing or broken.</summary>
    public static ContentPack? Open(string file) => Index(file) is { } files ? new(files) : null;

    public static Loading<ContentPack> OpenAsync(string file)
    {
        var loading = new Loading<ContentPack>();
        OpenInto(loading, file);
        return loading;
    }

    /// <summary>The first half of the SHA-256.</summary>
    public static UInt128 HashOf(ReadOnlySpan<byte> file) => BinaryPrimitives.ReadUInt128BigEndian(SHA256.HashData(file));

    /// <summary>Reads the file: one that has been damaged doesn't count.</summary>
    public static bool IsCached(string name, UInt128 hash)
    {
        string file = CacheFile(name, hash);
        try
        {
            return File.Exists(file) && HashOf(File.ReadAllBytes(file)) == hash;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The cached pack {name} can't be read: {failure.Message}");
            return false;
        }
    }

    /// <summary>
    /// Puts a pack into the cache in place of its other versions. False, and nothing is written, if the bytes have another hash.
    /// </summary>
    /// <exception cref="IOException">The cache can't be written.</exception>
    public static bool Store(string name, UInt128 hash, byte[] bytes)
    {
        if (HashOf(bytes) != hash) return false;

        string file = CacheFile(name, hash);
        SafeFile.Write(file, bytes);
        foreach (string other in Directory.GetFiles(CacheFolder))
        {
            if (other != file && Path.ChangeExtension(other, null) == Path.ChangeExtension(file, null))
                File.Delete(other);
        }

        return true;
    }

    /// <summary><see cref="Fetch"/> for a caller who waits. Null, with a line in the log, when it fails.</summary>
    public static ContentPack? FetchNow(string address, UInt128 hash)
    {
        try
        {
            if (!IsCached(address, hash)) Keep(address, hash, Web.GetNow(address));
            return Open(CacheFile(address, hash));
        }
        catch (Exception failure) when (failure is LoadingException or IOException)
        {
            Log.Error($"{address}: {failure.Message}");
            return null;
        }
    }

    /// <summary>
    /// Opens a pack from the cache, or downloads it there first. The cache goes by the last step of the address, so a bare name will do.
    /// </summary>
    public static Loading<ContentPack> Fetch(string address, UInt128 hash)
    {
        if (IsCached(address, hash)) return OpenAsync(CacheFile(address, hash));

        var loading = new Loading<ContentPack>();
        Download(loading, address, hash);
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

    static async void Download(Loading<ContentPack> loading, string address, UInt128 hash)
    {
        var request = Web.Get(address, timeout: 600);
        while (!request.IsDone)
        {
            loading.Progress = request.Progress;
            await Wait.NextFrame;
        }

        if (request is not { Error: null, Result.Bytes: var bytes })
        {
            loading.Fail(request.Error ?? $"{address} gave nothing.");
            return;
        }

        var keeping = Task.Run(() => Keep(address, hash, bytes));
        loading.After(keeping, () => OpenInto(loading, CacheFile(address, hash)));
    }

    static void Keep(string address, UInt128 hash, byte[] bytes)
    {
        if (!Store(address, hash, bytes))
            throw new LoadingException("The download has not the expected hash.");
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

    /// <summary>Names come from a server's list: escaped, they can't lead out of the folder.</summary>
    public static string CacheFile(string address, UInt128 hash)
    {
        string name = address.Split('?')[0].Split('/')[^1].ToLowerInvariant();
        return $"{CacheFolder}{Uri.EscapeDataString(name)}.{hash:x32}";
    }
}
