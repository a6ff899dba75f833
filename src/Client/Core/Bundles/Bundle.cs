using static AB.BundleLocationEnum;

namespace AB;

/// <summary>
/// Keeps one bundle open, together with those it depends on, while anybody holds it. A shipped bundle is opened in place, one of the CDN
/// from the cache, and a dynamic one is downloaded if the cache lacks it.
/// </summary>
public sealed class Bundle
{
    const int Tries = 2;

    readonly BundleData data;
    readonly Bundle[] dependencies;
    Loading<ContentPack>? request;
    ContentPack? pack;

    internal Bundle(BundleData data, Bundle[] dependencies, bool background)
    {
        this.data = data;
        this.dependencies = dependencies;
        if (!background)
            OpenNow(Tries);
        else
            request = IsDynamic ? PackCache.Fetch(Helper.GetBundleUrl(data), data.bundleHash128) : ContentPack.OpenAsync(FilePath);
    }

    public string name => data.bundleName;
    public int references { get; private set; }

    /// <summary>Why it gives no assets; null while nothing has failed.</summary>
    public string? error { get => field ?? DependencyError; private set; }

    /// <summary>Whether it is open or has failed, with all that it depends on. Opening only goes on while somebody asks.</summary>
    public bool isDone
    {
        get
        {
            TakeOver();
            return request == null && Array.TrueForAll(dependencies, other => other.isDone);
        }
    }

    public float progress => ((request?.Progress ?? 1) + dependencies.Sum(other => other.progress)) / (dependencies.Length + 1);

    string? DependencyError =>
        Array.Find(dependencies, other => other.error != null) is { } failed
            ? $"Failed to load dependency: {failed.name}, {failed.error}"
            : null;

    bool IsDynamic => data.bundleLocation is not (IN_PACK or REMOTE_CDN);

    string FilePath => data.bundleLocation == IN_PACK ? Helper.GetInternalPath(name) : PackCache.FileOf(name, data.bundleHash128);

    /// <summary>Null when it has failed, and for a bundle of scenes.</summary>
    ContentPack? OpenPack => isDone && error == null && !name.EndsWith(".host", StringComparison.Ordinal) ? pack : null;

    public EngineObject? LoadAsset(string assetName, Type assetType) => OpenPack.Alive?.Load(assetName, assetType);

    public Loading<EngineObject>? LoadAssetAsync(string assetName, Type assetType) => OpenPack.Alive?.LoadAsync(assetName, assetType);

    /// <summary>Stops waiting for the background and opens it now.</summary>
    public void CompleteLoadImmediately()
    {
        foreach (var other in dependencies) other.CompleteLoadImmediately();
        TakeOver();
        if (request == null) return;

        Abandon(request);
        request = null;
        OpenNow(Tries);
    }

    public void Unload()
    {
        if (--references == 0) Bundles.Update();
    }

    internal void Load() => references++;

    internal void Close(bool keepLoaded) => pack.Alive?.Close(keepLoaded);

    internal void Dispose()
    {
        Close(keepLoaded: false);
        foreach (var other in dependencies) other.Unload();
    }

    /// <summary>Closes what the background still opens, as soon as it is there.</summary>
    static async void Abandon(Loading<ContentPack> request)
    {
        await Wait.Until(() => request.IsDone);
        request.Result.Alive?.Close(keepLoaded: true);
    }

    /// <summary>Takes over what the background has opened, if that is there. What has failed is tried again at once.</summary>
    void TakeOver()
    {
        if (request is not { IsDone: true }) return;

        pack = request.Result;
        request = null;
        if (pack == null) OpenNow(Tries - 1);
    }

    void OpenNow(int tries)
    {
        for (int tried = 0; tried < tries && pack == null; tried++)
            pack = IsDynamic ? PackCache.FetchNow(Helper.GetBundleUrl(data), data.bundleHash128) : ContentPack.Open(FilePath);
        if (pack != null) return;

        error = $"{name} LoadFromFile failed.";
        D.Error(error);
        Helper.CallLoadResFailAction();
    }
}
