using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace Skeln;

public static partial class Common
{
    const string Indent = "    ";

    static int sSeqNum = 100000;

    /// <summary>fx_100000, fx_100001 …</summary>
    public static string GetUniqueName(string prefix) => $"{prefix}_{sSeqNum++}";

    public static bool IsEmpty([NotNullWhen(false)] string? str) => string.IsNullOrEmpty(str);
    public static string Concat(string[] parts, string seperator) => string.Join(seperator, parts);
    public static string StringReplace(string source, string pattern, string rep) => Regex.Replace(source, pattern, rep);

    /// <summary>The groups of the first match; none when nothing matches.</summary>
    public static List<string> Scanf(string inputStr, string pattern) =>
        [.. Regex.Match(inputStr, pattern).Groups.Values.Skip(1).Select(group => group.Value)];

    /// <summary>Whether the text holds a character beyond the basic plane, as most emoji are.</summary>
    public static bool IsStringIllegal(string str) => str.EnumerateRunes().Any(rune => !rune.IsBmp);

    /// <summary>Reads "a=1;b=2". A piece without a value is skipped; a key met twice is an error.</summary>
    public static Dictionary<string, string> SplitStringStringMap(string ssm, char sep, char kvSep, bool isTrim = true) =>
        Pairs(ssm, sep, kvSep, isTrim).ToDictionary();

    public static Dictionary<int, string> SplitIntStringMap(string ssm, char sep, char kvSep, bool isTrim = true) =>
        Pairs(ssm, sep, kvSep, isTrim).ToDictionary(pair => int.Parse(pair.Key), pair => pair.Value);

    /// <summary>Writes "a=1;b=2".</summary>
    public static string ConcatStringStringMap(IReadOnlyDictionary<string, string> desc, char sep, char kvSep) =>
        string.Join(sep, desc.Select(pair => $"{pair.Key}{kvSep}{pair.Value}"));

    /// <summary>Reads up to three little-endian floats; missing ones are 0. Text that isn't Base64 is logged and gives zero.</summary>
    /// <exception cref="ArgumentException">It holds more than three.</exception>
    public static Vector3 DecodeVec3Base64(string arg)
    {
        var vector = Vector3.Zero;
        try
        {
            var vectorBytes = MemoryMarshal.AsBytes(new Span<Vector3>(ref vector));
            Convert.FromBase64String(arg).CopyTo(vectorBytes);
        }
        catch (FormatException)
        {
            D.Error($"Exception: {arg}");
        }

        return vector;
    }

    public static string GetIndentByLeven(int indentLevel, string indentBase = Indent) =>
        string.Concat(Enumerable.Repeat(indentBase, indentLevel));

    /// <summary>One line for each element.</summary>
    public static string LogCollectionString<T>(IEnumerable<T> obList, int indentLevel = 0) =>
        string.Concat(obList.Select(element => $"{GetIndentByLeven(indentLevel)}{element},\n"));

    /// <summary>One line "key = value," for each entry.</summary>
    public static string LogDictionaryString<K, V>(
        IReadOnlyDictionary<K, V> map, int indentLevel = 0, Func<V, string>? valueStringFun = null)
    {
        valueStringFun ??= value => $"{value}";
        return LogCollectionString(map.Select(entry => $"{entry.Key} = {valueStringFun(entry.Value)}"), indentLevel);
    }

    /// <summary>
    /// Cuts a line with tags into lines that fit the text's width. A tag that is open at a cut is closed and opened again.
    /// </summary>
    public static List<string> SplitBattleLogText(Text text, string value, bool wholeWords = false)
    {
        var advances = new float[value.Length];
        foreach (var character in text.Measure(value, Vector2.Zero).Characters)
            advances[character.Index] = character.Advance;
        return TaggedLines.Cut(value, text.RectTransform.Rect.Width, advances, wholeWords);
    }

    static IEnumerable<(string Key, string Value)> Pairs(string text, char sep, char kvSep, bool trim)
    {
        var options = trim ? StringSplitOptions.TrimEntries : StringSplitOptions.None;
        foreach (string piece in text.Split(sep))
        {
            if (piece.Split(kvSep, options) is [var key, var value, ..])
                yield return (key, value);
        }
    }
}
