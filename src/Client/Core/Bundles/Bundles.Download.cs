namespace AB;

// Downloads changed bundles into the cache.
public static partial class Bundles
{
    const int MaxParallelDownloads = 8;
    const int MaxDownloadTries = 3;
    const float RetrySeconds = 1;

    /// <summary>Seconds without data after which a download counts as failed.</summary>
    const float StallTimeout = 30;

    /// <summary>Returns the remote bundles that are missing from the cache or damaged.</summary>
    public static List<BundleData> GetChangedList() => [.. bundleDatas.Values.Where(NeedsDownload)];

    /// <summary>Whether any manifest has replaced or added bundles.</summary>
    public static bool HasRemoteBundles => !bundleDatas.Keys.All(IsInternal);

    /// <summary>Downloads the bundles. Each completed one stays in the cache, even if another one fails.</summary>
    /// <param name="dealcb">Called with the bytes received so far and the total.</param>
    /// <exception cref="LoadingException">A bundle couldn't be downloaded, even after several tries.</exception>
    /// <exception cref="IOException">The cache can't be written.</exception>
    public static Task UpgradeBundles(IReadOnlyList<BundleData> changed, Action<long, long> dealcb)
    {
        long total = changed.Sum(bundle => bundle.bundleSize);
        long[] arrived = new long[changed.Count];
        int next = 0;
        return Task.WhenAll(Enumerable.Range(0, MaxParallelDownloads).Select(_ => DownloadQueued()));

        async Task DownloadQueued()
        {
            while (next < changed.Count)
            {
                int index = next++;
                await UpgradeBundle(changed[index], share =>
                {
                    arrived[index] = (long)(changed[index].bundleSize * (double)share);
                    dealcb(arrived.Sum(), total);
                });
            }
        }
    }

    /// <summary>
    /// Saves a copy of the updated loading screen for the next start, when it is shown before any manifest is fetched. If there is no
    /// update, deletes the saved copy.
    /// </summary>
    public static void SaveLoadingScreen()
    {
        if (Find(Helper.LogoLoadingTemplateName) is { bundleLocation: not BundleLocationEnum.IN_PACK } updated)
        {
            string cached = PackCache.FileOf(updated.bundleName, updated.bundleHash128);
            GameFileUtil.Save(File.ReadAllBytes(cached), Helper.LogoLoadingTemplateName);
        }
        else
        {
            GameFileUtil.FileRemove(Helper.LogoLoadingTemplateName);
        }
    }

    public static void OpenSavedLoadingScreen() => ContentPack.Open(GameFileUtil.GetWritePath(Helper.LogoLoadingTemplateName));

    static bool NeedsDownload(BundleData bundle) =>
        !IsInternal(bundle.bundleName) && !PackCache.IsCached(bundle.bundleName, bundle.bundleHash128);

    static async Task UpgradeBundle(BundleData bundle, Action<float> report)
    {
        for (int tries = 1; ; tries++)
        {
            var request = Web.Get(Helper.GetBundleUrl(bundle), StallTimeout);
            do
            {
                await Wait.NextFrame;
                report(request.Error == null ? request.Progress : 0);
            }
            while (!request.IsDone);

            if (request.Error == null && PackCache.Store(bundle.bundleName, bundle.bundleHash128, request.Result!.Bytes))
                return;

            string failure = $"The download of {bundle.bundleName} failed: {request.Error ?? "its hash doesn't match the manifest"}";
            if (tries == MaxDownloadTries) throw new LoadingException(failure);

            Log.Warning(failure);
            await Wait.RealSeconds(RetrySeconds);
        }
    }
}
