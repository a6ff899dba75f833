using System.IO.Compression;
using System.Security.Cryptography;

namespace DrawingBuilder;

/// <summary>
/// All drawings of a content folder, translated and packed into one zip there under their relative paths. Each entry's comment holds
/// the hash of the SVG, so that only changed drawings are translated again.
/// </summary>
sealed class DrawingPack(string folder)
{
    readonly string target = Path.Combine(folder, "drawings.zip");

    readonly string tempPath = Path.Combine(folder, "drawings.new");

    /// <summary>Returns false if a drawing is broken. Each broken drawing is reported as a build error, and the old pack is kept.</summary>
    public bool Update()
    {
        var drawings = Directory.GetFiles(folder, "*.svg", SearchOption.AllDirectories)
            .ToDictionary(file => Path.GetRelativePath(folder, file).Replace('\\', '/'), File.ReadAllBytes);

        bool allGood = true;
        CopyPreviousPack();
        using (var zip = ZipFile.Open(tempPath, ZipArchiveMode.Update))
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

        if (allGood) File.Move(tempPath, target, overwrite: true);
        return allGood;
    }

    /// <summary>Starts from a copy of the last pack. If an older build of this tool wrote it, all drawings are translated again.</summary>
    void CopyPreviousPack()
    {
        File.Delete(tempPath);
        if (File.GetLastWriteTimeUtc(target) > File.GetLastWriteTimeUtc(typeof(DrawingPack).Assembly.Location))
            File.Copy(target, tempPath);
    }

    static void Add(ZipArchive zip, string path, byte[] svg, byte[] translated)
    {
        var entry = zip.CreateEntry(path, CompressionLevel.Fastest);
        entry.Comment = HashOf(svg);
        using var stream = entry.Open();
        stream.Write(translated);
    }

    /// <returns>Null if the drawing is broken. The build error has then already been printed.</returns>
    byte[]? Translate(string path, byte[] svg)
    {
        try
        {
            return SvgTranslator.Translate(svg);
        }
        catch (InvalidDataException broken)
        {
            Console.Error.WriteLine($"{Path.Combine(folder, path)}: error: the drawing is damaged: {broken.Message}");
            return null;
        }
    }

    static string HashOf(byte[] file) => Convert.ToHexStringLower(SHA256.HashData(file), 0, 12);
}
