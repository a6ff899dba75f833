using static AB.BundleLocationEnum;

namespace AB;

/// <summary>Paths and addresses of bundles and manifests, and the callback for loading errors.</summary>
public static class Helper
{
    public const string BundleSaveName = "AssetBundles";
    public const string ManifestName = BundleSaveName + "_size";

    /// <summary>This bundle and its dependencies are always open, since templates refer to their files.</summary>
    public const string CommonBundleName = "common.ab";

    public const string LogoLoadingTemplateName = "LogoLoading.template.ab";

    static Action? loadResFailAction;

    /// <summary>The CDN's folder for Windows. Other desktop systems share it, since bundles contain nothing platform-specific.</summary>
    public static string GetPlatformName() => "win32";

    /// <summary>Returns the path of a bundle or manifest that is shipped with the program.</summary>
    public static string GetInternalPath(string name) => Path.Combine(Folders.Program, BundleSaveName, name);

    public static string GetManifestUrl(BundleLocationEnum location) => Url(location, $"{SourceOf(location).Folder}_size");

    /// <summary>The bundles of the manifest <see cref="REMOTE_CDN"/> are stored with the dynamic ones.</summary>
    public static string GetBundleUrl(BundleData bundle) =>
        Url(bundle.bundleLocation == REMOTE_CDN ? REMOTE_DYNAMIC : bundle.bundleLocation, bundle.bundleName);

    /// <summary>Appends ".txt" to the names of tables and schemas, as in the manifests.</summary>
    public static string FixTextAssetExt(string path) =>
        Path.GetExtension(path.AsSpan()) is ".proto" or ".tsv" or ".def" ? path + ".txt" : path;

    /// <summary>Returns "Common" for "UI/Common.spriteatlas", and an empty string if the path isn't an atlas.</summary>
    public static string ConvertToAtlasName(string path) => path.EndsWith(".spriteatlas") ? Path.GetFileNameWithoutExtension(path) : "";

    public static void RegisterLoadResFailAction(Action action) => loadResFailAction += action;

    public static void CallLoadResFailAction() => loadResFailAction?.Invoke();

    static string Url(BundleLocationEnum location, string name)
    {
        var (root, folder) = SourceOf(location);
        string slash = root.EndsWith('/') ? "" : "/";
        return $"{root}{slash}{folder}/{name}";
    }

    static (string Root, string Folder) SourceOf(BundleLocationEnum location) => location switch
    {
        REMOTE_CDN => (Assets.AssetRootPath, BundleSaveName),
        REMOTE_CONFIG_CODE_DYNAMIC => (Assets.ConfigCodeDynamicAssetRootPath, "ConfigCodeDynamicLoadAssetBundles"),
        REMOTE_RANDOM_MAP_DYNAMIC => (Assets.DyanmicRandomMapRootPath, "DynamicRandomMapLoadAssetBundles"),
        _ => (Assets.DynamicAssetRootPath, "DynamicLoadAssetBundles"),
    };
}
