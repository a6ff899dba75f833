namespace Platform;

/// <summary>Small pictures share pages, so that a window is drawn in few batches.</summary>
static class Atlas
{
    const int PageSide = 2048;
    const int LargestShared = 512;

    /// <summary>The loading screen needs no more, and without a graphics card the first use of a large page holds it up.</summary>
    const int FirstPageSide = 512;

    static readonly List<AtlasPage> pages = [];
    static readonly AtlasRows rows = new(step: 16, NewSharedPage);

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

        var (page, x, y) = rows.Put(pixels.Framed());
        return Sheet.Of(page, new(x + 1, y + 1, pixels.Width, pixels.Height));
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

    static AtlasPage NewSharedPage()
    {
        int side = rows.IsEmpty ? FirstPageSide : PageSide;
        return NewPage(side, side);
    }

    static AtlasPage NewPage(int width, int height)
    {
        if (pages.Count == 0) screenSize = Screen.SharpSize;
        pages.Add(new(width, height) { Name = "Pictures" });
        return pages[^1];
    }
}
