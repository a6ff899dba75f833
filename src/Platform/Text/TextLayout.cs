namespace Platform;

/// <summary>The positions of a text's characters in a rectangle.</summary>
public sealed class TextLayout
{
    readonly Typesetter typesetter;
    readonly List<TextLine> lines = [];
    readonly CharacterBox[] characters;
    readonly Vector2[] lineStarts;
    readonly int visibleLines;

    /// <summary>If the room is 0 on an axis, the text gets a frame of its own size, placed around the pivot.</summary>
    internal TextLayout(Typesetter setter, Rect room, Vector2 pivot, TextAlign align, bool truncate)
    {
        this.typesetter = setter;
        Size = setter.Break(room.Width, lines);
        characters = new CharacterBox[setter.Text.Letters.Length];
        lineStarts = new Vector2[lines.Count];

        // Always show the first line, even if it doesn't fit.
        int fitting = 1;
        while (fitting < lines.Count && (room.Height <= 0 || lines[fitting].TightBottom <= room.Height + Typesetter.Tolerance))
            fitting++;
        visibleLines = truncate ? fitting : lines.Count;

        float height = lines[visibleLines - 1].Bottom;
        if (room.Width <= 0) room = room with { X = room.X - pivot.X * Size.X, Width = Size.X };
        if (room.Height <= 0) room = room with { Y = room.Y - pivot.Y * height, Height = height };
        float top = room.Y + (room.Height - height) * align.Point.Y + height;
        for (int i = 0; i < lines.Count; i++)
        {
            lineStarts[i] = new(room.X + (room.Width - lines[i].Width) * align.Point.X, top - lines[i].Bottom);
            Place(i);
        }

        VisibleCount = CountVisible(fitting, room.Width);
    }

    /// <summary>The size of all lines, even of those that don't fit.</summary>
    public Vector2 Size { get; }

    /// <summary>Number of characters from the start that fit, including tags. The text can be truncated to this length.</summary>
    public int VisibleCount { get; }

    /// <summary>The characters in the order of the text, without tags. A &lt;quad&gt; counts as one.</summary>
    public ReadOnlySpan<CharacterBox> Characters => characters;

    /// <summary>Position and height of a caret before this character. The width is 0.</summary>
    internal Rect CaretAt(int place)
    {
        if (place >= lines[^1].End && lines[^1].Start == lines[^1].End)
            return new(lineStarts[^1].X, lineStarts[^1].Y, 0, lines[^1].Height);

        // The caret is at the start of its letter, or at the end of the last one.
        bool atEnd = place >= characters.Length;
        int letter = atEnd ? characters.Length - 1 : place;
        bool runsToRight = typesetter.Text.Levels[letter] % 2 == 0;
        bool isAtRightSide = atEnd == runsToRight;

        var box = characters[letter].Box;
        return box with { X = isAtRightSide ? box.Max.X : box.X, Width = 0 };
    }

    /// <summary>The caret position nearest to a point.</summary>
    internal int CaretIndexAt(Vector2 point)
    {
        int line = 0;
        while (line < lines.Count - 1 && point.Y < lineStarts[line].Y) line++;

        int last = line == lines.Count - 1 ? lines[line].End : lines[line].End - 1;
        return Enumerable.Range(lines[line].Start, last - lines[line].Start + 1)
            .Where(place => place == last || !ShapedText.IsContinuation(typesetter.Text.Letters[place].Char))
            .MinBy(place => Math.Abs(CaretAt(place).X - point.X));
    }

    /// <summary>Adds the glyphs. They are aligned to screen pixels as long as the corner is.</summary>
    internal void Draw(QuadMesh mesh, Text text, Vector2 corner)
    {
        float pixelScale = text.PixelScale;
        for (int i = 0; i < lines[visibleLines - 1].End; i++)
        {
            if (text.PictureOf(typesetter.Text.Letters[i].Char) is { } picture)
                mesh.Add(characters[i].Square, picture, Color.White with { A = text.Color.A }, pixelScale);
            else
                DrawLetter(i, mesh, text.Color, corner, pixelScale);
        }
    }

    void DrawLetter(int index, QuadMesh mesh, Color usual, Vector2 corner, float pixelScale)
    {
        var style = typesetter.Text.Letters[index].Style;
        var ink = style.Color is { } own ? own with { A = own.A * usual.A } : usual;
        float size = typesetter.SizeOf(index);
        float descent = TextLine.Descent * lines[characters[index].Line].FontSize;
        var pen = characters[index].Box.Min + new Vector2(0, descent);
        foreach (var glyph in typesetter.Text.GlyphsOf(index))
        {
            var pixel = (pen + glyph.Offset * size - corner) * pixelScale;
            var (page, box, uv) = GlyphAtlas.Place(glyph, size * pixelScale, style.Italic, pixel);
            if (page is null) continue;

            var min = corner + box.Min / pixelScale;
            mesh.Add(new Rect(min.X, min.Y, box.Width / pixelScale, box.Height / pixelScale), uv, ink, page);
        }
    }

    /// <summary>Calculates the boxes of all characters in a line.</summary>
    void Place(int number)
    {
        var line = lines[number];
        int count = line.Ink - line.Start;
        var order = count <= 256 ? stackalloc int[count] : new int[count];
        Bidi.Reorder(typesetter.Text.Levels.AsSpan(line.Start, count), order);

        float pen = lineStarts[number].X;
        foreach (int offset in order)
        {
            float advance = typesetter.AdvanceOf(line.Start + offset);
            Put(line.Start + offset, advance);
            pen += advance;
        }

        for (int blank = line.Ink; blank < line.End; blank++) Put(blank, advance: 0);

        void Put(int letter, float advance)
        {
            var box = new Rect(pen, lineStarts[number].Y, advance, line.Height);
            characters[letter] = new(typesetter.Text.Letters[letter].Index, number, box, advance);
        }
    }

    int CountVisible(int fittingLines, float width)
    {
        int end = lines[fittingLines - 1].End;
        float pen = 0;
        for (int i = 0; i < end; i++)
        {
            bool beginsLine = i == 0 || characters[i].Line != characters[i - 1].Line;
            if (beginsLine) pen = 0;

            pen += characters[i].Advance;
            if (pen > width + 2 * Typesetter.Tolerance) return characters[i].Index;
        }

        return end < characters.Length ? characters[end].Index : typesetter.Text.SourceLength;
    }
}

/// <summary>Index is the position in the text including tags. The box is as high as its line.</summary>
public readonly record struct CharacterBox(int Index, int Line, Rect Box, float Advance)
{
    /// <summary>The square for a picture that replaces the character: as wide as its box, and centred in the line.</summary>
    internal Rect Square
    {
        get
        {
            var corner = Box.Center - new Vector2(Box.Width / 2);
            return new(corner.X, corner.Y, Box.Width, Box.Width);
        }
    }
}
