using System.Text.RegularExpressions;

namespace Plorn;

public static partial class Foundation
{
    /// <summary>A code point of an emoji, and the positions of its one or two UTF-16 code units. -1 means none.</summary>
    public readonly record struct EmojiCodePoint(
        int FirstPoint, int FirstPointIndex, int LastPoint, int LastPointIndex, int EmojiPoint, int Length);

    const string SkinTone = @"\uD83C[\uDFFB-\uDFFF]";

    // Matches a surrogate pair, or any character with a variation selector or skin tone, including these.
    const string Emoji = $@"(?:[\uD800-\uDBFF][\uDC00-\uDFFF]|[^\u200D\uFE0F](?=\uFE0F|{SkinTone}))(?:\uFE0F|{SkinTone})*";

    /// <summary>
    /// Replaces emoji and all other surrogate pairs by tags with their code points, such as "[0#1F44D_1F3FD]". The chat uses these to find
    /// the pictures.
    /// </summary>
    public static string ReplaceEmojiInStringWithTag(string originString, string startTag, string endTag, bool keepEmojiCode = false) =>
        ReplaceEmojiInStringWithTagEx(originString, out _, startTag, endTag);

    public static string ReplaceEmojiInStringWithTagEx(
        string originString, out List<EmojiCodePoint> list, string startTag, string endTag, bool keepEmojiCode = false)
    {
        List<EmojiCodePoint> all = [];
        list = all;
        return EmojiSequence().Replace(originString, emoji =>
        {
            var points = CodePointsIn(originString, emoji.Index, emoji.Index + emoji.Length);
            all.AddRange(points);
            return startTag + string.Join('_', points.Select(point => $"{point.EmojiPoint:X}")) + endTag;
        });
    }

    static List<EmojiCodePoint> CodePointsIn(string text, int start, int end)
    {
        List<EmojiCodePoint> points = [];
        for (int i = start; i < end;)
        {
            var point = char.IsSurrogatePair(text, i)
                ? DealWithEmoCodePoint(text[i], i, text[i + 1], i + 1)
                : DealWithEmoCodePoint(text[i], i, lastChar: -1, lastIndex: -1);
            points.Add(point);
            i += point.Length;
        }

        return points;
    }

    public static EmojiCodePoint DealWithEmoCodePoint(int firstChar, int firstIndex, int lastChar, int lastIndex) =>
        lastChar >= 1 && lastIndex >= 0
        ? new(firstChar, firstIndex, lastChar, lastIndex, char.ConvertToUtf32((char)firstChar, (char)lastChar), 2)
        : new(firstChar, firstIndex, lastChar, lastIndex, firstChar, 1);

    public static EmojiCodePoint EmptyCodePoint() => new(-1, -1, -1, -1, -1, -1);

    [GeneratedRegex($@"{Emoji}(?:\u200D{Emoji})*")]
    private static partial Regex EmojiSequence();
}
