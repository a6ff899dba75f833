namespace Platform;

/// <summary>
/// Fits a drawing with borders into a rectangle: the borders keep their shape, and the piece between them repeats or stretches.
/// </summary>
static class Slicer
{
    static readonly List<Stretch> columns = [], rows = [];

    public static void Cut(Drawing drawing, Rect rect, float scale, List<PicturePiece> into)
    {
        var (view, box) = (drawing.View, drawing.Box);
        var across = new Axis(view.X - box.X, view.Width, box.Width, drawing.Across);
        var down = new Axis(view.Y - box.Y, view.Height, box.Height, drawing.Down);

        // If only one axis has borders, they scale with the other one.
        var fit = rect.Size / box.Size;
        var zoom = (drawing.Across, drawing.Down) switch
        {
            (null, null) => fit,
            (null, _) => new(fit.X),
            (_, null) => new(fit.Y),
            _ => Vector2.One,
        };
        across.Cut(rect.Width, zoom.X, columns);
        down.Cut(rect.Height, zoom.Y, rows);

        var (page, uv) = drawing.At(zoom * scale);
        bool oneMiddle = drawing.HasPlainMiddle && columns.Count > 2 && rows.Count > 2;
        if (oneMiddle) Add(Middle(columns), Middle(rows));
        for (int y = 0; y < rows.Count; y++)
        {
            // If the middle is already filled, only the borders on both sides are missing.
            bool isBesideMiddle = oneMiddle && y > 0 && y < rows.Count - 1;
            int step = isBesideMiddle ? columns.Count - 1 : 1;
            for (int x = 0; x < columns.Count; x += step) Add(columns[x], rows[y]);
        }

        void Add(Stretch column, Stretch row)
        {
            var place = Rect.Between(
                new(Snap(rect.X + column.From), Snap(rect.Max.Y - row.To)),
                new(Snap(rect.X + column.To), Snap(rect.Max.Y - row.From)));
            var part = Rect.Between(
                uv.Min + uv.Size * new Vector2(column.Start, 1 - row.End),
                uv.Min + uv.Size * new Vector2(column.End, 1 - row.Start));
            into.Add(new(place, page, part));
        }
    }

    /// <summary>Avoids rounding errors, so that each piece begins exactly where the previous one ends and no gaps are visible.</summary>
    static float Snap(float place) => MathF.Round(place * 1024) / 1024;

    /// <summary>Everything between the borders, in the colour of a single point.</summary>
    static Stretch Middle(List<Stretch> all)
    {
        float point = (all[1].Start + all[1].End) / 2;
        return new(all[1].From, all[^2].To, point, point);
    }

    /// <summary>From and To are measured from the rectangle's left or upper edge. Start and End are fractions of the view.</summary>
    readonly record struct Stretch(float From, float To, float Start, float End);

    /// <summary>Begin is the start of the view relative to the box.</summary>
    readonly record struct Axis(float Begin, float View, float Box, Slice? Slice)
    {
        public void Cut(float length, float zoom, List<Stretch> into)
        {
            into.Clear();
            if (Slice is not var (start, end, repeat))
            {
                into.Add(new(Begin * zoom, (Begin + View) * zoom, 0, 1));
                return;
            }

            zoom = Math.Min(zoom, length / (start + end));
            float from = start * zoom;
            float to = length - end * zoom;
            int count = repeat > 0 ? Math.Max(1, (int)MathF.Round((to - from) / (repeat * zoom))) : 1;
            float pieceEnd = Share(repeat > 0 ? start + repeat : Box - end);

            into.Add(new(Begin * zoom, from, 0, Share(start)));
            for (int i = 0; i < count; i++)
            {
                float left = float.Lerp(from, to, (float)i / count);
                float right = float.Lerp(from, to, (i + 1f) / count);
                into.Add(new(left, right, Share(start), pieceEnd));
            }

            into.Add(new(to, length + (Begin + View - Box) * zoom, Share(Box - end), 1));
        }

        float Share(float inBox) => (inBox - Begin) / View;
    }
}
