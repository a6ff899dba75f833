using System.Security.Cryptography;
using AB;
using Cfg.H;
using LocalServer;
using Script.Logo;

namespace Launcher;

/// <summary>The commands for releasing the game and publishing its updates.</summary>
static class UpdateTools
{
    public static int Pack(string contentFolder, string target)
    {
        var bundles = BundlePacker.Pack(contentFolder, target).Datas.Values;
        Console.WriteLine(
            $"{bundles.Count} bundles of {bundles.Sum(bundle => bundle.bundleSize) >> 10} KiB are in {Path.GetFullPath(target)}");
        return 0;
    }

    public static int Survey(string contentFolder)
    {
        foreach (string line in WorldSurvey.Of(new FolderTableSource(contentFolder))) Console.WriteLine(line);
        return 0;
    }

    /// <summary>Writes the signed patch next to its assembly. Creates the key file if it doesn't exist.</summary>
    public static int Sign(string keyFile, string module, string assembly)
    {
        if (!HotPatches.Modules.Contains(module) || !File.Exists(assembly))
        {
            Console.Error.WriteLine($"Specify one of the modules {string.Join(", ", HotPatches.Modules)}, and an existing assembly.");
            return 2;
        }

        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        if (File.Exists(keyFile))
            key.ImportFromPem(File.ReadAllText(keyFile));
        else
            SafeFile.Write(keyFile, key.ExportPkcs8PrivateKeyPem());

        string patch = Path.Combine(Path.GetDirectoryName(Path.GetFullPath(assembly))!, HotPatches.FileName(module));
        File.WriteAllBytes(patch, PatchFile.Sign(module, File.ReadAllBytes(assembly), key));
        Console.WriteLine($"{patch}\nClients only accept it with this setting:\npatch_key = {PatchFile.EncodePublicKey(key)}");
        return 0;
    }
}
