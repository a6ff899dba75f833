namespace AB;

/// <summary>
/// One asset that somebody holds, with a reference on its bundle. A routine may yield it, and then waits until it is loaded. Without a
/// bundle it comes from the content folder.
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

    /// <summary>What the first holder asked for.</summary>
    public Type assetType { get; }

    public int references { get; private set; }
    public bool disposed { get; private set; }

    /// <summary>Null until it is done, and when it is missing.</summary>
    public EngineObject? asset => As(assetType);

    /// <summary>Loading only goes on while somebody asks: the first question after the bundle has come begins to load the asset.</summary>
    public bool isDone
    {
        get
        {
            if (!loaded) loaded = disposed || GoOnLoading();
            return loaded;
        }
    }

    public float progress => isDone ? 1 : ((bundle?.progress ?? 1) + (loading?.Progress ?? 0)) / 2;

    object? IEnumerator.Current => null;

    /// <summary>One file may serve as several kinds: as a picture, as a texture, and as a template that shows it.</summary>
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

    /// <summary>True when that was the last reference.</summary>
    public bool Unload()
    {
        if (disposed || --references > 0) return false;

        disposed = true;
        Assets.NotifyAssetDisposed(this);
        bundle?.Unload();
        if (assetType == typeof(TextAsset)) Content.DropUnused();
        return true;
    }

    public void DelayUnload(float delay) => RoutineMgr.DelayTimeCall(delay, () => Unload());

    internal void Load() => references++;

    bool IEnumerator.MoveNext() => !isDone;

    void IEnumerator.Reset() => throw new NotSupportedException();

    /// <returns>Whether the asset is there.</returns>
    bool GoOnLoading()
    {
        if (bundle is { isDone: false }) return false;

        loading ??= bundle == null ? Content.LoadAsync(assetPath, assetType) : bundle.LoadAssetAsync(assetPath, assetType);
        return loading == null || loading.IsDone;
    }
}
