using System.Security.Cryptography;
using AB;

namespace Testing;

/// <summary>Two packaged releases of the game, built once for all tests.</summary>
[CollectionDefinition]
static class Releases
{
    public const string Module = "Framework", MapFile = "Assets/Res/map/noise.bytes";

    public static readonly ECDsa Key = ECDsa.Create(ECCurve.NamedCurves.nistP256);

    public static byte[] PatchAssembly => File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "SamplePatch.dll"));

    /// <summary>The current content.</summary>
    public static string Old => field ??= Pack("old", Repo.Content);

    /// <summary>
    /// Has a changed text and loading screen, a hot patch, and a map large enough that the player is asked before the download.
    /// </summary>
    public static string New => field ??= PackChanged();

    public static byte[] Bundle(string name) => File.ReadAllBytes(Path.Combine(New, "AssetBundles", name));

    static string PackChanged()
    {
        using var content = new TempFolder();
        foreach (string file in Directory.GetFiles(Repo.Content, "*", SearchOption.AllDirectories))
            Write(Path.GetRelativePath(Repo.Content, file), File.ReadAllBytes(file));

        Edit("Assets/Res/i18n/en.tsv", "\nMENU_ok_cap\tOK", "\nMENU_ok_cap\tAye");
        Edit("Boot/LogoLoading.xml", "Emblem", "Crest");
        Write($"Assets/Domain/{HotPatches.FileName(Module)}", PatchFile.Sign(Module, PatchAssembly, Key));
        Write(MapFile, RandomNumberGenerator.GetBytes(600_000));
        return Pack("new", content.Path);

        void Edit(string path, string old, string text) =>
            File.WriteAllText(content[path], File.ReadAllText(content[path]).Replace(old, text));

        void Write(string path, byte[] bytes)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(content[path])!);
            File.WriteAllBytes(content[path], bytes);
        }
    }

    static string Pack(string name, string content)
    {
        string folder = Path.Combine(Repo.Artifacts, "test-releases", name);
        BundlePacker.Pack(content, folder);
        return folder;
    }
}
