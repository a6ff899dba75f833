using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Platform;

/// <summary>Packs that were downloaded, each under its name and the hash of its bytes.</summary>
public static class PackCache
{
    /// <summary>Where downloads are kept.</summary>
    public static string Folder => Path.Combine(Folders.Data, "packs") + Path.DirectorySeparatorChar;

    /// <summary>Names come from a server's list: escaped, they can't lead out of the folder.</summary>
    public static string FileOf(string address, UInt128 hash)
    {
        string name = address.Split('?')[0].Split('/')[^1].ToLowerInvariant();
        return $"{Folder}{Uri.EscapeDataString(name)}.{hash:x32}";
    }

    /// <summary>Whether that file is one of the cache.</summary>
    internal static bool Holds(string file) => file.StartsWith(Folder, StringComparison.Ordinal);

    /// <summary>The first half of the SHA-256.</summary>
    public static UInt128 HashOf(ReadOnlySpan<byte> file) => BinaryPrimitives.ReadUInt128BigEndian(SHA256.HashData(file));

    /// <summary>Reads the file: one that has been damaged doesn't count.</summary>
    public static bool IsCached(string name, UInt128 hash)
    {
        string file = FileOf(name, hash);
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

        string file = FileOf(name, hash);
        SafeFile.Write(file, bytes);
        foreach (string other in Directory.GetFiles(Folder))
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
            return ContentPack.Open(FileOf(address, hash));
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
        if (IsCached(address, hash)) return ContentPack.OpenAsync(FileOf(address, hash));

        var loading = new Loading<ContentPack>();
        Download(loading, address, hash);
        return loading;
    }

    static async void Download(Loading<ContentPack> loading, string address, UInt128 hash)
    {
        var request = Web.Get(address, timeout: 30);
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
        loading.After(keeping, () => ContentPack.OpenInto(loading, FileOf(address, hash)));
    }

    static void Keep(string address, UInt128 hash, byte[] bytes)
    {
        if (!Store(address, hash, bytes))
            throw new LoadingException("The download has not the expected hash.");
    }
}
