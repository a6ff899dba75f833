using SkiaSharp;

namespace Platform;

/// <summary>The image of a glyph. Page is null for a space; Box is in pixels.</summary>
readonly record struct GlyphImage(Texture? Page, Rect Box, Rect Uv);

/// <summary>Rasterises glyphs in white, and keeps them on pages shared by all texts.</summary>
static class GlyphAtlas
{
    const int PageSize = 1024;
    const int MaxPages = 8;
    const int MaxPagesAfterResize = 2;

    const int MaxGlyphSize = 320;
    const int SolidSize = 4;

    /// <summary>Transparent pixels around each image, which keep its neighbours on the page from bleeding into it.</summary>
    const int Rim = 1;

    const int SubpixelSteps = 4;

    /// <summary>
    /// Up to this font size in screen pixels, letters are positioned horizontally to a quarter of a pixel, as their spacing would otherwise
    /// look uneven.
    /// </summary>
    const int MaxSubpixelSize = 36;

    /// <summary>Size and Place (the position within a pixel) are in quarters of a pixel.</summary>
    static readonly Dictionary<(FontFace Face, ushort Id, int Size, bool Italic, int Place), GlyphImage> images = [];

    static readonly List<AtlasPage> pages = [];
    static readonly AtlasRows rows = new(step: 8, AddPage);
    static readonly SKFont pen = new() { Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.Slight };

    // The rasteriser makes light letters bolder and dark ones thinner. Grey is a compromise that suits both.
    static readonly SKPaint grey = new() { Color = SKColors.Gray, IsAntialias = true };

    static GlyphImage? solid;

    /// <summary>A spot of pure white, for carets and selections.</summary>
    public static GlyphImage Solid => solid ??= DrawSolid();

    /// <summary>The image of a glyph whose baseline starts at this pixel.</summary>
    public static GlyphImage Place(ShapedGlyph glyph, float size, bool italic, Vector2 pixel)
    {
        float x = size <= MaxSubpixelSize ? MathF.Round(pixel.X * SubpixelSteps) / SubpixelSteps : MathF.Round(pixel.X);
        float column = MathF.Floor(x);
        float row = MathF.Floor(pixel.Y + .5f);

        // Very large letters are scaled up.
        float stretch = Math.Max(1, size / MaxGlyphSize);
        int drawnSize = (int)MathF.Round(size / stretch * SubpixelSteps);

        var key = (glyph.Face, glyph.Id, drawnSize, italic, (int)((x - column) * SubpixelSteps));
        if (!images.TryGetValue(key, out var image))
        {
            image = Draw(glyph, (float)drawnSize / SubpixelSteps, italic, x - column);
            images[key] = image;
        }

        var min = image.Box.Min * stretch;
        var extent = image.Box.Size * stretch;
        return image with { Box = new(column + min.X, row + min.Y, extent.X, extent.Y) };
    }

    /// <summary>Drops all pages if there are too many. If it returns true, every text must be rebuilt.</summary>
    /// <param name="isResized">Whether the screen size has changed. The letters for the old size are obsolete then, so fewer pages are
    /// allowed.</param>
    public static bool DropIfFull(bool isResized)
    {
        if (pages.Count <= (isResized ? MaxPagesAfterResize : MaxPages)) return false;

        Clear();
        return true;
    }

    public static void Clear()
    {
        foreach (var page in pages) page.DestroyNow();
        pages.Clear();
        rows.Clear();
        images.Clear();
        solid = null;
    }

    static GlyphImage Draw(ShapedGlyph glyph, float size, bool italic, float shift)
    {
        pen.Typeface = glyph.Face.Typeface;
        pen.Size = size;
        pen.SkewX = italic ? -.2f : 0;

        ReadOnlySpan<ushort> ids = [glyph.Id];
        pen.MeasureText(ids, out var ink);
        if (ink.IsEmpty) return default;

        // The shift takes up to one more pixel at the right.
        int left = (int)MathF.Floor(ink.Left) - Rim;
        int top = (int)MathF.Floor(ink.Top) - Rim;
        int right = (int)MathF.Ceiling(ink.Right) + 1 + Rim;
        int bottom = (int)MathF.Ceiling(ink.Bottom) + Rim;
        int width = Math.Min(PageSize, right - left);
        int height = Math.Min(PageSize, bottom - top);

        using var bitmap = new SKBitmap(width, height, SKColorType.Alpha8, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        using var builder = new SKTextBlobBuilder();
        builder.AddRun(ids, pen);
        using var blob = builder.Build();
        canvas.Clear();
        canvas.DrawText(blob, shift - left, -top, grey);

        return Store(WhiteLetter(bitmap)) with { Box = new(left, -top - height, width, height) };
    }

    /// <summary>Converts the coverage of a letter to the alpha of white pixels, with the bottom row first.</summary>
    static Pixels WhiteLetter(SKBitmap drawn)
    {
        var white = new Pixels(drawn.Width, drawn.Height);
        white.Rgba.AsSpan().Fill(255);
        var coverage = drawn.GetPixelSpan();
        for (int y = 0; y < white.Height; y++)
        {
            var row = coverage.Slice((white.Height - 1 - y) * drawn.RowBytes, white.Width);
            for (int x = 0; x < row.Length; x++) white.Rgba[(y * white.Width + x) * 4 + 3] = row[x];
        }

        return white;
    }

    static GlyphImage DrawSolid()
    {
        using var bitmap = new SKBitmap(SolidSize, SolidSize, SKColorType.Alpha8, SKAlphaType.Premul);
        bitmap.Erase(SKColors.Empty);
        bitmap.Erase(SKColors.White, new SKRectI(Rim, Rim, SolidSize - Rim, SolidSize - Rim));

        var image = Store(WhiteLetter(bitmap));
        return image with { Uv = new(image.Uv.Center.X, image.Uv.Center.Y, 0, 0) };
    }

    static GlyphImage Store(Pixels glyph)
    {
        var (page, part) = rows.Store(glyph);
        return new(page, default, Sheet.Of(page, part).Uv);
    }

    static AtlasPage AddPage()
    {
        pages.Add(new(PageSize, PageSize) { Name = "Glyphs" });
        return pages[^1];
    }
}
