using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using HarmonyLib;

namespace Script.Logo;

/// <summary>
/// A hot patch: an ECDSA signature (P-256, SHA-256) of the module's name and an assembly, followed by the assembly. Its Harmony annotations
/// specify the methods that it replaces.
/// </summary>
public static class PatchFile
{
    const string HarmonyId = "hot-patches";
    const int SignatureLength = 64;

    public static byte[] Sign(string module, byte[] assembly, ECDsa privateKey) =>
        [.. privateKey.SignData(SignedBytes(module, assembly), HashAlgorithmName.SHA256), .. assembly];

    /// <summary>Returns the value of the setting patch_key that makes a client accept patches signed with this key.</summary>
    public static string EncodePublicKey(ECDsa key) => Convert.ToBase64String(key.ExportSubjectPublicKeyInfo());

    /// <summary>Applies a patch. If its signature can't be verified, logs an error and returns false without loading any of it.</summary>
    public static bool Apply(string module, byte[] file)
    {
        if (ReasonToRefuse(module, file) is { } reason)
        {
            D.Error($"The patch for {module} is refused: {reason}.");
            return false;
        }

        new Harmony(HarmonyId).PatchAll(Assembly.Load(file[SignatureLength..]));
        return true;
    }

    static string? ReasonToRefuse(string module, byte[] file)
    {
        string publicKey = BuildSettings.Get("patch_key");
        if (publicKey == "") return "the setting patch_key contains no key to verify it with";

        using var key = ECDsa.Create();
        key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(publicKey), out _);
        bool isSigned = file.Length > SignatureLength
            && key.VerifyData(SignedBytes(module, file[SignatureLength..]), file.AsSpan(0, SignatureLength), HashAlgorithmName.SHA256);
        return isSigned ? null : "it is unsigned, altered, or signed with another key";
    }

    static byte[] SignedBytes(string module, byte[] assembly) => [.. Encoding.UTF8.GetBytes(module + "\0"), .. assembly];
}
