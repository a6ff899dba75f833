using System.Diagnostics;
using AB;
using Asset = AB.Asset;

namespace Skeln;

/// <summary>Gets the path, the loaded asset (null if there is none), and the component and data passed by the caller.</summary>
public delegate void AssetLoadCallback(string path, EngineObject? asset, Component? component, object? data);

/// <summary>
/// Loads assets by path. If an asset is missing or has the wrong type, the result is null and nothing is thrown. For a template, the caller
/// gets their own instance, which may come from the pool. All other assets are shared and must not be destroyed.
/// </summary>
public static partial class ResourceMgr
{
    /// <summary>Loads that take longer than this are logged. In milliseconds; a negative value disables the log.</summary>
    public static int WARNING_LOAD_USE_TIME { get; set; } = -1;

    /// <summary>Whether loading has failed for good, and the player has been asked to restart the game.</summary>
    public static bool HasGivenUp { get; set; }

    public static Picture DefaultSprite => Picture.White;

    public static bool Exists(string path) => Assets.Exists(path);
    public static bool ExistsTemplate(string path) => Assets.Exists(path);

    /// <param name="isClone">If false, returns a template itself instead of an instance, unless the pool has one.</param>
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

    /// <summary>Never returns null: a missing picture is replaced by the <see cref="DefaultSprite"/>.</summary>
    public static Picture LoadSprite(string? path)
    {
        var picture = Bundles.GetBundleName(path ?? "") is { atlasSprite: true } place
            ? LoadResource<PictureAtlas>(place.atlasName).Alive?.Find(place.spriteName)
            : LoadResource<Picture>(path);
        return picture.Alive ?? DefaultSprite;
    }

    /// <summary>Returns an atlas that is available before any update; null for an unknown tag.</summary>
    public static PictureAtlas? LoadBuiltRes(string? tag) => tag switch
    {
        "LoadingAtlas" => Content.Load<PictureAtlas>("Art/scene"),
        "SplashAtlas" => Content.Load<PictureAtlas>("Art/ui"),
        _ => null,
    };

    /// <summary>Same as <see cref="LoadResource"/>, but logs an error if the path is empty.</summary>
    public static T? LoadDynamicResource<T>(string? url) where T : EngineObject
    {
        if (string.IsNullOrEmpty(url)) D.Error($"LoadResources: Empty path, T is {typeof(T).Name}");
        return LoadResource<T>(url);
    }

    /// <param name="cacheImmediatelyGet">If the asset is already loaded, call back immediately.</param>
    public static Asset? LoadDynamicResourceAsync<T>(
        string? url, Component? component, AssetLoadCallback? onLoaded, bool cacheImmediatelyGet = false)
        where T : EngineObject
    {
        if (string.IsNullOrEmpty(url)) return null;

        return Assets.LoadAssetAsync(
            url, typeof(T), asset => onLoaded?.Invoke(url, Instantiate(asset), component, null), cacheImmediatelyGet);
    }

    /// <summary>
    /// Downloads an asset, unless this machine already has this version. After an error, the callback gets the last one loaded, or null.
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

    /// <summary>Calls back in a later frame, or immediately if the pool has an instance. Without a path, never calls back.</summary>
    /// <returns>Null if nothing has to be loaded.</returns>
    public static Asset? LoadResourceAsync<T>(string? path, AssetLoadCallback? onOver, bool fixExt = false, object? data = null)
        where T : EngineObject
    {
        if (string.IsNullOrEmpty(path)) return null;
        if (PoolHaveFreeObject(path).Alive is not T pooled)
            return LoadInBackground<T>(path, asset => onOver?.Invoke(path, Instantiate(asset), null, data));

        onOver?.Invoke(path, pooled, null, data);
        return null;
    }

    public static Asset? LoadSceneObjectAsync(string? path, AssetLoadCallback? onOver, object? data = null) =>
        LoadResourceAsync<SceneObject>(path, onOver, fixExt: false, data);

    public static Asset? LoadTextureAsync(string? path, AssetLoadCallback? onOver, object? data = null) =>
        LoadResourceAsync<Texture>(path, onOver, fixExt: false, data);

    /// <summary>Calls back with a <see cref="Picture"/> in a later frame, but only if there is one.</summary>
    public static void LoadSprite(string path, AssetLoadCallback? callback) => LoadInBackground<EngineObject>(path, asset =>
    {
        if (PictureOf(asset).Alive is { } picture)
            callback?.Invoke(path, picture, null, null);
        else
            Log.Warning($"LoadSprite [{path}] error !");
    });

    /// <summary>Releases a shared asset, unless the pool contains instances of it.</summary>
    public static void Unload(string? path, bool fixExt = false)
    {
        if (!string.IsNullOrEmpty(path) && EntranceMgr.poolManager?.Contains(path) != true) Assets.Unload(path);
    }

    public static void UnloadText(string? path) => Unload(path, fixExt: true);

    /// <summary>Hides the object immediately, then destroys it.</summary>
    public static void Unload(SceneObject? sceneObject)
    {
        if (sceneObject == null) return;

        sceneObject.Active = false;
        sceneObject.Destroy();
    }

    public static void Unload(SceneObject? sceneObject, float delayTime) => sceneObject.Alive?.Destroy(delayTime);

    /// <summary>Only destroys scene objects; other objects are ignored.</summary>
    public static void DestroyGameObj(EngineObject? obj) => Unload(obj.Alive as SceneObject);

    /// <summary>Returns an instance to the pool, so that the next load of the path can reuse it.</summary>
    /// <param name="lifeTime">Lifetime in the pool in seconds. 0 means the default; negative values keep the object for ever.</param>
    /// <param name="action">Called when the pool destroys the object.</param>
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

    /// <summary>Takes an instance out of the pool. It is still hidden: the caller must place and show it.</summary>
    public static EngineObject? PoolHaveFreeObject(string path) => EntranceMgr.poolManager?.GetFreePoolItem(path);

    static EngineObject? Instantiate(EngineObject? asset) => asset.Alive is SceneObject template ? template.Clone() : asset;

    static T? LoadNow<T>(string path) where T : EngineObject => (T?)Assets.LoadAsset(path, typeof(T)).As(typeof(T));

    static Asset LoadInBackground<T>(string path, Action<T?> done, bool unlessLoaded = false) where T : EngineObject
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
