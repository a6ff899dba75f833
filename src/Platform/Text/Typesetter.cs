namespace Platform;

/// <summary>One line of letters. From Ink to End, there are only spaces and the line break, which have no width.</summary>
readonly record struct TextLine(int Start, int Ink, int End, float Width, float Top, float FontSize)
{
    // Values of the font Inter, used for all scripts, so that a Chinese name doesn't shift the line that contains it.
    public const float Ascent = .969f, Descent = .241f;

    public float Height => (Ascent + Descent) * FontSize;
    public float Bottom => Top + Height;

    /// <summary>Where the line would end without the font's own spacing above and below the letters.</summary>
    public float TightBottom => Top + FontSize;
}

/// <summary>Breaks a shaped text into lines. Shrink scales the font size as well as sizes in tags.</summary>
readonly record struct Typesetter(ShapedText Text, float FontSize, float LineSpacing, bool Wrap, float Shrink = 1)
{
    /// <summary>Tolerance, so that a rounding error doesn't push the last letter out of a space that was made to fit.</summary>
    public const float Tolerance = .05f;

    /// <summary>Characters before which Chinese text isn't broken.</summary>
    const string NeverFirst = "，。、；：？！）》」』】〉”’…％,.;:?!)]}%ー々";

    /// <summary>Characters after which Chinese text isn't broken.</summary>
    const string NeverLast = "（《「『【〈“‘([{";

    /// <summary>Characters that end a clause in Chinese.</summary>
    const string ClauseEnds = "，。；：？！";

    static readonly List<TextLine> scratch = [];

    public float SizeOf(int letter)
    {
        float size = Text.Letters[letter].Style.Size;
        return (size > 0 ? size : FontSize) * Shrink;
    }

    public float AdvanceOf(int letter) => Text.Advances[letter] * SizeOf(letter);

    /// <summary>Returns the size of the text at this width; 0 for no limit.</summary>
    public Vector2 Measure(float width) => Break(width, scratch);

    /// <summary>
    /// Reduces the font size in whole steps until the text fits, but to no less than the given fraction of the original one.
    /// </summary>
    public Typesetter FitInto(Vector2 room, float minScale)
    {
        var fitted = this;
        for (float size = FontSize - 1; size >= FontSize * minScale && !fitted.Fits(room); size--)
            fitted = this with { Shrink = size / FontSize };
        return fitted;
    }

    public Vector2 Break(float width, List<TextLine> lines)
    {
        lines.Clear();
        var letters = Text.Letters;
        float limit = Wrap && width > 0 ? width + Tolerance : float.MaxValue;
        float top = 0, widest = 0;
        for (int start = 0; ; start = lines[^1].End)
        {
            var line = LineOf(start, EndOfLine(start, limit), top);
            lines.Add(line);
            widest = Math.Max(widest, line.Width);
            top += line.Height * LineSpacing;

            // A line break at the very end is followed by an empty line.
            if (line.End == letters.Length && (line.End == start || letters[^1].Char != '\n'))
                return new(widest, line.Bottom);
        }
    }

    bool Fits(Vector2 room)
    {
        float width = Break(room.X, scratch).X;
        bool fitsAcross = room.X <= 0 || width <= room.X + Tolerance;
        bool fitsDown = room.Y <= 0 || scratch[^1].TightBottom <= room.Y + Tolerance;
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
            if (i > start && CanBreak(letters[i - 1].Char, c)) lastChance = i;

            pen += AdvanceOf(i);
            bool fits = pen <= width || i == start || c == ' ' || ShapedText.IsContinuation(c);
            if (fits) continue;

            // A word longer than the line is split.
            int end = lastChance > start ? lastChance : i;
            return BreakAtClause(start, AvoidOrphan(start, end), width);
        }

        return letters.Length;
    }

    /// <summary>
    /// If the rest of a Chinese paragraph fits on two lines, the first one ends with a clause, unless that would leave half of it empty.
    /// </summary>
    int BreakAtClause(int start, int end, float width)
    {
        if (!Text.HasCjk) return end;

        var letters = Text.Letters;
        int clause = end;
        while (clause > start && !ClauseEnds.Contains(letters[clause - 1].Char)) clause--;
        if (clause <= (start + end) / 2 || NeverFirst.Contains(letters[clause].Char)) return end;

        float rest = 0;
        for (int i = clause; i < letters.Length && letters[i].Char != '\n'; i++) rest += AdvanceOf(i);
        return rest <= width ? clause : end;
    }

    /// <summary>Avoids a last line with a single Chinese character by moving the previous one there as well.</summary>
    int AvoidOrphan(int start, int end)
    {
        var letters = Text.Letters;
        if (letters[end].Char is < '\u2E80' or > '\u9FFF') return end;

        for (int i = end + 1; i < letters.Length && letters[i].Char != '\n'; i++)
            if (!NeverFirst.Contains(letters[i].Char)) return end;

        int earlier = end - 1;
        while (earlier > start && !CanBreak(letters[earlier - 1].Char, letters[earlier].Char)) earlier--;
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

    public static bool CanBreak(char before, char after)
    {
        if (after == ' ' || ShapedText.IsContinuation(after)) return false;
        if (before is ' ' or '\u200B') return true;
        if (before == '-' && char.IsLetter(after)) return true;
        if (!IsCjk(before) && !IsCjk(after)) return false;

        return !NeverFirst.Contains(after) && !NeverLast.Contains(before);
    }

    // Chinese and Japanese are written without spaces. An empty box counts as a word.
    static bool IsCjk(char c) => c is >= '\u2E80' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFFC';
}
