using static AB.BundleLocationEnum;

namespace AB;

/// <summary>
/// The shipped manifest merged with the remote ones. Names are case-insensitive. During development there is no shipped manifest; assets
/// that aren't in a bundle are read from the content folder.
/// </summary>
public static partial class Bundles
{
    static readonly Dictionary<string, BundleData> bundleDatas = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, BundleName> bundleNames = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, string> atlasNames = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Whether the dynamic manifest has been fetched. The client starts without waiting for it.</summary>
    public static bool IsDynamicBundleInitialized { get; private set; }

    public static BundleData? Find(string name) => bundleDatas.GetValueOrDefault(name);
    public static BundleLocationEnum GetBundleLocation(string name) => Find(name)?.bundleLocation ?? NONE;
    public static bool IsInternal(string name) => GetBundleLocation(name) == IN_PACK;
    public static UInt128 GetHash128(string name) => Find(name)?.bundleHash128 ?? 0;
    public static string[]? GetBundleDependencies(string name) => Find(name)?.bundleDependencies;
    public static string? GetAtlasPath(string atlasName) => atlasNames.GetValueOrDefault(atlasName);

    /// <summary>Returns null if no manifest lists the asset, with this extension or any that it may be stored with.</summary>
    public static BundleName? GetBundleName(string assetPath, Type? kind = null)
    {
        if (bundleNames.Count == 0) return null;

        return Content.CandidatePaths(assetPath, kind)
            .Select(path => bundleNames.GetValueOrDefault(Helper.FixTextAssetExt(path)))
            .FirstOrDefault(place => place != null);
    }

    /// <summary>Replaces all manifests with the one shipped with the program.</summary>
    public static void InitializeLocalBundleManifest()
    {
        ClearManifests();
        string file = Helper.GetInternalPath(Helper.ManifestName);
        if (!Directory.Exists(Path.GetDirectoryName(file))) return;

        if (ReadManifest(file) is { } shipped)
            MergeBundleManifest(shipped, IN_PACK);
        else
            D.Error($"Bundles.Initialize: Failed to load local AssetBundle manifest, {file}");
    }

    /// <summary>Merges the remote manifests into the shipped one.</summary>
    /// <param name="configCodeVersion">A plain file name; empty if there is no such manifest.</param>
    /// <exception cref="LoadingException">A manifest can't be fetched. For the dynamic one, this is only logged.</exception>
    /// <exception cref="InvalidDataException">A manifest can't be unpacked. For the dynamic one, this is only logged.</exception>
    public static async Task InitializeBundles(bool isCheckDynamic, string configCodeVersion, bool isCheckRandomMap)
    {
        if (Assets.AssetRootPath != Assets.NoCdn) await PullAndMergeBundleManifest(REMOTE_CDN);
        if (configCodeVersion != "") await MergeConfigCodeManifest(configCodeVersion);
        if (isCheckRandomMap) await PullAndMergeBundleManifest(REMOTE_RANDOM_MAP_DYNAMIC);
        if (isCheckDynamic) MergeDynamicBundleManifest();
    }

    /// <summary>Adds a manifest. Its bundles replace those of earlier manifests, except shipped bundles with the same hash.</summary>
    public static void MergeBundleManifest(BundleDatas manifest, BundleLocationEnum location)
    {
        foreach (var (name, bundle) in manifest.Datas)
        {
            if (!IsInternal(name) || GetHash128(name) != bundle.bundleHash128)
                bundleDatas[name] = bundle with { bundleLocation = location };
        }

        MergeAssets(manifest);
    }

    internal static void ClearManifests()
    {
        bundleDatas.Clear();
        bundleNames.Clear();
        atlasNames.Clear();
    }

    static void MergeAssets(BundleDatas manifest)
    {
        HashSet<string> listed = new(StringComparer.OrdinalIgnoreCase);
        HashSet<string> atlases = new(StringComparer.OrdinalIgnoreCase);
        foreach (var (path, place) in manifest.Names)
        {
            if (!listed.Add(path))
            {
                D.Error($"[BundleManager] Duplicate asset path: {path}, bundleName: {bundleNames[path].bundleName}");
                continue;
            }

            bundleNames[path] = place;
            if (Helper.ConvertToAtlasName(path) is not { Length: > 0 } atlas) continue;

            if (atlases.Add(atlas))
                atlasNames[atlas] = path;
            else
                D.Error($"[BundleManager] Duplicate atlas path: {path}");
        }
    }

    /// <summary>Returns the raw file of the manifest, or null if its content is damaged.</summary>
    static async Task<byte[]?> PullAndMergeBundleManifest(BundleLocationEnum location)
    {
        string url = Helper.GetManifestUrl(location);
        var request = Web.Get(url);
        await Wait.Until(() => request.IsDone);
        if (request.Error != null)
            throw new LoadingException($"[Bundles] Failed to fetch remote bundle manifest, {request.Error}, url {url}");
        if (BundleDatas.FromFile(request.Result!.Bytes) is not { } manifest) return null;

        MergeBundleManifest(manifest, location);
        return request.Result.Bytes;
    }

    /// <summary>Reads the manifest from disk if this version has been downloaded before.</summary>
    static async Task MergeConfigCodeManifest(string version)
    {
        string file = Path.Combine(PackCache.Folder, "manifests", version);
        if (File.Exists(file) && ReadManifest(file) is { } stored)
            MergeBundleManifest(stored, REMOTE_CONFIG_CODE_DYNAMIC);
        else if (await PullAndMergeBundleManifest(REMOTE_CONFIG_CODE_DYNAMIC) is { } fetched)
            GameFileUtil.Save(fetched, Path.GetRelativePath(Folders.Data, file));
    }

    static async void MergeDynamicBundleManifest()
    {
        await Wait.NextFrame;
        await PullAndMergeBundleManifest(REMOTE_DYNAMIC);
        IsDynamicBundleInitialized = true;
    }

    static BundleDatas? ReadManifest(string file)
    {
        try
        {
            return BundleDatas.FromFile(File.ReadAllBytes(file));
        }
        catch (Exception damage) when (damage is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            D.Error($"The manifest {file} can't be read: {damage.Message}");
            return null;
        }
    }
}
