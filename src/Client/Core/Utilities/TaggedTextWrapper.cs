using System.Text;

namespace Skeln;

/// <summary>
/// Wraps a text before the first character or word that doesn't fit. A tag that is open at a line break is closed there and reopened on the
/// next line. Nested tags aren't supported.
/// </summary>
/// <param name="advances">Width of each character. The widths of tags are ignored.</param>
sealed class TaggedTextWrapper(string value, float room, float[] advances, bool wholeWords)
{
    readonly List<string> lines = [];
    readonly StringBuilder line = new();
    float width;
    string openTag = "";

    /// <summary>The previous character, ignoring tags.</summary>
    char before;

    public static List<string> Wrap(string value, float room, float[] advances, bool wholeWords = false) =>
        new TaggedTextWrapper(value, room, advances, wholeWords).Wrap();

    List<string> Wrap()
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
                AddCharacter(i);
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

    void AddCharacter(int i)
    {
        line.Append(value[i]);
        width += advances[i];
        before = value[i];
    }

    /// <summary>Whether the line has room for the character, or for the whole word if it starts one.</summary>
    bool Fits(int i)
    {
        bool beginsWord = wholeWords && Text.CanBreak(before, value[i]);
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

    /// <summary>Returns the width of the text up to the next possible break: a word, or a Chinese character with its full stop.</summary>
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

            if (i > start && Text.CanBreak(last, value[i])) break;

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
