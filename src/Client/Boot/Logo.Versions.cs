using AB;
using static System.FormattableString;

namespace Script.Logo;

// Determines which version of the client and the resources to run, and downloads missing files.
public sealed partial class Logo
{
    /// <summary>Downloads larger than this need the player's consent.</summary>
    const long MaxUnconfirmedBytes = 512 * 1024;

    const double Megabyte = 1024 * 1024;

    string remoteDynamicConfigCodeVersion = "";

    /// <summary>Whether this client is too old and must be updated.</summary>
    public bool IsNeedVerForceUpdate { get; private set; }

    async Task InitVerRes()
    {
        D.Log("InitVerRes: default cache path = {0}", PackCache.Folder);
        await FindLocalCdn();
        FPS.CheckGameCaton("LogoVerRes=====171");
        IsNeedVerForceUpdate = VerForceUpdateUtils.IsNeedForceVerUpdate(isShowPanel: false);
        D.Log("IsNeedForceVerUpdate {0}", IsNeedVerForceUpdate);

        BILogInfo.UpdateFTEStageParameter("Assets.Initialize Start");
        await MergeManifests();
        FPS.CheckGameCaton("LogoVerRes=====180");
        BILogInfo.UpdateFTEStageParameter("Assets.Initialize End");
        AB.Helper.RegisterLoadResFailAction(OnLoadResFailAction);

        if (IsNeedVerForceUpdate)
        {
            VerForceUpdateUtils.ShowVerUpdatePanel();
            return;
        }

        if (Bundles.HasRemoteBundles) await UpdateBundles();
        Bundles.SaveLoadingScreen();
    }

    /// <summary>Replaces the entrance's CDN by the one named in a file that a test build may contain, if that one responds.</summary>
    static async Task FindLocalCdn()
    {
        string file = Path.Combine(Folders.Program, "localcdn.txt");
        if (!File.Exists(file)) return;

        string cdn = File.ReadAllText(file).Trim();
        try
        {
            if (!NetUtils.IsSecureAddress(cdn))
                throw new LoadingException("only HTTPS is allowed for other machines");

            var version = await Web.Get(cdn + "version.txt", timeout: 3);
            Entrance.SetEntranceInfo(EntranceKey.CDNUrl, cdn);
            Entrance.SetEntranceInfo(EntranceKey.ResourceVersion, version!.Text.Trim());
            D.Log("GetLocalVersion: cdn url = {0}, res_version = {1}", cdn, Entrance.GetEntranceInfo(EntranceKey.ResourceVersion));
        }
        catch (LoadingException failure)
        {
            Log.Warning($"GetLocalVersion: Fail to get version file from cdn, {failure.Message}");
        }
    }

    Task MergeManifests()
    {
        string cdn = Entrance.GetEntranceInfo(EntranceKey.CDNUrl) ?? "";
        string resources = VersionOf(EntranceKey.ResourceVersion);
        string dynamic = VersionOf(EntranceKey.RemoteDynamicResVersion);
        string configCode = VersionOf(EntranceKey.ConfigCodeDynamicVersion);
        string randomMap = VersionOf(EntranceKey.RandomMapVersion);
        remoteDynamicConfigCodeVersion = configCode;
        if (cdn == "" || IsNeedVerForceUpdate) return Task.CompletedTask;

        Assets.AssetRootPath = resources == "" ? Assets.NoCdn : Root("dlc", resources);
        Assets.DynamicAssetRootPath = Root("dynamic", dynamic);
        Assets.ConfigCodeDynamicAssetRootPath = Root("ConfigCodeDynamic", configCode);
        Assets.DyanmicRandomMapRootPath = Root("dynamicMap", randomMap);

        // The program's own version stands for the code that it was shipped with, so there is nothing to download.
        string newConfigCode = configCode == AppInfo.Version ? "" : configCode;
        return Bundles.InitializeBundles(isCheckDynamic: dynamic != "", newConfigCode, isCheckRandomMap: randomMap != "");

        string Root(string kind, string version) => $"{cdn}{kind}/{AB.Helper.GetPlatformName()}/{version}/";
    }

    /// <summary>Returns a version, or an empty string if it isn't a plain name: versions are used as names of files and folders.</summary>
    static string VersionOf(string key)
    {
        string version = Entrance.GetEntranceInfo(key) ?? "";
        if (version == "" || GameFileUtil.IsPlainName(version)) return version;

        D.Error($"[Logo] The entrance's {key} isn't a plain name, and is ignored.");
        return "";
    }

    static async Task UpdateBundles()
    {
        var changed = Bundles.GetChangedList();
        long size = changed.Sum(bundle => bundle.bundleSize);
        FPS.CheckGameCaton("LogoVerRes=====183");
        if (size > MaxUnconfirmedBytes)
        {
            await LogoLoading.ConfirmOrQuit(
                BootText.UpdateTitle, BootText.UpdateQuestion(Invariant($"{size / Megabyte:F3}")), BootText.Download);
        }

        FPS.CheckGameCaton("LogoVerRes=====199");
        while (await DownloadRes(changed) is { } advice)
        {
            await LogoLoading.ConfirmOrQuit(BootText.Note, advice, BootText.Retry);
            changed = Bundles.GetChangedList();
        }

        if (size > 0) LogoLoading.ShowLoading(0);
        Bundles.OpenCommon();
        TableSet.Current = new TableSet(new ResourceTableSource());
    }

    /// <summary>Returns null on success, otherwise a message that tells the player what to do.</summary>
    static async Task<string?> DownloadRes(List<BundleData> changed)
    {
        try
        {
            await Bundles.UpgradeBundles(changed, ShowDownloadProgress);
            return null;
        }
        catch (Exception failure) when (failure is LoadingException or IOException)
        {
            D.Error($"The update failed. {failure.Message}");
            return failure is IOException ? BootText.CannotSave : BootText.CannotDownload;
        }
    }

    static void ShowDownloadProgress(long done, long total)
    {
        // The bar is full a little early, at nine tenths of the bytes.
        float percent = done / (Math.Max(1, total) * .9f) * 100;
        LogoLoading.UpdateLoading(percent, Invariant($"{done / Megabyte:F2}m/{total / Megabyte:F2}m"));
    }
}
