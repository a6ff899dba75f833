using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Platform;

/// <summary>Downloaded packs, stored under their names and the hashes of their bytes.</summary>
public static class PackCache
{
    public static string Folder => Path.Combine(Folders.Data, "packs") + Path.DirectorySeparatorChar;

    /// <summary>Escapes the name, as it comes from a server's list and could otherwise lead out of the folder.</summary>
    public static string FileOf(string address, UInt128 hash)
    {
        string name = address.Split('?')[0].Split('/')[^1].ToLowerInvariant();
        return $"{Folder}{Uri.EscapeDataString(name)}.{hash:x32}";
    }

    /// <summary>Whether the file belongs to the cache.</summary>
    internal static bool Contains(string file) => file.StartsWith(Folder, StringComparison.Ordinal);

    /// <summary>The first half of the SHA-256.</summary>
    public static UInt128 HashOf(ReadOnlySpan<byte> file) => BinaryPrimitives.ReadUInt128BigEndian(SHA256.HashData(file));

    /// <summary>Reads the whole file and compares its hash, so a damaged one doesn't count as cached.</summary>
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
    /// Stores a pack and deletes its other versions. If the bytes don't match the hash, returns false and writes nothing.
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

    /// <summary>Like <see cref="Fetch"/>, but blocks until it is done. Logs an error and returns null if it fails.</summary>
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
    /// Opens a pack from the cache, and downloads it first if necessary. Only the last part of the address matters for the cache, so the
    /// name of a cached pack is enough.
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
            loading.Fail(request.Error ?? $"{address} returned nothing.");
            return;
        }

        var keeping = Task.Run(() => Keep(address, hash, bytes));
        loading.After(keeping, () => ContentPack.OpenInto(loading, FileOf(address, hash)));
    }

    static void Keep(string address, UInt128 hash, byte[] bytes)
    {
        if (!Store(address, hash, bytes))
            throw new LoadingException("The download doesn't have the expected hash.");
    }
}
