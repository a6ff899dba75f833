namespace Platform;

/// <summary>The picture of a sprite, icon or frame: part of a texture, or a drawing that is rasterised when needed.</summary>
public sealed class Picture : Resource
{
    /// <summary>The texture area that holds its pixels, unless it is a drawing.</summary>
    readonly Sheet sheet;

    /// <summary>The pixels of a drawing for use in the world. Windows use others, one for each size.</summary>
    readonly WorldRaster? worldRaster;

    /// <param name="part">In pixels, from the bottom-left corner.</param>
    /// <param name="pivot">As fractions of the part; the centre by default.</param>
    public Picture(Texture texture, Rect? part = null, Vector2? pivot = null, float pixelsPerUnit = 100)
    {
        Rect = part ?? new(0, 0, texture.Width, texture.Height);
        Pivot = pivot ?? new(.5f);
        PixelsPerUnit = pixelsPerUnit;
        NativeSize = Rect.Size;
        sheet = Sheet.Of(texture, Rect);
    }

    internal Picture(string name, Drawing drawing)
    {
        var view = drawing.View;
        var box = drawing.Box;

        // A box that begins at 0 0 has its pivot in the centre. Otherwise, the pivot is the point 0 0, for instance the foot of a figure.
        var pivot = box.Min == Vector2.Zero ? box.Center : Vector2.Zero;

        Name = name;
        Drawing = drawing;
        worldRaster = new(drawing);
        NativeSize = box.Size;
        PixelsPerUnit = 100;
        Rect = new(0, 0, view.Width, view.Height);
        Pivot = new((pivot.X - view.X) / view.Width, (view.Max.Y - pivot.Y) / view.Height);
    }

    public static Picture White => field = field.Alive ?? MakeWhite();

    /// <summary>The placeholder for a missing or broken picture.</summary>
    public static Picture Missing => field = field.Alive ?? new("Missing", new MissingDrawing());

    /// <summary>Small drawings share a texture with others. Load a <see cref="Platform.Texture"/> to get a separate one.</summary>
    public Texture Texture => WorldSheet.Page;

    /// <summary>For shaders that combine several pictures. A drawing gets a texture of its own, outside the atlas.</summary>
    public Texture OwnTexture => Drawing == null ? Texture : field = field.Alive ?? Drawing.ToTexture();

    /// <summary>In pixels of the texture or, for a drawing, in its own units.</summary>
    public Rect Rect { get; }

    public Vector2 Pivot { get; }
    public float PixelsPerUnit { get; }

    /// <summary>The size used for layout. The picture's outer edge and shadow may extend beyond it.</summary>
    public Vector2 NativeSize { get; }

    internal Drawing? Drawing { get; }

    /// <summary>In world units.</summary>
    internal Vector2 Size => Rect.Size / PixelsPerUnit;

    internal Rect Uv => WorldSheet.Uv;
    internal bool HasBorders => Drawing is { HasBorders: true };
    internal bool ExtendsOnWideScreens => Drawing is { ExtendsOnWideScreens: true };

    Sheet WorldSheet => worldRaster?.Standard ?? sheet;

    /// <summary>Returns the pixels for a sprite.</summary>
    /// <param name="scale">Screen pixels per unit of the picture.</param>
    internal Sheet SheetAt(float scale) => worldRaster?.At(scale) ?? sheet;

    /// <summary>
    /// Announces that a sprite or particles will soon show the picture, so that its pixels are prepared in the background.
    /// </summary>
    public void PrepareForWorld() => worldRaster?.PrepareAhead();

    /// <summary>
    /// Starts creating the pixels for a sprite in the background, unless they exist or the clock is stepped. Returns the queued pixels, or
    /// null if there are none.
    /// </summary>
    internal Lazy<Pixels>? RasteriseForWorld()
    {
        PrepareForWorld();
        return Drawing?.PixelsAhead;
    }

    /// <summary>Like <see cref="RasteriseForWorld"/>, but for a window that shows the picture in its native size.</summary>
    internal Lazy<Pixels>? RasteriseForWindow()
    {
        var drawing = Drawing?.For(NativeSize);
        if (!Host.Options.IsStepped) drawing?.RasteriseAhead(new((float)Screen.Height / Screen.DesignHeight));
        return drawing?.PixelsAhead;
    }

    /// <summary>Adds the quads that show the picture in the rectangle. One unit is <paramref name="scale"/> screen pixels.</summary>
    internal void AddPieces(Rect rect, float scale, List<PicturePiece> into)
    {
        if (rect.Width <= 0 || rect.Height <= 0) return;

        if (Drawing is { HasBorders: true })
            Slicer.Cut(Drawing.For(rect.Size), rect, scale, into);
        else
            into.Add(Whole(rect, scale));
    }

    /// <summary>Returns the whole picture as one stretched quad, even if it has borders.</summary>
    internal PicturePiece Whole(Rect rect, float scale)
    {
        if (Drawing?.For(rect.Size) is not { } drawing) return new(rect, sheet.Page, sheet.Uv);

        var view = drawing.View;
        var box = drawing.Box;
        var zoom = rect.Size / box.Size;
        var corner = rect.Min + zoom * new Vector2(view.X - box.X, box.Max.Y - view.Max.Y);
        var (page, uv) = drawing.At(zoom * scale);
        return new(new(corner.X, corner.Y, view.Width * zoom.X, view.Height * zoom.Y), page, uv);
    }

    static Picture MakeWhite()
    {
        var texture = new Texture(4, 4);
        texture.SetPixels([.. Enumerable.Repeat(byte.MaxValue, 4 * 4 * 4)]);
        return new(texture) { Name = "White" };
    }
}

/// <summary>One quad of a picture: its position, and the part of a texture that it shows.</summary>
readonly record struct PicturePiece(Rect Box, Texture Page, Rect Uv);

/// <summary>The pictures of one folder.</summary>
public sealed class PictureAtlas : Resource
{
    internal PictureAtlas(string folder) => Name = folder;

    public Picture? Find(string name) => Content.Load<Picture>($"{Name}/{name}");
}
