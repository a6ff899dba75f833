namespace Skeln;

/// <summary>Files of the web by address and version: fetched once, then served from memory, and in later runs from this machine.</summary>
public static class WebAssets
{
    static readonly Dictionary<string, WebAsset> assets = [];

    /// <exception cref="InvalidCastException">The address was asked for as another kind before.</exception>
    public static T LoadAsset<T>(string url, string version, Action<T>? onLoaded) where T : WebAsset, new()
    {
        var asset = (T)assets.GetOrAdd(url, static url => new T { url = url });
        asset.Load(version, _ => onLoaded?.Invoke(asset));
        return asset;
    }
}
