namespace Platform;

/// <summary>Packs small pictures into shared textures, so that a window is drawn in few batches.</summary>
static class Atlas
{
    const int PageSide = 2048;

    /// <summary>Enough for the loading screen, which a large page would delay on machines without a graphics card.</summary>
    const int FirstPageSide = 512;

    /// <summary>The largest picture that still fits on the first page with its frame.</summary>
    const int MaxSharedSide = FirstPageSide - 2;

    /// <summary>Both shared pages and those that hold a single large picture.</summary>
    static readonly List<AtlasPage> pages = [];

    static readonly AtlasRows rows = new(step: 16, AddSharedPage);

    /// <summary>The screen size for which all pages were rasterised.</summary>
    static Vector2 screenSize;

    public static Sheet Store(Pixels pixels)
    {
        if (Math.Max(pixels.Width, pixels.Height) > MaxSharedSide)
        {
            var alone = AddPage(pixels.Width, pixels.Height);
            alone.Put(0, 0, pixels);
            return new(alone, new(0, 0, 1, 1));
        }

        var (page, framed) = rows.Store(pixels.Framed());
        return Sheet.Of(page, new(framed.X + 1, framed.Y + 1, pixels.Width, pixels.Height));
    }

    /// <summary>Drops all pages if the screen size has changed. If it returns true, all canvases must be rebuilt.</summary>
    public static bool DropIfResized()
    {
        if (pages.Count == 0 || screenSize == Screen.RasterSize) return false;

        Clear();
        return true;
    }

    public static void Clear()
    {
        foreach (var old in pages) old.DestroyNow();
        pages.Clear();
        rows.Clear();
    }

    static AtlasPage AddPage(int width, int height)
    {
        if (pages.Count == 0) screenSize = Screen.RasterSize;
        pages.Add(new(width, height) { Name = "Pictures" });
        return pages[^1];
    }

    static AtlasPage AddSharedPage()
    {
        int side = rows.IsEmpty ? FirstPageSide : PageSide;
        return AddPage(side, side);
    }
}
