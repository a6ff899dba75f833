using System.Text;

namespace Skeln;

/// <summary>
/// Cuts a text into lines. Each ends before the first letter, or word, that no longer fits; a tag that is open there is closed and opened
/// again. Tags don't nest here: they open and close in turn.
/// </summary>
/// <param name="advances">The width of each character; that of tags doesn't count.</param>
sealed class TaggedLines(string value, float room, float[] advances, bool wholeWords)
{
    readonly List<string> lines = [];
    readonly StringBuilder line = new();
    float width;
    string openTag = "";

    /// <summary>The letter before the current one, whatever tags stand between them.</summary>
    char before;

    public static List<string> Cut(string value, float room, float[] advances, bool wholeWords = false) =>
        new TaggedLines(value, room, advances, wholeWords).Cut();

    List<string> Cut()
    {
        for (int i = 0; i < value.Length; i++)
        {
            if (TagAt(i) is { } tag)
            {
                AddTag(tag);
                i += tag.Length - 1;
            }
            else
            {
                if (!Fits(i)) EndLine(i);
                AddLetter(i);
            }
        }

        if (line.Length > 0) lines.Add(line.ToString());
        return lines;
    }

    void AddTag(string tag)
    {
        openTag = openTag == "" ? tag : "";
        line.Append(tag);
    }

    void AddLetter(int i)
    {
        line.Append(value[i]);
        width += advances[i];
        before = value[i];
    }

    /// <summary>Whether there is room for the letter, and for all of the word if one begins here.</summary>
    bool Fits(int i)
    {
        bool beginsWord = wholeWords && Text.MayBreak(before, value[i]);
        float needed = beginsWord ? Math.Max(advances[i], WordWidth(i)) : advances[i];
        return width + needed <= room;
    }

    void EndLine(int next)
    {
        string? closingTag = openTag == "" ? "" : TagAt(value.IndexOf('<', next));
        lines.Add($"{line}{closingTag}");
        line.Clear().Append(openTag);
        width = 0;
    }

    /// <summary>How wide the letters are that stay together from here on: a word, or a Chinese sign and the full stop behind it.</summary>
    float WordWidth(int start)
    {
        float sum = 0;
        char last = default;
        for (int i = start; i < value.Length && value[i] != ' '; i++)
        {
            if (TagAt(i) is { } tag)
            {
                i += tag.Length - 1;
                continue;
            }

            if (i > start && Text.MayBreak(last, value[i])) break;

            sum += advances[i];
            last = value[i];
        }

        return sum;
    }

    string? TagAt(int start)
    {
        if (start < 0 || value[start] != '<') return null;

        int end = value.IndexOf('>', start);
        return end < 0 ? null : value[start..(end + 1)];
    }
}
