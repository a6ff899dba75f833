using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using System.Text;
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
        var advances = new int[value.Length];
        foreach (var character in text.Measure(value, Vector2.Zero).Characters)
            advances[character.Index] = (int)character.Advance;
        return SplitTagged(value, (int)text.RectTransform.Rect.Width, advances, wholeWords);
    }

    /// <summary>
    /// A line ends before the first letter, or word, that no longer fits. Tags don't nest here: they open and close in turn.
    /// </summary>
    internal static List<string> SplitTagged(string value, int room, ReadOnlySpan<int> advances, bool wholeWords = false)
    {
        List<string> lines = [];
        var line = new StringBuilder();
        string openTag = "";
        int width = 0;
        char before = '\0';
        for (int i = 0; i < value.Length; i++)
        {
            if (TagAt(value, i) is { } tag)
            {
                openTag = openTag == "" ? tag : "";
                line.Append(tag);
                i += tag.Length - 1;
                continue;
            }

            bool isWordCut = wholeWords && before == ' ' && width + WordWidth(value, i, advances) > room;
            before = value[i];
            width += advances[i];
            if (width > room || isWordCut)
            {
                string? closingTag = openTag == "" ? "" : TagAt(value, value.IndexOf('<', i));
                lines.Add($"{line}{closingTag}");
                line.Clear().Append(openTag);
                width = advances[i];
            }

            line.Append(value[i]);
        }

        if (line.Length > 0) lines.Add(line.ToString());
        return lines;
    }

    /// <summary>How far the letters go on from here without a blank. Chinese is written without any, and has no words.</summary>
    static int WordWidth(string value, int start, ReadOnlySpan<int> advances)
    {
        int width = 0;
        for (int i = start; i < value.Length && value[i] is not ' ' and < '\u2E80'; i++)
        {
            if (TagAt(value, i) is { } tag)
                i += tag.Length - 1;
            else
                width += advances[i];
        }

        return width;
    }

    static string? TagAt(string value, int start)
    {
        if (start < 0 || value[start] != '<') return null;

        int end = value.IndexOf('>', start);
        return end < 0 ? null : value[start..(end + 1)];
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
