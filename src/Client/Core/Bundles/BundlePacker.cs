using System.IO.Compression;
using System.Text;

namespace AB;

/// <summary>
/// Packs a content folder into bundles and their manifest. The output is deterministic, so bundles of unchanged files keep their hash.
/// </summary>
public static class BundlePacker
{
    /// <summary>The only bundle that the common bundle doesn't depend on. It is opened when one of its assets is requested.</summary>
    const string PatchBundle = "domain.ab";

    static readonly DateTimeOffset fixedTimestamp = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>
    /// Writes the files to <paramref name="target"/>/AssetBundles. They can be shipped with a program or served by a CDN.
    /// </summary>
    public static BundleDatas Pack(string contentFolder, string target)
    {
        string folder = Directory.CreateDirectory(Path.Combine(target, Helper.BundleSaveName)).FullName;
        var shipped = Content.ListFolder(contentFolder).Where(file => IsShipped(file.Stored));
        var groups = shipped.ToLookup(file => BundleOf(file.Stored));
        string[] alwaysOpen = [.. groups.Select(files => files.Key).Except([Helper.CommonBundleName, PatchBundle])];

        var manifest = new BundleDatas();
        foreach (var files in groups)
        {
            byte[] zip = Zip([.. files]);
            File.WriteAllBytes(Path.Combine(folder, files.Key), zip);

            string[] dependencies = files.Key == Helper.CommonBundleName ? alwaysOpen : [];
            manifest.Datas[files.Key] = new(files.Key, PackCache.HashOf(zip), zip.Length, dependencies);
            foreach (var (path, _, _) in files) manifest.Names[Helper.FixTextAssetExt(path)] = new(files.Key);
        }

        File.WriteAllBytes(Path.Combine(folder, Helper.ManifestName), manifest.ToFile());
        return manifest;
    }

    static bool IsShipped(string path) => path != Content.LinksFile && !path.EndsWith(".sample.xml") && !path.StartsWith("Review/");

    static string BundleOf(string path) => path.ToLowerInvariant().Split('/') switch
    {
        ["boot", ..] => Helper.LogoLoadingTemplateName,
        ["art", var group, _, ..] => $"art_{group}.ab",
        ["assets", "domain", ..] => PatchBundle,
        ["assets", "res", "i18n", ..] => "localization.ab",
        ["assets", "res", "config", ..] => "config.ab",
        ["assets", "res", "map", ..] => "map.ab",
        ["assets", "q5", "res", "audio", ..] => "audio.ab",
        ["assets", ..] => "templates.ab",
        _ => Helper.CommonBundleName,
    };

    /// <summary>Packs links as links, in the same bundle as the file that they point to.</summary>
    static byte[] Zip((string Path, string Stored, Func<byte[]> Read)[] files)
    {
        var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            foreach (var (path, _, read) in files.Where(file => file.Path == file.Stored))
                Add(zip, path, read());

            var links = files.Where(file => file.Path != file.Stored);
            string linkLines = string.Concat(links.Select(link => $"{link.Path}\t{link.Stored}\n"));
            if (linkLines != "") Add(zip, Content.LinksFile, Encoding.UTF8.GetBytes(linkLines));
        }

        return bytes.ToArray();
    }

    static void Add(ZipArchive zip, string path, byte[] bytes)
    {
        var entry = zip.CreateEntry(path);
        entry.LastWriteTime = fixedTimestamp;
        using var stream = entry.Open();
        stream.Write(bytes);
    }
}
