namespace Platform;

/// <summary>Small pictures share pages, in rows of like height, so that a window is drawn in few batches.</summary>
static class Atlas
{
    const int PageSide = 2048;
    const int LargestShared = 512;

    /// <summary>The loading screen needs no more, and without a graphics card the first use of a large page holds it up.</summary>
    const int FirstPageSide = 512;

    /// <summary>Rows have heights in steps of so many pixels, so that pictures of like height find one.</summary>
    const int RowStep = 16;

    static readonly List<AtlasPage> pages = [];
    static readonly List<Row> rows = [];

    /// <summary>The page that gets new rows.</summary>
    static AtlasPage? page;

    /// <summary>How much of that page's height the rows take.</summary>
    static int pageUsed;

    /// <summary>The size of the screen for which all pages were drawn.</summary>
    static Vector2 screenSize;

    public static Sheet Store(Pixels pixels)
    {
        if (Math.Max(pixels.Width, pixels.Height) > LargestShared)
        {
            var alone = NewPage(pixels.Width, pixels.Height);
            alone.Put(0, 0, pixels);
            return new(alone, new(0, 0, 1, 1));
        }

        var framed = pixels.Framed();
        int height = (framed.Height + RowStep - 1) / RowStep * RowStep;
        var row = rows.Find(row => row.Height == height && row.Used + framed.Width <= row.Page.Width) ?? NewRow(height);
        row.Page.Put(row.Used, row.Y, framed);
        var sheet = Sheet.Of(row.Page, new(row.Used + 1, row.Y + 1, pixels.Width, pixels.Height));
        row.Used += framed.Width;
        return sheet;
    }

    /// <summary>Starts anew when the screen has changed its size, and with it every picture. After true, all must be built again.</summary>
    public static bool DropIfResized()
    {
        if (pages.Count == 0 || screenSize == Screen.SharpSize) return false;

        Clear();
        return true;
    }

    public static void Clear()
    {
        foreach (var old in pages) old.DestroyNow();
        pages.Clear();
        rows.Clear();
    }

    static AtlasPage NewPage(int width, int height)
    {
        if (pages.Count == 0) screenSize = Screen.SharpSize;
        pages.Add(new(width, height) { Name = "Pictures" });
        return pages[^1];
    }

    static Row NewRow(int height)
    {
        if (page == null || pageUsed + height > page.Height)
        {
            int side = page == null ? FirstPageSide : PageSide;
            page = NewPage(side, side);
            pageUsed = 0;
        }

        rows.Add(new(page, pageUsed, height));
        pageUsed += height;
        return rows[^1];
    }

    sealed record Row(AtlasPage Page, int Y, int Height)
    {
        public int Used { get; set; }
    }
}
