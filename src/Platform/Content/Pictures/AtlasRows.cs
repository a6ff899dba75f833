namespace Platform;

/// <summary>Finds places for small pictures on pages that they share, in rows of like height.</summary>
/// <param name="step">Rows have heights in steps of that many pixels, so that pictures of like height find one.</param>
/// <param name="addPage">Makes a page when the last one has no room for another row.</param>
sealed class AtlasRows(int step, Func<AtlasPage> addPage)
{
    /// <summary>In the order in which they were begun: the last one ends what is used of the last page.</summary>
    readonly List<Row> rows = [];

    public bool IsEmpty => rows.Count == 0;

    /// <returns>The page on which the picture now lies, and where, in pixels.</returns>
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

        /// <summary>How much of its width is taken.</summary>
        public int Used { get; set; }
    }
}
