namespace Platform;

/// <summary>One line of letters. Those from Ink on are the blanks and the break at its end, which take no room.</summary>
readonly record struct TextLine(int Start, int Ink, int End, float Width, float Top, float FontSize)
{
    // The font Inter has these. They serve for every script, so that a Chinese name doesn't move the line that it stands in.
    public const float Ascent = .969f, Descent = .241f;

    public float Height => (Ascent + Descent) * FontSize;
    public float Bottom => Top + Height;

    /// <summary>Where the letters end, without the air that the font keeps above and below them.</summary>
    public float TightBottom => Top + FontSize;
}

/// <summary>Breaks a shaped text into lines. Shrink scales the font size and the sizes in tags alike.</summary>
readonly record struct Typesetter(ShapedText Text, float FontSize, float LineSpacing, bool Wrap, float Shrink = 1)
{
    /// <summary>Rounding must not push the last letter out of a room that was made to fit it.</summary>
    public const float Slack = .05f;

    /// <summary>No line begins with one of these.</summary>
    const string NeverFirst = "，。、；：？！）》」』】〉”’…％,.;:?!)]}%ー々";

    /// <summary>No line ends with one of these.</summary>
    const string NeverLast = "（《「『【〈“‘([{";

    /// <summary>The signs behind which one takes a breath in Chinese.</summary>
    const string ClauseEnds = "，。；：？！";

    static readonly List<TextLine> scratch = [];

    public float SizeOf(int letter)
    {
        float size = Text.Letters[letter].Style.Size;
        return (size > 0 ? size : FontSize) * Shrink;
    }

    public float AdvanceOf(int letter) => Text.Advances[letter] * SizeOf(letter);

    /// <summary>The room that the text takes at this width; 0 = no limit.</summary>
    public Vector2 Measure(float width) => Break(width, scratch);

    /// <summary>The largest whole font size, down to a share of the text's own, at which the text fits the room.</summary>
    public Typesetter FittedInto(Vector2 room, float least)
    {
        var fitted = this;
        for (float size = FontSize - 1; size >= FontSize * least && !fitted.Fits(room); size--)
            fitted = this with { Shrink = size / FontSize };
        return fitted;
    }

    public Vector2 Break(float width, List<TextLine> lines)
    {
        lines.Clear();
        var letters = Text.Letters;
        float limit = Wrap && width > 0 ? width + Slack : float.MaxValue;
        float top = 0, widest = 0;
        for (int start = 0; ; start = lines[^1].End)
        {
            var line = LineOf(start, EndOfLine(start, limit), top);
            lines.Add(line);
            widest = Math.Max(widest, line.Width);
            top += line.Height * LineSpacing;

            // Behind a break at the very end there is one more, empty line.
            if (line.End == letters.Length && (line.End == start || letters[^1].Char != '\n'))
                return new(widest, line.Bottom);
        }
    }

    bool Fits(Vector2 room)
    {
        float width = Break(room.X, scratch).X;
        bool fitsAcross = room.X <= 0 || width <= room.X + Slack;
        bool fitsDown = room.Y <= 0 || scratch[^1].TightBottom <= room.Y + Slack;
        return fitsAcross && fitsDown;
    }

    int EndOfLine(int start, float width)
    {
        var letters = Text.Letters;
        float pen = 0;
        int lastChance = start;
        for (int i = start; i < letters.Length; i++)
        {
            char c = letters[i].Char;
            if (c == '\n') return i + 1;
            if (i > start && MayBreak(letters[i - 1].Char, c)) lastChance = i;

            pen += AdvanceOf(i);
            bool fits = pen <= width || i == start || c == ' ' || ShapedText.Continues(c);
            if (fits) continue;

            // A word that is longer than the line is cut.
            int end = lastChance > start ? lastChance : i;
            return AtClause(start, WithCompany(start, end), width);
        }

        return letters.Length;
    }

    /// <summary>
    /// Chinese may break within a word, but needn't where two lines are enough for the rest: there the first ends with a clause.
    /// </summary>
    int AtClause(int start, int end, float width)
    {
        if (!Text.HasSigns) return end;

        var letters = Text.Letters;
        int clause = end;
        while (clause > start && !ClauseEnds.Contains(letters[clause - 1].Char)) clause--;
        if (clause <= (start + end) / 2 || NeverFirst.Contains(letters[clause].Char)) return end;

        float rest = 0;
        for (int i = clause; i < letters.Length && letters[i].Char != '\n'; i++) rest += AdvanceOf(i);
        return rest <= width ? clause : end;
    }

    /// <summary>A single Chinese character isn't left alone in the last line: the one before it comes along.</summary>
    int WithCompany(int start, int end)
    {
        var letters = Text.Letters;
        if (letters[end].Char is < '\u2E80' or > '\u9FFF') return end;

        for (int i = end + 1; i < letters.Length && letters[i].Char != '\n'; i++)
            if (!NeverFirst.Contains(letters[i].Char)) return end;

        int earlier = end - 1;
        while (earlier > start && !MayBreak(letters[earlier - 1].Char, letters[earlier].Char)) earlier--;
        return earlier > (start + end) / 2 ? earlier : end;
    }

    TextLine LineOf(int start, int end, float top)
    {
        int ink = end;
        if (ink > start && Text.Letters[ink - 1].Char == '\n')
        {
            ink--;
        }
        else if (end < Text.Letters.Length)
        {
            while (ink > start && Text.Letters[ink - 1].Char == ' ') ink--;
        }

        float width = 0;
        float size = ink > start ? 0 : FontSize * Shrink;
        for (int i = start; i < ink; i++)
        {
            width += AdvanceOf(i);
            size = Math.Max(size, SizeOf(i));
        }

        return new(start, ink, end, width, top, size);
    }

    public static bool MayBreak(char before, char after)
    {
        if (after == ' ' || ShapedText.Continues(after)) return false;
        if (before is ' ' or '\u200B') return true;
        if (before == '-' && char.IsLetter(after)) return true;
        if (!StandsAlone(before) && !StandsAlone(after)) return false;

        return !NeverFirst.Contains(after) && !NeverLast.Contains(before);
    }

    // Chinese and Japanese are written without blanks; an empty box is a word of its own.
    static bool StandsAlone(char c) => c is >= '\u2E80' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFFC';
}
