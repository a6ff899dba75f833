using static AB.BundleLocationEnum;

namespace AB;

/// <summary>
/// A reference-counted bundle, which also references its dependencies. Shipped bundles are opened in place and CDN bundles from the cache.
/// Dynamic bundles are downloaded if they aren't cached.
/// </summary>
public sealed class Bundle
{
    const int MaxTries = 2;

    readonly BundleData data;
    readonly Bundle[] dependencies;
    Loading<ContentPack>? request;
    ContentPack? pack;

    internal Bundle(BundleData data, Bundle[] dependencies, bool background)
    {
        this.data = data;
        this.dependencies = dependencies;
        if (!background)
            OpenNow(MaxTries);
        else
            request = IsDynamic ? PackCache.Fetch(Helper.GetBundleUrl(data), data.bundleHash128) : ContentPack.OpenAsync(FilePath);
    }

    public string name => data.bundleName;
    public int references { get; private set; }

    /// <summary>Why the bundle, or one of its dependencies, failed to load; null if there was no error.</summary>
    public string? error { get => field ?? DependencyError; private set; }

    /// <summary>Whether the bundle and all its dependencies have been opened or have failed. Reading this drives the loading.</summary>
    public bool isDone
    {
        get
        {
            CompleteLoad();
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

    /// <summary>Null while loading, if loading failed, and for a bundle of scenes.</summary>
    ContentPack? OpenPack => isDone && error == null && !name.EndsWith(".host", StringComparison.Ordinal) ? pack : null;

    public EngineObject? LoadAsset(string assetName, Type assetType) => OpenPack.Alive?.Load(assetName, assetType);

    public Loading<EngineObject>? LoadAssetAsync(string assetName, Type assetType) => OpenPack.Alive?.LoadAsync(assetName, assetType);

    /// <summary>Opens the bundle synchronously instead of waiting for the background load.</summary>
    public void CompleteLoadImmediately()
    {
        foreach (var other in dependencies) other.CompleteLoadImmediately();
        CompleteLoad();
        if (request == null) return;

        CloseWhenLoaded(request);
        request = null;
        OpenNow(MaxTries);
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

    /// <summary>Closes a pack that is still being opened in the background, as soon as it is ready.</summary>
    static async void CloseWhenLoaded(Loading<ContentPack> request)
    {
        await Wait.Until(() => request.IsDone);
        request.Result.Alive?.Close(keepLoaded: true);
    }

    /// <summary>Takes the result of the background load, if it has finished. If it failed, tries again at once.</summary>
    void CompleteLoad()
    {
        if (request is not { IsDone: true }) return;

        pack = request.Result;
        request = null;
        if (pack == null) OpenNow(MaxTries - 1);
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
