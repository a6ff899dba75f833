using System.IO.Compression;

namespace Platform;

/// <summary>The index of a folder or pack, which finds the stored file for a requested path. Thread-safe.</summary>
sealed class ContentFiles
{
    public const string LinksFile = "links.tsv";

    /// <summary>The drawings of a folder as translated by the build, under their original paths.</summary>
    const string DrawingsFile = "drawings.zip";

    public static readonly string[] PictureExtensions = [".svg", ".png", ".jpg"], SoundExtensions = [".ogg", ".wav"];

    /// <summary>Extensions in requested paths, and those under which the files may be stored.</summary>
    static readonly (string Requested, string[] Stored)[] FileExtensions =
    [
        (".png", PictureExtensions),
        (".jpg", PictureExtensions),
        (".template", [".xml", .. PictureExtensions]),
        (".asset", [".xml"]),
        (".mat", [".xml"]),
        (".controller", [".xml"]),
        (".tsv.txt", [".tsv"]),
        (".proto.txt", [".proto"]),
        (".def.txt", [".def"]),
        (".ogg", SoundExtensions),
        (".wav", SoundExtensions),
        (".mp3", SoundExtensions),
    ];

    readonly Dictionary<string, ContentFile> files = new(StringComparer.OrdinalIgnoreCase);

    public ContentFiles(IEnumerable<ContentFile> stored)
    {
        foreach (var file in stored) files[file.Path] = file;
        if (files.TryGetValue(LinksFile, out var links)) AddLinks(links.ReadText());
    }

    /// <summary>The paths of all files, and all aliases.</summary>
    public IEnumerable<string> Paths => files.Keys;

    public static ContentFiles FromFolder(string folder)
    {
        string drawings = Path.Combine(folder, DrawingsFile);
        var plain = from file in PlainFilesOf(folder)
                    select new ContentFile(Path.GetRelativePath(folder, file).Replace('\\', '/'), () => PreloadedFiles.Read(file));
        return new(File.Exists(drawings) ? plain.Concat(FilesIn(ZipFile.OpenRead(drawings))) : plain);
    }

    /// <summary>All files except the drawings that the build has translated and the pack with the translations.</summary>
    public static IEnumerable<string> PlainFilesOf(string folder)
    {
        string drawings = Path.Combine(folder, DrawingsFile);
        bool isBuilt = File.Exists(drawings);
        return from file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
               where !isBuilt || !file.EndsWith(".svg") && file != drawings
               select file;
    }

    public static ContentFiles FromZip(ZipArchive zip) => new(FilesIn(zip));

    /// <summary>Finds a file. If the path has no extension, the wanted type determines which extensions to try.</summary>
    public ContentFile? Find(string path, Type? kind = null)
    {
        if (files.TryGetValue(path, out var file)) return file;

        foreach (string spelling in CandidatePaths(path, kind))
            if (files.TryGetValue(spelling, out file)) return file;
        return null;
    }

    public static IEnumerable<string> CandidatePaths(string path, Type? kind)
    {
        path = path.Replace('\\', '/').Replace("//", "/");
        yield return path;

        var (requested, stored) = Array.Find(FileExtensions, ending => path.EndsWith(ending.Requested, StringComparison.OrdinalIgnoreCase));
        foreach (string ending in stored ?? (kind == null ? [] : ExtensionsOf(kind)))
            yield return path[..^(requested?.Length ?? 0)] + ending;
    }

    static string[] ExtensionsOf(Type kind) =>
        kind == typeof(Picture) || kind == typeof(Texture) ? PictureExtensions
        : kind == typeof(Sound) ? SoundExtensions
        : kind == typeof(TextAsset) ? [".txt", ".tsv", ".bytes"]
        : [".xml"];

    static IEnumerable<ContentFile> FilesIn(ZipArchive zip) =>
        from entry in zip.Entries
        where entry.Name != ""
        select new ContentFile(entry.FullName, () => Unpack(entry));

    void AddLinks(string table)
    {
        foreach (var (index, line) in table.Split('\n', StringSplitOptions.TrimEntries).Index())
        {
            if (line == "" || line.StartsWith('#')) continue;

            if (line.Split('\t', StringSplitOptions.RemoveEmptyEntries) is [var requested, var stored] && Find(stored) is { } file)
                files.TryAdd(Path.ChangeExtension(requested, Path.GetExtension(file.Path)), file);
            else
                Log.Error($"{LinksFile}({index + 1}): expected a path, a tab and the path of a file that exists");
        }
    }

    static byte[] Unpack(ZipArchiveEntry entry)
    {
        lock (entry.Archive)
        {
            using var packed = entry.Open();
            var bytes = new MemoryStream();
            packed.CopyTo(bytes);
            return bytes.ToArray();
        }
    }
}
