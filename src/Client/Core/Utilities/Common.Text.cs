using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace Skeln;

public static partial class Common
{
    const string Indent = "    ";

    static int sSeqNum = 100000;

    /// <summary>Returns fx_100000, fx_100001 …</summary>
    public static string GetUniqueName(string prefix) => $"{prefix}_{sSeqNum++}";

    public static bool IsEmpty([NotNullWhen(false)] string? str) => string.IsNullOrEmpty(str);
    public static string Concat(string[] parts, string seperator) => string.Join(seperator, parts);
    public static string StringReplace(string source, string pattern, string rep) => Regex.Replace(source, pattern, rep);

    /// <summary>Returns the groups of the first match, or an empty list if there is no match.</summary>
    public static List<string> Scanf(string inputStr, string pattern) =>
        [.. Regex.Match(inputStr, pattern).Groups.Values.Skip(1).Select(group => group.Value)];

    /// <summary>Whether the text contains a character outside the basic multilingual plane, such as most emoji.</summary>
    public static bool IsStringIllegal(string str) => str.EnumerateRunes().Any(rune => !rune.IsBmp);

    /// <summary>Parses text like "a=1;b=2". Skips items without a separator; duplicate keys are an error.</summary>
    public static Dictionary<string, string> SplitStringStringMap(string ssm, char sep, char kvSep, bool isTrim = true) =>
        ParsePairs(ssm, sep, kvSep, isTrim).ToDictionary();

    public static Dictionary<int, string> SplitIntStringMap(string ssm, char sep, char kvSep, bool isTrim = true) =>
        ParsePairs(ssm, sep, kvSep, isTrim).ToDictionary(pair => int.Parse(pair.Key), pair => pair.Value);

    /// <summary>Returns text like "a=1;b=2".</summary>
    public static string ConcatStringStringMap(IReadOnlyDictionary<string, string> desc, char sep, char kvSep) =>
        string.Join(sep, desc.Select(pair => $"{pair.Key}{kvSep}{pair.Value}"));

    /// <summary>Decodes up to three little-endian floats; missing ones are 0. Logs an error and returns 0 if it isn't Base64.</summary>
    /// <exception cref="ArgumentException">The text contains more than three floats.</exception>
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

    /// <summary>Formats a collection with one line per element.</summary>
    public static string LogCollectionString<T>(IEnumerable<T> obList, int indentLevel = 0) =>
        string.Concat(obList.Select(element => $"{GetIndentByLeven(indentLevel)}{element},\n"));

    /// <summary>Formats a dictionary with one line "key = value," per entry.</summary>
    public static string LogDictionaryString<K, V>(
        IReadOnlyDictionary<K, V> map, int indentLevel = 0, Func<V, string>? valueStringFun = null)
    {
        valueStringFun ??= value => $"{value}";
        return LogCollectionString(map.Select(entry => $"{entry.Key} = {valueStringFun(entry.Value)}"), indentLevel);
    }

    /// <summary>
    /// Wraps a text with tags to the width of the label. A tag that is open at a line break is closed there and reopened on the next line.
    /// </summary>
    public static List<string> SplitBattleLogText(Text text, string value, bool wholeWords = false)
    {
        var advances = new float[value.Length];
        foreach (var character in text.Measure(value, Vector2.Zero).Characters)
            advances[character.Index] = character.Advance;
        return TaggedTextWrapper.Wrap(value, text.RectTransform.Rect.Width, advances, wholeWords);
    }

    static IEnumerable<(string Key, string Value)> ParsePairs(string text, char sep, char kvSep, bool trim)
    {
        var options = trim ? StringSplitOptions.TrimEntries : StringSplitOptions.None;
        foreach (string piece in text.Split(sep))
        {
            if (piece.Split(kvSep, options) is [var key, var value, ..])
                yield return (key, value);
        }
    }
}
