namespace LocalServer;

/// <summary>Serves a folder of packed bundles as the CDN, regardless of the path that the client puts before the file name.</summary>
sealed class CdnFeature(World world)
{
    public const string Route = "/cdn/";

    const string BundleFolder = "AssetBundles";
    const string Manifest = "AssetBundles_size";

    /// <summary>The folder with the output of the packing step; null if there is no CDN.</summary>
    public string? Folder { get; set; } = world.Options.CdnFolder;

    /// <summary>Names of all requested files, collected while the server is recording.</summary>
    public List<string> RequestedFiles { get; } = [];

    /// <summary>Changes whenever the manifest does; empty without a CDN.</summary>
    public string Version => Read(Manifest) is { } manifest ? $"{PackCache.HashOf(manifest):x32}"[..8] : "";

    [Route(Route)]
    public WebAnswer Serve(WebCall call)
    {
        string name = call.Path.Split('/')[^1];
        if (world.Options.Record) RequestedFiles.Add(name);
        string file = name.EndsWith("_size", StringComparison.Ordinal) ? Manifest : name;
        return Read(file) is { } bytes ? new WebAnswer(200, bytes) : new WebAnswer(404);
    }

    /// <summary>The name is only compared with those in the folder, so it can't lead to any other file.</summary>
    byte[]? Read(string name)
    {
        string[] files = Folder == null ? [] : Directory.GetFiles(Path.Combine(Folder, BundleFolder));
        return Array.Find(files, file => Path.GetFileName(file) == name) is { } found ? File.ReadAllBytes(found) : null;
    }
}
