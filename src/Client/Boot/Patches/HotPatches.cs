namespace Script.Logo;

/// <summary>
/// Before the first scene, applies the hot patches that an earlier run has saved. The patches of a new build of the resources are saved for
/// the next start.
/// </summary>
public static class HotPatches
{
    public static readonly string[] Modules = ["Assembly-CSharp", "Framework", "SDK"];

    /// <summary>Stores the version and build of the program that was started last.</summary>
    const string BuildVersionFile = "_build_version.txt";

    /// <summary>Holds <see cref="resBuildInfo"/>.</summary>
    const string ResVersionFile = "_res_version.txt";

    const string ShippedFolder = "Assets/Domain";
    const string SavedFolder = "SavedPatches";

    /// <summary>For testers: if the flag file is in the data folder, only patches in the raw folder are loaded.</summary>
    const string RawFlagFile = "load_raw_patch.txt", RawFolder = "Patch";

    /// <summary>The last patch that was tried for each module.</summary>
    static readonly Dictionary<string, (byte[] File, bool Applied)> tried = [];

    static bool loadRawPatch;

    /// <summary>Build number of the resources, which is that of the program until <see cref="OnDownloadOver"/> stores another.</summary>
    public static string resBuildInfo { get; private set; } = "";

    static bool loadNewPatch => resBuildInfo != PlatformUtils.GetVersionCode();

    public static string FileName(string module) => $"{module}.patch.bytes";

    /// <summary>
    /// If another build was started last, deletes its downloads. Then determines which patches to load. Must be called before patches are
    /// loaded.
    /// </summary>
    public static void CheckClearCache()
    {
        ClearAfterUpdate();
        ReadState();
    }

    public static void InitSavePatch()
    {
        D.Log("Init loadRawPatch={0} loadNewPatch={1}", loadRawPatch, loadNewPatch);
        Load("Load Patch Error", module => ReadSaved($"{SavedFolder}/{resBuildInfo}", module));
    }

    /// <summary>
    /// Applies the patches in the bundles to modules that aren't patched yet, unless the resources still have the program's build number.
    /// </summary>
    public static void InitPatch() => Load("Fail to patch code:", ReadShipped);

    /// <summary>
    /// Saves the patches in the bundles for the next start if the fourth part of the version is a new build of the resources.
    /// </summary>
    public static void OnDownloadOver(string configCodeVersion)
    {
        BILogInfo.UpdateFTEStageParameter("OnDownloadOver End");
        if (configCodeVersion.Split('.') is not [_, _, _, var build] || !GameFileUtil.IsPlainName(build))
            return;

        if (build != resBuildInfo && SavePatches(build))
        {
            CacheController.DeleteFolder(GameFileUtil.GetWritePath($"{SavedFolder}/{resBuildInfo}"));
            resBuildInfo = build;
        }

        LogoLoading.ShowVerInfo(build);
    }

    /// <summary>If another build was started last, deletes its bundles, patches and logs.</summary>
    static void ClearAfterUpdate()
    {
        string build = $"{App.Version}.{PlatformUtils.GetVersionCode()}";
        if (GameFileUtil.ReadFile(BuildVersionFile) == build) return;

        D.Log("CheckClearCache: the build has changed since the last start, {0}", build);
        CacheController.DoClearCache();
        CacheController.DeleteFolder(GameFileUtil.GetWritePath(SavedFolder));
        GameFileUtil.FileRemove(AB.Helper.LogoLoadingTemplateName);
        GameFileUtil.Save(PlatformUtils.GetVersionCode(), ResVersionFile);
        GameFileUtil.Save(build, BuildVersionFile);
    }

    static void ReadState()
    {
        loadRawPatch = GameFileUtil.FileExist(RawFlagFile);
        string stored = GameFileUtil.ReadFile(ResVersionFile);
        resBuildInfo = GameFileUtil.IsPlainName(stored) ? stored : PlatformUtils.GetVersionCode();
    }

    static void Load(string complaint, Func<string, byte[]?> read)
    {
        foreach (string module in Modules)
        {
            try
            {
                byte[]? file = loadRawPatch ? ReadSaved(RawFolder, module)
                    : loadNewPatch ? read(module)
                    : null;
                if (file is { Length: > 0 }) ApplyOnce(module, file);
            }
            catch (Exception failure)
            {
                // The game may work without the patch, and a later patch may fix the problem.
                D.Error($"{complaint} {module}: {failure.Message}");
            }
        }
    }

    static void ApplyOnce(string module, byte[] file)
    {
        if (tried.TryGetValue(module, out var earlier) && (earlier.Applied || earlier.File.SequenceEqual(file)))
            return;

        // Mark it as applied first: a patch that throws halfway may already have replaced some methods.
        tried[module] = (file, Applied: true);
        if (PatchFile.Apply(module, file))
            D.Log($"loading patch {module} hotfix ...");
        else
            tried[module] = (file, Applied: false);
    }

    /// <summary>Saves the patches, and then the build number. If saving fails, the next start tries again.</summary>
    static bool SavePatches(string build) =>
        Modules.All(module => SavePatchFile(build, module)) && GameFileUtil.Save(build, ResVersionFile);

    static bool SavePatchFile(string build, string module) =>
        ReadShipped(module) is not { Length: > 0 } file || GameFileUtil.Save(file, $"{SavedFolder}/{build}/{FileName(module)}");

    static byte[]? ReadSaved(string folder, string module) =>
        GameFileUtil.FileExist($"{folder}/{FileName(module)}", out string path) ? File.ReadAllBytes(path) : null;

    static byte[]? ReadShipped(string module) => ResourceMgr.LoadTextBytes($"{ShippedFolder}/{FileName(module)}");
}
