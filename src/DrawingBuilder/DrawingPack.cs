using System.IO.Compression;
using System.Security.Cryptography;

namespace DrawingBuilder;

/// <summary>
/// All drawings of a content folder, translated, in one file beside them: a zip with their own paths. Each entry's comment is the hash of
/// the SVG, so that only what has changed is translated anew.
/// </summary>
sealed class DrawingPack(string folder)
{
    readonly string target = Path.Combine(folder, "drawings.zip");

    readonly string unfinished = Path.Combine(folder, "drawings.new");

    /// <summary>False when a drawing is broken. Each is an error of the build, and the old pack stays.</summary>
    public bool Update()
    {
        var drawings = Directory.GetFiles(folder, "*.svg", SearchOption.AllDirectories)
            .ToDictionary(file => Path.GetRelativePath(folder, file).Replace('\\', '/'), File.ReadAllBytes);

        bool allGood = true;
        BeginWithLastPack();
        using (var zip = ZipFile.Open(unfinished, ZipArchiveMode.Update))
        {
            foreach (var entry in zip.Entries.ToArray())
            {
                bool isCurrent = drawings.TryGetValue(entry.FullName, out byte[]? svg) && entry.Comment == HashOf(svg);
                if (isCurrent)
                    drawings.Remove(entry.FullName);
                else
                    entry.Delete();
            }

            var changed = drawings.AsParallel().Select(drawing => (drawing.Key, drawing.Value, Translate(drawing.Key, drawing.Value)));
            foreach (var (path, svg, translated) in changed)
            {
                if (translated != null)
                    Add(zip, path, svg, translated);
                else
                    allGood = false;
            }
        }

        if (allGood) File.Move(unfinished, target, overwrite: true);
        return allGood;
    }

    /// <summary>Copies the last pack. If an older program than this has made it, all drawings are translated anew.</summary>
    void BeginWithLastPack()
    {
        File.Delete(unfinished);
        if (File.GetLastWriteTimeUtc(target) > File.GetLastWriteTimeUtc(typeof(DrawingPack).Assembly.Location))
            File.Copy(target, unfinished);
    }

    static void Add(ZipArchive zip, string path, byte[] svg, byte[] translated)
    {
        var entry = zip.CreateEntry(path, CompressionLevel.Fastest);
        entry.Comment = HashOf(svg);
        using var stream = entry.Open();
        stream.Write(translated);
    }

    /// <returns>Null for a broken drawing, which the build is told of.</returns>
    byte[]? Translate(string path, byte[] svg)
    {
        try
        {
            return Translator.Translate(svg);
        }
        catch (InvalidDataException broken)
        {
            Console.Error.WriteLine($"{Path.Combine(folder, path)}: error: the drawing is broken: {broken.Message}");
            return null;
        }
    }

    static string HashOf(byte[] file) => Convert.ToHexStringLower(SHA256.HashData(file), 0, 12);
}
