namespace AB;

/// <summary>
/// A reference-counted asset, which also holds a reference to its bundle. A routine can yield it to wait until it is loaded. An asset
/// without a bundle is loaded by <see cref="Content"/>.
/// </summary>
public sealed class Asset : IEnumerator
{
    readonly Bundle? bundle;
    Loading? loading;
    bool loaded;
    bool isLoggedAsMissing;

    internal Asset(string path, Type type, bool background)
    {
        assetPath = path;
        assetType = type;
        loaded = !background;
        if (Bundles.GetBundleName(path, type) is { } place)
            bundle = Bundles.Load(place.bundleName, background);
    }

    public string assetPath { get; }

    /// <summary>The type that was requested first.</summary>
    public Type assetType { get; }

    public int references { get; private set; }
    public bool disposed { get; private set; }

    /// <summary>Null while loading, and if the asset is missing or has been released.</summary>
    public EngineObject? asset => As(assetType);

    /// <summary>Reading this drives the loading: the first read after the bundle is open starts to load the asset.</summary>
    public bool isDone
    {
        get
        {
            if (!loaded) loaded = disposed || ContinueLoading();
            return loaded;
        }
    }

    public float progress => isDone ? 1 : ((bundle?.progress ?? 1) + (loading?.Progress ?? 0)) / 2;

    object? IEnumerator.Current => null;

    /// <summary>Returns the asset as another type. One file can serve as a picture, a texture and a template that shows it.</summary>
    public EngineObject? As(Type kind)
    {
        if (disposed || !isDone) return null;
        if (bundle != null) return bundle.LoadAsset(assetPath, kind);

        var thing = Content.Load(assetPath, kind);
        if (thing == null && kind == assetType && !isLoggedAsMissing)
        {
            isLoggedAsMissing = true;
            Log.Info($"bundlePath is Null <= {assetPath}");
        }

        return thing;
    }

    public void CompleteLoadImmediately()
    {
        bundle?.CompleteLoadImmediately();
        loaded = true;
    }

    /// <summary>Releases one reference. Returns true if it was the last one.</summary>
    public bool Unload()
    {
        if (disposed || --references > 0) return false;

        disposed = true;
        Assets.NotifyAssetDisposed(this);
        bundle?.Unload();
        if (assetType == typeof(TextAsset)) Content.UnloadUnused();
        return true;
    }

    public void DelayUnload(float delay) => RoutineMgr.DelayTimeCall(delay, () => Unload());

    internal void Load() => references++;

    bool IEnumerator.MoveNext() => !isDone;

    void IEnumerator.Reset() => throw new NotSupportedException();

    /// <returns>Whether loading has finished.</returns>
    bool ContinueLoading()
    {
        if (bundle is { isDone: false }) return false;

        loading ??= bundle == null ? Content.LoadAsync(assetPath, assetType) : bundle.LoadAssetAsync(assetPath, assetType);
        return loading == null || loading.IsDone;
    }
}
