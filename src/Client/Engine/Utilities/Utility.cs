using System.Security.Cryptography;
using System.Text;

namespace GameEngine;

public enum SignType { MD5, HMACSHA256 }

/// <summary>Digests are lower-case hexadecimal, and empty for an empty input.</summary>
public static class Utility
{
    /// <summary>
    /// Returns a random number from <paramref name="minValue"/> to below <paramref name="maxValue"/>, or that number if both are equal.
    /// </summary>
    public static int rand(int minValue, int maxValue) => minValue == maxValue ? minValue : Dice.Between(minValue, maxValue);

    public static string encryptMD5(string? input, Encoding? encode = null) => encryptMD5(bytesOf(input, encode));
    public static string encryptMD5(byte[] buffer) => buffer.Length == 0 ? "" : Convert.ToHexStringLower(MD5.HashData(buffer));

    public static string encryptHMACSHA256(string? input, string key, Encoding? encode = null) =>
        encryptHMACSHA256(bytesOf(input, encode), bytesOf(key, encode));

    public static string encryptHMACSHA256(byte[] buffer, byte[] key) =>
        buffer.Length == 0 ? "" : Convert.ToHexStringLower(HMACSHA256.HashData(key, buffer));

    /// <summary>Signs the parameters that have a value, sorted by name, except for "sign". An MD5 signature is in upper case.</summary>
    public static string generateSignature(IReadOnlyDictionary<string, string> data, string key, SignType signType)
    {
        var pairs = data
            .Where(pair => pair.Key != "sign" && !string.IsNullOrWhiteSpace(pair.Value))
            .OrderBy(pair => pair.Key, StringComparer.InvariantCulture)
            .Select(pair => $"{pair.Key}={pair.Value.Trim()}&");
        string text = $"{string.Concat(pairs)}key={key}";

        return signType switch
        {
            SignType.MD5 => encryptMD5(text).ToUpperInvariant(),
            SignType.HMACSHA256 => encryptHMACSHA256(text, key),
            _ => "",
        };
    }

    public static string generateNonceStr() => Guid.NewGuid().ToString("N");

    /// <summary>
    /// Appends the matching files, starting with those in subfolders. Ignores hidden files and folders, and folders that can't be read.
    /// </summary>
    public static void findFile(string dir, string pattern, List<string> list)
    {
        if (!Directory.Exists(dir)) return;

        var readable = new EnumerationOptions { IgnoreInaccessible = true, MatchType = MatchType.Win32 };
        foreach (string folder in Directory.EnumerateDirectories(dir, "*", readable))
            findFile(folder, pattern, list);

        var files = Directory.EnumerateFiles(dir, pattern == "" ? "*.*" : pattern, readable);
        list.AddRange(files.Select(path => path.Replace('\\', '/')));
    }

    static byte[] bytesOf(string? text, Encoding? encode) => (encode ?? Encoding.UTF8).GetBytes(text ?? "");
}
