namespace Script.Logo;

/// <summary>
/// Finds the hot patches and loads them: those saved by an earlier start before the first scene, those in the bundles after the download.
/// A module is patched once in a run, so a newer patch is saved and waits for the next start.
/// </summary>
public static class HotPatches
{
    public static readonly string[] Modules = ["Assembly-CSharp", "Framework", "SDK"];

    /// <summary>Holds the version and build of the program that has started last.</summary>
    const string BuildVersionFile = "_build_version.txt";

    /// <summary>Holds <see cref="resBuildInfo"/>.</summary>
    const string ResVersionFile = "_res_version.txt";

    const string ShippedFolder = "Assets/Domain";
    const string SavedFolder = "SavedPatches";

    /// <summary>For testers: while the flag file is in the data folder, only the patches in the raw folder count.</summary>
    const string RawFlagFile = "load_raw_patch.txt", RawFolder = "Patch";

    /// <summary>The modules whose patch has been applied or refused, each with its bytes.</summary>
    static readonly Dictionary<string, (byte[] File, bool Applied)> tried = [];

    static bool loadRawPatch;

    /// <summary>The build of the resources: the program's own number, until a download brings another.</summary>
    public static string resBuildInfo { get; private set; } = "";

    static bool loadNewPatch => resBuildInfo != PlatformUtils.GetVersionCode();

    public static string FileName(string module) => $"{module}.patch.bytes";

    /// <summary>Called before all else here. It finds out which patches count.</summary>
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

    public static void InitPatch() => Load("Fail to patch code:", ReadShipped);

    /// <summary>Saves the bundles' patches for the next start, if the version's fourth part names another build of the resources.</summary>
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

    /// <summary>The first start of another build of the program clears what the last one has downloaded.</summary>
    static void ClearAfterUpdate()
    {
        string build = $"{App.Version}.{PlatformUtils.GetVersionCode()}";
        if (GameFileUtil.ReadFile(BuildVersionFile) == build) return;

        D.Log("CheckClearCache: this is another build than the last, {0}", build);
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
                // The game may well run without the patch, and a later one may mend it.
                D.Error($"{complaint} {module}: {failure.Message}");
            }
        }
    }

    static void ApplyOnce(string module, byte[] file)
    {
        if (tried.TryGetValue(module, out var earlier) && (earlier.Applied || earlier.File.SequenceEqual(file)))
            return;

        // A patch that throws half-way has changed methods too.
        tried[module] = (file, Applied: true);
        if (PatchFile.Apply(module, file))
            D.Log($"loading patch {module} hotfix ...");
        else
            tried[module] = (file, Applied: false);
    }

    /// <summary>The build is noted last, so that a start after a failure saves the patches again.</summary>
    static bool SavePatches(string build) =>
        Modules.All(module => SavePatchFile(build, module)) && GameFileUtil.Save(build, ResVersionFile);

    static bool SavePatchFile(string build, string module) =>
        ReadShipped(module) is not { Length: > 0 } file || GameFileUtil.Save(file, $"{SavedFolder}/{build}/{FileName(module)}");

    static byte[]? ReadSaved(string folder, string module) =>
        GameFileUtil.FileExist($"{folder}/{FileName(module)}", out string path) ? File.ReadAllBytes(path) : null;

    static byte[]? ReadShipped(string module) => ResourceMgr.LoadTextBytes($"{ShippedFolder}/{FileName(module)}");
}
