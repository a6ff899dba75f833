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

    /// <summary>The pack while it is being written.</summary>
    readonly string beside = Path.Combine(folder, "drawings.new");

    bool allGood = true;

    /// <summary>False when a drawing is broken. Each is an error of the build, and the old pack stays.</summary>
    public bool Update()
    {
        var drawings = Directory.GetFiles(folder, "*.svg", SearchOption.AllDirectories)
            .ToDictionary(file => Path.GetRelativePath(folder, file).Replace('\\', '/'), File.ReadAllBytes);

        // What an older program has translated is made anew.
        File.Delete(beside);
        if (File.GetLastWriteTimeUtc(target) > File.GetLastWriteTimeUtc(typeof(DrawingPack).Assembly.Location))
            File.Copy(target, beside);

        using (var zip = ZipFile.Open(beside, ZipArchiveMode.Update))
        {
            foreach (var entry in zip.Entries.ToArray())
            {
                if (drawings.TryGetValue(entry.FullName, out byte[]? svg) && entry.Comment == HashOf(svg)) drawings.Remove(entry.FullName);
                else entry.Delete();
            }

            foreach (var (path, svg, translated) in drawings.AsParallel()
                .Select(drawing => (drawing.Key, drawing.Value, Translate(drawing.Key, drawing.Value))))
            {
                var entry = zip.CreateEntry(path, CompressionLevel.Fastest);
                entry.Comment = HashOf(svg);
                using var stream = entry.Open();
                stream.Write(translated);
            }
        }

        if (allGood) File.Move(beside, target, overwrite: true);
        return allGood;
    }

    byte[] Translate(string path, byte[] svg)
    {
        try
        {
            return Translator.Translate(svg);
        }
        catch (InvalidDataException broken)
        {
            Console.Error.WriteLine($"{Path.Combine(folder, path)}: error: the drawing is broken: {broken.Message}");
            allGood = false;
            return [];
        }
    }

    static string HashOf(byte[] file) => Convert.ToHexStringLower(SHA256.HashData(file), 0, 12);
}
