namespace AB;

// One shared loader for each open bundle.
public static partial class Bundles
{
    static readonly Dictionary<string, Bundle> bundles = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Bundles whose dependencies are currently being loaded. If one of them comes up again, there is a cycle.</summary>
    static readonly HashSet<string> opening = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Returns the loader and takes a reference, which <see cref="Bundle.Unload"/> releases. Null for a bundle that isn't in any manifest.
    /// </summary>
    public static Bundle? Load(string bundleName, bool background = false)
    {
        var loader = bundles.GetValueOrDefault(bundleName) ?? CreateBundleLoader(bundleName, background);
        loader?.Load();
        return loader;
    }

    /// <summary>Closes all bundles, then opens the current versions of the common bundle and its dependencies.</summary>
    public static void OpenCommon()
    {
        CloseAll();
        if (Find(Helper.CommonBundleName) != null) Load(Helper.CommonBundleName);
    }

    /// <summary>Closes all bundles and forgets their assets. Assets that are already in use stay loaded.</summary>
    internal static void CloseAll()
    {
        Assets.ClearAssets();
        foreach (var loader in bundles.Values) loader.Close(keepLoaded: true);
        bundles.Clear();
    }

    /// <summary>Closes bundles that are no longer referenced. A bundle that is still opening is left for a later call.</summary>
    public static void Update()
    {
        while (bundles.Values.FirstOrDefault(loader => loader is { references: < 1, isDone: true }) is { } unused)
        {
            bundles.Remove(unused.name);
            unused.Dispose();
        }
    }

    static Bundle? CreateBundleLoader(string name, bool background)
    {
        if (Find(name) is not { } data)
        {
            D.Error($" Get Bundle Location Error, No Have This Bundle {name}");
            return null;
        }

        opening.Add(name);
        if (data.bundleDependencies.Any(opening.Contains)) Log.Warning($"Cyclic dependence {name}");
        var needed = data.bundleDependencies.Where(other => !opening.Contains(other));
        Bundle[] dependencies = [.. needed.Select(other => Load(other, background)).OfType<Bundle>()];
        opening.Remove(name);

        var loader = new Bundle(data, dependencies, background);
        bundles[name] = loader;
        return loader;
    }
}
