namespace Skeln;

/// <summary>Loads files from the web, and caches them by address.</summary>
public static class WebAssets
{
    static readonly Dictionary<string, WebAsset> assets = [];

    /// <exception cref="InvalidCastException">The address was previously requested as another type.</exception>
    public static T LoadAsset<T>(string url, string version, Action<T>? onLoaded) where T : WebAsset, new()
    {
        var asset = (T)assets.GetOrAdd(url, static url => new T { url = url });
        asset.Load(version, _ => onLoaded?.Invoke(asset));
        return asset;
    }
}
