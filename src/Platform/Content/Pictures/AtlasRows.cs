namespace Platform;

/// <summary>Puts small pictures onto shared pages, in rows of like height.</summary>
/// <param name="step">Rows have heights in steps of so many pixels, so that pictures of like height find one.</param>
/// <param name="newPage">Makes a page when the last one is full. Whoever made it destroys it.</param>
sealed class AtlasRows(int step, Func<AtlasPage> newPage)
{
    readonly List<Row> rows = [];

    /// <summary>The page that gets new rows.</summary>
    AtlasPage? page;

    /// <summary>How much of that page's height the rows take.</summary>
    int usedHeight;

    public bool IsEmpty => rows.Count == 0;

    /// <summary>Gives the page and the corner where the picture lies now.</summary>
    public (AtlasPage Page, int X, int Y) Put(Pixels picture)
    {
        int height = (picture.Height + step - 1) / step * step;
        var row = rows.Find(row => row.Height == height && row.Used + picture.Width <= row.Page.Width) ?? Add(height);
        int x = row.Used;
        row.Page.Put(x, row.Y, picture);
        row.Used += picture.Width;
        return (row.Page, x, row.Y);
    }

    /// <summary>Begins a new page with the next picture.</summary>
    public void Clear()
    {
        rows.Clear();
        page = null;
    }

    Row Add(int height)
    {
        if (page == null || usedHeight + height > page.Height)
        {
            page = newPage();
            usedHeight = 0;
        }

        var row = new Row(page, usedHeight, height);
        rows.Add(row);
        usedHeight += height;
        return row;
    }

    sealed record Row(AtlasPage Page, int Y, int Height)
    {
        public int Used { get; set; }
    }
}
