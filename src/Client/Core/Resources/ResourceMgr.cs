using System.Diagnostics;
using AB;
using Asset = AB.Asset;

namespace Skeln;

/// <summary>The path, what was loaded (null if nothing), and the component and data that the caller passed.</summary>
public delegate void AssetLoadCallback(string path, EngineObject? asset, Component? component, object? data);

/// <summary>
/// Assets by path. What is missing or of another kind is null, never an exception. A template gives the caller an instance of their own,
/// one that was given back to the pool if there is any; all other assets are shared and must not be destroyed.
/// </summary>
public static partial class ResourceMgr
{
    /// <summary>A load that takes more milliseconds than this is logged. Below 0 none is.</summary>
    public static int WARNING_LOAD_USE_TIME { get; set; } = -1;

    /// <summary>Whether something can't be loaded, and the player has been told to start again.</summary>
    public static bool HasGivenUp { get; set; }

    public static Picture DefaultSprite => Picture.White;

    public static bool Exists(string path) => Assets.Exists(path);
    public static bool ExistsTemplate(string path) => Assets.Exists(path);

    /// <param name="isClone">False gives a template itself, not an instance.</param>
    public static T? LoadResource<T>(string? path, bool fixExt = false, bool isClone = true) where T : EngineObject
    {
        if (string.IsNullOrEmpty(path)) return null;
        if (PoolHaveFreeObject(path).Alive is T pooled) return pooled;

        long start = Stopwatch.GetTimestamp();
        var asset = LoadNow<T>(path);
        WarnIfSlow("[Load Res Sync] ", start, path);
        return isClone && typeof(T) == typeof(SceneObject) ? (T?)Instantiate(asset) : asset;
    }

    public static SceneObject? LoadSceneObject(string? path) => LoadResource<SceneObject>(path);
    public static Texture? LoadTexture(string? path) => LoadResource<Texture>(path);
    public static Material? LoadMaterial(string? path) => LoadResource<Material>(path);

    /// <summary>Never null: what is missing is the <see cref="DefaultSprite"/>.</summary>
    public static Picture LoadSprite(string? path)
    {
        var picture = Bundles.GetBundleName(path ?? "") is { atlasSprite: true } place
            ? LoadResource<PictureAtlas>(place.atlasName).Alive?.Find(place.spriteName)
            : LoadResource<Picture>(path);
        return picture.Alive ?? DefaultSprite;
    }

    /// <summary>The pictures that are at hand before any update. Null for another tag.</summary>
    public static PictureAtlas? LoadBuiltRes(string? tag) => tag switch
    {
        "LoadingAtlas" => Content.Load<PictureAtlas>("Art/scene"),
        "SplashAtlas" => Content.Load<PictureAtlas>("Art/ui"),
        _ => null,
    };

    /// <summary>A dynamic bundle is fetched by its loader, so its assets load like all others.</summary>
    public static T? LoadDynamicResource<T>(string? url) where T : EngineObject
    {
        if (string.IsNullOrEmpty(url)) D.Error($"LoadResources: Empty path, T is {typeof(T).Name}");
        return LoadResource<T>(url);
    }

    /// <param name="cacheImmediatelyGet">What is loaded already is handed over within the call.</param>
    public static Asset? LoadDynamicResourceAsync<T>(
        string? url, Component? component, AssetLoadCallback? onLoaded, bool cacheImmediatelyGet = false)
        where T : EngineObject
    {
        if (string.IsNullOrEmpty(url)) return null;

        return Assets.LoadAssetAsync(
            url, typeof(T), asset => onLoaded?.Invoke(url, Instantiate(asset), component, null), cacheImmediatelyGet);
    }

    /// <summary>
    /// Loads from the web, or from this machine if it has that version. After a failure the callback gets what there was before, or null.
    /// </summary>
    public static WebAsset LoadWebAssetBytes(string url, string version, Action<byte[]?>? onLoaded) =>
        WebAssets.LoadAsset<WebAsset>(url, version, asset => onLoaded?.Invoke(asset.data));

    /// <inheritdoc cref="LoadWebAssetBytes"/>
    public static WebAssetTexture LoadWebTexture(string url, string version, Action<Texture?>? onLoad) =>
        WebAssets.LoadAsset<WebAssetTexture>(url, version, asset => onLoad?.Invoke(asset.texture));

    /// <inheritdoc cref="LoadWebAssetBytes"/>
    public static WebAssetText LoadWebText(string url, string version, Action<string?>? onLoad) =>
        WebAssets.LoadAsset<WebAssetText>(url, version, asset => onLoad?.Invoke(asset.text));

    public static string? LoadText(string? path, bool unloadAsset = false)
    {
        string? text = LoadResource<TextAsset>(path, fixExt: true).Alive?.Text;
        if (unloadAsset) UnloadText(path);
        return text;
    }

    public static byte[]? LoadTextBytes(string? path) => LoadResource<TextAsset>(path).Alive?.Bytes;

    public static Stream? LoadTextStream(string? path) =>
        LoadResource<TextAsset>(path, fixExt: true).Alive is { } asset ? new MemoryStream(asset.Bytes, writable: false) : null;

    /// <summary>Calls back in a later frame; with a pooled instance at once, and for an empty path never. Those two give null.</summary>
    public static Asset? LoadResourceAsync<T>(string? path, AssetLoadCallback? onOver, bool fixExt = false, object? data = null)
        where T : EngineObject
    {
        if (string.IsNullOrEmpty(path)) return null;
        if (PoolHaveFreeObject(path).Alive is not T pooled)
            return LoadLater<T>(path, asset => onOver?.Invoke(path, Instantiate(asset), null, data));

        onOver?.Invoke(path, pooled, null, data);
        return null;
    }

    public static Asset? LoadSceneObjectAsync(string? path, AssetLoadCallback? onOver, object? data = null) =>
        LoadResourceAsync<SceneObject>(path, onOver, fixExt: false, data);

    public static Asset? LoadTextureAsync(string? path, AssetLoadCallback? onOver, object? data = null) =>
        LoadResourceAsync<Texture>(path, onOver, fixExt: false, data);

    /// <summary>Calls back with a <see cref="Picture"/> in a later frame, and only if there is one.</summary>
    public static void LoadSprite(string path, AssetLoadCallback? callback) => LoadLater<EngineObject>(path, asset =>
    {
        if (PictureOf(asset).Alive is { } picture)
            callback?.Invoke(path, picture, null, null);
        else
            Log.Warning($"LoadSprite [{path}] error !");
    });

    /// <summary>Releases a shared asset, unless instances of it wait in the pool.</summary>
    public static void Unload(string? path, bool fixExt = false)
    {
        if (!string.IsNullOrEmpty(path) && EntranceMgr.poolManager?.Holds(path) != true) Assets.Unload(path);
    }

    public static void UnloadText(string? path) => Unload(path, fixExt: true);

    /// <summary>Hides the object at once and destroys it.</summary>
    public static void Unload(SceneObject? sceneObject)
    {
        if (sceneObject == null) return;

        sceneObject.Active = false;
        sceneObject.Destroy();
    }

    public static void Unload(SceneObject? sceneObject, float delayTime) => sceneObject.Alive?.Destroy(delayTime);

    /// <summary>Only scene objects are destroyed; anything else is left alone.</summary>
    public static void DestroyGameObj(EngineObject? obj) => Unload(obj.Alive as SceneObject);

    /// <summary>Gives an instance back, for the next load of the path.</summary>
    /// <param name="lifeTime">Seconds that it may wait; 0 is the pool's default, below 0 for ever.</param>
    /// <param name="action">Runs when the pool destroys it.</param>
    public static void UnloadToPool(string? path, EngineObject? obj, float lifeTime = 0, Action? action = null)
    {
        if (obj == null) return;

        if (string.IsNullOrEmpty(path))
        {
            Log.Info("unload res but path is null");
            DestroyGameObj(obj);
            return;
        }

        EntranceMgr.CreateEntrance();
        EntranceMgr.poolManager?.RecycleItem(path, obj, lifeTime, action);
    }

    /// <summary>Takes a given-back instance out of the pool, still parked: the caller places and shows it.</summary>
    public static EngineObject? PoolHaveFreeObject(string path) => EntranceMgr.poolManager?.GetFreePoolItem(path);

    static EngineObject? Instantiate(EngineObject? asset) => asset.Alive is SceneObject template ? template.Clone() : asset;

    static T? LoadNow<T>(string path) where T : EngineObject => (T?)Assets.LoadAsset(path, typeof(T)).As(typeof(T));

    static Asset LoadLater<T>(string path, Action<T?> done, bool unlessLoaded = false) where T : EngineObject
    {
        long start = Stopwatch.GetTimestamp();
        return Assets.LoadAssetAsync(path, typeof(T), asset =>
        {
            WarnIfSlow("", start, path);
            done((T?)asset);
        }, returnOnCacheHit: unlessLoaded);
    }

    static void WarnIfSlow(string prefix, long start, string path)
    {
        long milliseconds = (long)Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        if (WARNING_LOAD_USE_TIME >= 0 && milliseconds > WARNING_LOAD_USE_TIME)
            Log.Warning($"{prefix}Load Use Time {milliseconds} -> {path}");
    }
}
