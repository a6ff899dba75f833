using System.IO.Compression;

namespace Client.Tests;

/// <summary>Files that a test adds on top of the game's own, as an update would.</summary>
static class AddedContent
{
    public static void Add(string path, string text)
    {
        string file = Path.Combine(Folders.Data, Path.GetRandomFileName());
        using (var zip = ZipFile.Open(file, ZipArchiveMode.Create))
        using (var writer = new StreamWriter(zip.CreateEntry(path).Open()))
            writer.Write(text);
        Assert.NotNull(ContentPack.Open(file));
    }
}
