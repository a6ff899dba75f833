namespace Platform;

/// <summary>Where the pixels of a picture lie.</summary>
readonly record struct Sheet(Texture Page, Rect Uv)
{
    public static Sheet Of(Texture page, Rect part) =>
        new(page, new(part.X / page.Width, part.Y / page.Height, part.Width / page.Width, part.Height / page.Height));
}

/// <summary>Small pictures share pages, in rows of like height, so that a window is drawn in few batches.</summary>
static class Atlas
{
    const int PageSide = 2048, LargestShared = 512;

    static readonly List<Texture> textures = [];
    static readonly List<Row> rows = [];
    static Texture? page;
    static int pageUsed;

    public static Sheet Store(Pixels pixels)
    {
        if (Math.Max(pixels.Width, pixels.Height) > LargestShared)
        {
            textures.Add(pixels.ToTexture());
            return new(textures[^1], new(0, 0, 1, 1));
        }

        var framed = pixels.Framed();
        int height = (framed.Height + 15) & ~15;
        var row = rows.Find(row => row.Height == height && row.Used + framed.Width <= PageSide) ?? NewRow(height);
        row.Page.SetPixels(row.Used, row.Y, framed.Width, framed.Height, framed.Rgba);
        var sheet = Sheet.Of(row.Page, new(row.Used + 1, row.Y + 1, pixels.Width, pixels.Height));
        row.Used += framed.Width;
        return sheet;
    }

    public static void Clear()
    {
        foreach (var texture in textures) texture.DestroyNow();
        textures.Clear();
        rows.Clear();
    }

    static Row NewRow(int height)
    {
        if (page == null || pageUsed + height > PageSide)
        {
            textures.Add(page = new(PageSide, PageSide) { Name = "Pictures", Smooth = true });
            pageUsed = 0;
        }

        rows.Add(new(page, pageUsed, height));
        pageUsed += height;
        return rows[^1];
    }

    sealed record Row(Texture Page, int Y, int Height)
    {
        public int Used { get; set; }
    }
}
