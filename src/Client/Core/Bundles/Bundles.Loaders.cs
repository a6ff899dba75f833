namespace AB;

// One loader for each open bundle, shared by all who hold it.
public static partial class Bundles
{
    static readonly Dictionary<string, Bundle> bundles = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The chain of bundles that are taking their dependencies right now. One that turns up in it again is a cycle.</summary>
    static readonly HashSet<string> opening = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Takes a reference on the loader, which <see cref="Bundle.Unload"/> gives back. Null for a bundle that no manifest lists.
    /// </summary>
    public static Bundle? Load(string bundleName, bool background = false)
    {
        var loader = bundles.GetValueOrDefault(bundleName) ?? CreateBundleLoader(bundleName, background);
        loader?.Load();
        return loader;
    }

    /// <summary>Opens the common bundle in the version that the manifests now name, and with it all that must always be at hand.</summary>
    public static void OpenCommon()
    {
        CloseAll();
        if (Find(Helper.CommonBundleName) != null) Load(Helper.CommonBundleName);
    }

    /// <summary>Closes every bundle and forgets their assets. What is on the screen came from them, and stays.</summary>
    internal static void CloseAll()
    {
        Assets.Forget();
        foreach (var loader in bundles.Values) loader.Close(keepLoaded: true);
        bundles.Clear();
    }

    /// <summary>Closes the bundles that nobody holds. One that is still opening is left for a later call.</summary>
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
