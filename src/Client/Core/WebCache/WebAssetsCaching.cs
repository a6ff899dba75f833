using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Skeln;

/// <summary>Disk cache for files from the web, with a JSON manifest of their versions.</summary>
public static class WebAssetsCaching
{
    const string ManifestName = "WebAssetsManifest";

    /// <summary>The last write in the queue. Writes run one after another, so that the latest one wins.</summary>
    static Task writing = Task.CompletedTask;

    public static string CachingPath => Path.Combine(Folders.Data, "WebAssets");

    /// <summary>Version of each file by address. Lock it before use.</summary>
    static Dictionary<string, string> Manifest => field ??= Open();

    /// <summary>Returns a hash of the address, so that the name is unique, not too long, and can't point outside the folder.</summary>
    public static string URLToName(string url) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(url)));

    public static string GetAssetPath(string url) => Path.Combine(CachingPath, URLToName(url));

    public static bool IsVersionCached(string url, string version)
    {
        lock (Manifest) return Manifest.GetValueOrDefault(url) == version;
    }

    /// <summary>Returns null if the file is missing or can't be read.</summary>
    public static async Task<byte[]?> LoadFromCache(string url)
    {
        try
        {
            return await File.ReadAllBytesAsync(GetAssetPath(url));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[WebAssetsCaching] {failure.Message}");
            return null;
        }
    }

    /// <summary>Loads any cached version, without a web request. The result is null if it can't be read.</summary>
    public static async void LoadTexture(string url, Action<Texture?> onLoad) =>
        onLoad(await LoadFromCache(url) is { } bytes ? Texture.Decode(bytes) : null);

    /// <inheritdoc cref="LoadTexture"/>
    public static async void LoadText(string url, Action<string?> onLoad) =>
        onLoad(await LoadFromCache(url) is { } bytes ? new TextAsset(bytes).Text : null);

    /// <summary>Files without a version aren't cached.</summary>
    public static void WriteCache(string url, string version, byte[] bytes)
    {
        if (url == "" || version == "")
        {
            Log.Info("[WebAssetsCaching] Illegal arguments.");
            return;
        }

        string file = GetAssetPath(url);
        Change(manifest =>
        {
            SafeFile.Write(file, bytes);
            lock (manifest) manifest[url] = version;
        });
    }

    public static void ClearCache()
    {
        string folder = CachingPath;
        Change(manifest =>
        {
            lock (manifest) manifest.Clear();
            CacheController.DeleteFolder(folder);
        });
    }

    static void Change(Action<Dictionary<string, string>> change)
    {
        var manifest = Manifest;
        string file = Path.Combine(CachingPath, ManifestName);
        writing = writing.ContinueWith(_ =>
        {
            try
            {
                change(manifest);
                SafeFile.Write(file, JsonSerializer.SerializeToUtf8Bytes(manifest));
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                D.Error($"[WebAssetsCaching] {failure.Message}");
            }
        }, TaskScheduler.Default);
    }

    static Dictionary<string, string> Open()
    {
        App.Quitting += () => writing.Wait();
        string written = GameFileUtil.ReadFile($"WebAssets/{ManifestName}");
        var stored = MiniJSON.Deserialize(written, int.MaxValue) as Dictionary<string, object?>;
        return stored?.ToDictionary(entry => entry.Key, entry => $"{entry.Value}") ?? [];
    }
}
