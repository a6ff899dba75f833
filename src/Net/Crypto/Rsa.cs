using System.Security.Cryptography;
using System.Text;
using System.Xml;
using System.Xml.Linq;

namespace Crypto;

/// <summary>RSA-OAEP with SHA-1, for keys in the XML key-value format. Failures are logged and return false with an empty result.</summary>
public static class Rsa
{
    static readonly string[] publicParts = ["Modulus", "Exponent"];
    static readonly string[] privateParts = ["P", "Q", "DP", "DQ", "InverseQ", "D"];

    public static void Key(out string xmlKeys, out string xmlPublicKey)
    {
        using var rsa = RSA.Create(2048);
        xmlKeys = rsa.toXmlString(includePrivateParameters: true);
        xmlPublicKey = rsa.toXmlString(includePrivateParameters: false);
    }

    /// <summary>True for a public key without any private parts. Throws if the text isn't XML.</summary>
    public static bool CheckIsPub(string xml) => RsaExtention.PartsOf(xml) is { } parts
        && publicParts.All(parts.Contains) && !privateParts.Any(parts.Contains);

    /// <summary>True for a complete private key. Throws if the text isn't XML.</summary>
    public static bool CheckIsKey(string xml) =>
        RsaExtention.PartsOf(xml) is { } parts && publicParts.Concat(privateParts).All(parts.Contains);

    public static bool Encrypt(string xmlPublicKey, byte[] data, out byte[] result) =>
        TryRun(xmlPublicKey, rsa => rsa.Encrypt(data, RSAEncryptionPadding.OaepSHA1), out result);

    public static bool Decrypt(string xmlPrivateKey, byte[] data, out byte[] result) =>
        TryRun(xmlPrivateKey, rsa => rsa.Decrypt(data, RSAEncryptionPadding.OaepSHA1), out result);

    /// <summary>Encrypts the text as UTF-16. The result is base64.</summary>
    public static bool Encrypt(string xmlPublicKey, string text, out string result)
    {
        bool done = Encrypt(xmlPublicKey, Encoding.Unicode.GetBytes(text), out byte[] bytes);
        result = Convert.ToBase64String(bytes);
        return done;
    }

    public static bool Decrypt(string xmlPrivateKey, string base64, out string result)
    {
        bool done = TryRun(
            xmlPrivateKey, rsa => rsa.Decrypt(Convert.FromBase64String(base64), RSAEncryptionPadding.OaepSHA1), out byte[] bytes);
        result = Encoding.Unicode.GetString(bytes);
        return done;
    }

    static bool TryRun(string xmlKey, Func<RSA, byte[]> operation, out byte[] result)
    {
        try
        {
            using var rsa = RSA.Create();
            rsa.fromXmlString(xmlKey);
            result = operation(rsa);
            return true;
        }
        catch (Exception error) when (error is CryptographicException or XmlException or FormatException)
        {
            // Log only the type: the parser's message may quote the key.
            Log.Error($"RSA failed with {error.GetType().Name}");
            result = [];
            return false;
        }
    }
}

/// <summary>Reads and writes keys in the XML key-value form.</summary>
public static class RsaExtention
{
    public static void fromXmlString(this RSA rsa, string xml)
    {
        var parts = PartsOf(xml) ?? throw new CryptographicException("Invalid XML RSA key.");
        byte[]? Part(string name) => parts[name].Select(Convert.FromBase64String).LastOrDefault();

        rsa.ImportParameters(new RSAParameters
        {
            Modulus = Part("Modulus"),
            Exponent = Part("Exponent"),
            P = Part("P"),
            Q = Part("Q"),
            DP = Part("DP"),
            DQ = Part("DQ"),
            InverseQ = Part("InverseQ"),
            D = Part("D"),
        });
    }

    public static string toXmlString(this RSA rsa, bool includePrivateParameters) => rsa.ToXmlString(includePrivateParameters);

    /// <summary>The elements of a key by name; null if the root element isn't that of a key.</summary>
    internal static ILookup<string, string>? PartsOf(string xml)
    {
        using var reader = XmlReader.Create(new StringReader(xml));
        var root = XElement.Load(reader);
        return root.Name.LocalName == "RSAKeyValue" ? root.Elements().ToLookup(part => part.Name.LocalName, part => part.Value) : null;
    }
}
