namespace Platform;

/// <summary>Finds room for small pictures on shared pages, in rows by height.</summary>
/// <param name="step">Row heights are multiples of this number of pixels, so that pictures of similar height share a row.</param>
/// <param name="addPage">Creates the first page, and another whenever the last one has no room for a new row.</param>
sealed class AtlasRows(int step, Func<AtlasPage> addPage)
{
    /// <summary>In the order of their creation, so the last one ends the used part of the last page.</summary>
    readonly List<Row> rows = [];

    public bool IsEmpty => rows.Count == 0;

    /// <returns>The page that now holds the picture, and its position in pixels.</returns>
    public (AtlasPage Page, Rect Part) Store(Pixels picture)
    {
        int height = (picture.Height + step - 1) / step * step;
        var row = rows.Find(row => row.Height == height && row.Used + picture.Width <= row.Page.Width) ?? NewRow(height);
        var part = new Rect(row.Used, row.Y, picture.Width, picture.Height);
        row.Page.Put(row.Used, row.Y, picture);
        row.Used += picture.Width;
        return (row.Page, part);
    }

    public void Clear() => rows.Clear();

    Row NewRow(int height)
    {
        bool fitsBelow = rows is [.., var last] && last.Top + height <= last.Page.Height;
        rows.Add(fitsBelow ? new(rows[^1].Page, rows[^1].Top, height) : new(addPage(), 0, height));
        return rows[^1];
    }

    sealed record Row(AtlasPage Page, int Y, int Height)
    {
        public int Top => Y + Height;

        /// <summary>How much of the row's width is taken.</summary>
        public int Used { get; set; }
    }
}
