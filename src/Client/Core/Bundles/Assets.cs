namespace AB;

/// <summary>Entry point of the bundle layer. Keeps one shared record for each path, ignoring case.</summary>
public sealed class Assets : Component
{
    /// <summary>Value of <see cref="AssetRootPath"/> if there is no manifest to fetch from there.</summary>
    public const string NoCdn = "/";

    static readonly Dictionary<string, Asset> assets = new(StringComparer.OrdinalIgnoreCase);
    static Assets? instance;

    readonly List<(Asset Asset, Action OnLoaded)> waiting = [];

    // Base addresses of the four remote manifests.
    public static string AssetRootPath { get; set; } = NoCdn;
    public static string DynamicAssetRootPath { get; set; } = "";
    public static string ConfigCodeDynamicAssetRootPath { get; set; } = "";
    public static string DyanmicRandomMapRootPath { get; set; } = "";

    public static IReadOnlyDictionary<string, Asset> AllAssets => assets;

    /// <summary>Must run before the first scene is loaded, since that may be in a bundle.</summary>
    public static void Initialize()
    {
        Instance();
        Bundles.InitializeLocalBundleManifest();
        Bundles.OpenCommon();
    }

    public static bool Exists(string path) => Bundles.GetBundleName(path) != null || Content.Exists(path);

    public static Asset? FindAsset(string path) => assets.GetValueOrDefault(Helper.FixTextAssetExt(path));

    /// <summary>Loads an asset synchronously and takes a reference to it.</summary>
    public static Asset LoadAsset(string path, Type kind)
    {
        var asset = Acquire(path, kind, background: false);
        asset.CompleteLoadImmediately();
        return asset;
    }

    /// <summary>Takes a reference, and calls back in a later frame, with null if the asset is missing or has been released.</summary>
    /// <param name="returnOnCacheHit">If the asset is already loaded, call back at once.</param>
    public static Asset LoadAssetAsync(string path, Type kind, Action<EngineObject?> onOver, bool returnOnCacheHit = false)
    {
        var asset = Acquire(path, kind, background: true);
        if (asset.isDone && returnOnCacheHit)
            onOver(asset.As(kind));
        else
            Instance().waiting.Add((asset, () => onOver(asset.As(kind))));
        return asset;
    }

    /// <summary>Releases one reference.</summary>
    public static void Unload(string path) => FindAsset(path)?.Unload();

    internal static void NotifyAssetDisposed(Asset asset)
    {
        if (FindAsset(asset.assetPath) == asset) assets.Remove(Helper.FixTextAssetExt(asset.assetPath));
    }

    internal static void ClearAssets() => assets.Clear();

    protected override void OnLateUpdate() => waiting.RemoveAll(InvokeIfDone);

    protected override void OnDestroy()
    {
        Bundles.ClearManifests();
        Bundles.CloseAll();
    }

    static bool InvokeIfDone((Asset Asset, Action OnLoaded) load)
    {
        if (!load.Asset.isDone) return false;

        RoutineMgr.DelayCall(load.OnLoaded);
        return true;
    }

    static Assets Instance()
    {
        if (instance != null) return instance;

        instance = new SceneObject(nameof(Assets)).Add<Assets>();
        instance.SceneObject.KeepOnLoad();
        return instance;
    }

    static Asset Acquire(string path, Type kind, bool background)
    {
        var asset = FindAsset(path);
        if (asset == null)
        {
            asset = new Asset(path, kind, background);
            assets[Helper.FixTextAssetExt(path)] = asset;
        }

        asset.Load();
        return asset;
    }
}
