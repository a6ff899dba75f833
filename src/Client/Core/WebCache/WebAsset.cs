namespace Skeln;

public enum WebAssetState { Null, Downloading, Loading, Loaded }

/// <summary>A file from the web.</summary>
public class WebAsset
{
    readonly List<Action<WebAsset>> assetLoadedHandles = [];
    Loading<WebReply>? download;

    public string url { get; init; } = "";

    /// <summary>The version requested last.</summary>
    public string version { get; private set; } = "";

    public WebAssetState state { get; private set; }

    /// <summary>Progress of the last download, from 0 to 1.</summary>
    public float progress => download?.Progress ?? 0;

    /// <summary>The contents that were loaded last; null until a load has succeeded.</summary>
    public byte[]? data { get; private set; }

    /// <summary>
    /// Calls back when the version has been loaded, or at once if it already is. If another version is requested in the meantime, waits for
    /// that one instead. Also calls back after a failure; the next call retries.
    /// </summary>
    internal void Load(string requestedVersion, Action<WebAsset> onLoaded)
    {
        if (state == WebAssetState.Loaded && version == requestedVersion)
        {
            onLoaded(this);
            return;
        }

        assetLoadedHandles.Add(onLoaded);
        if (state != WebAssetState.Null && version == requestedVersion) return;

        version = requestedVersion;
        Fetch(requestedVersion);
    }

    protected virtual void Decode(byte[] bytes) { }

    async void Fetch(string requestedVersion)
    {
        bool isCached = WebAssetsCaching.IsVersionCached(url, requestedVersion);
        state = isCached ? WebAssetState.Loading : WebAssetState.Downloading;
        byte[]? cached = isCached ? await WebAssetsCaching.LoadFromCache(url) : null;
        byte[]? bytes = cached ?? await Download();

        // Another version has been requested in the meantime. Its load will invoke all callbacks.
        if (version != requestedVersion) return;

        state = bytes == null ? WebAssetState.Null : WebAssetState.Loaded;
        if (bytes != null)
        {
            data = bytes;
            Decode(bytes);
            if (cached == null) WebAssetsCaching.WriteCache(url, requestedVersion, bytes);
        }

        InvokeCallbacks();
    }

    void InvokeCallbacks()
    {
        Action<WebAsset>[] waiting = [.. assetLoadedHandles];
        assetLoadedHandles.Clear();
        foreach (var handle in waiting) handle(this);
    }

    async Task<byte[]?> Download()
    {
        try
        {
            download = Web.Get(url, timeout: 60);
            var reply = await download;
            return reply!.Bytes;
        }
        catch (LoadingException failure)
        {
            D.Error($"[WebAsset] Failed to download asset {url}: {failure.Message}");
            return null;
        }
    }
}

public sealed class WebAssetText : WebAsset
{
    public string? text { get; private set; }

    protected override void Decode(byte[] bytes) => text = new TextAsset(bytes).Text;
}

public sealed class WebAssetTexture : WebAsset
{
    /// <summary>Null until the file has been loaded, or if it can't be decoded.</summary>
    public Texture? texture { get; private set; }

    protected override void Decode(byte[] bytes) => texture = Texture.Decode(bytes);
}
