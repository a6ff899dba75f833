namespace Platform;

/// <summary>What sprites, icons and frames are: part of a texture, or a drawing that is rasterised at the size it is shown in.</summary>
public sealed class Picture : Resource
{
    /// <summary>Where its pixels are, unless it is a drawing.</summary>
    readonly Sheet sheet;

    /// <summary>Where the pixels of a drawing are in the world. In windows it has others, for each size.</summary>
    readonly WorldRaster? inWorld;

    /// <param name="part">In pixels, from the bottom-left corner.</param>
    /// <param name="pivot">A point in shares of the part; the middle unless given.</param>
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

        // What is drawn around 0 0 stands on that point, as figures do with their foot. What begins there has its pivot in the middle.
        var pivot = box.Min == Vector2.Zero ? box.Center : Vector2.Zero;

        Name = name;
        Drawing = drawing;
        inWorld = new(drawing);
        NativeSize = box.Size;
        PixelsPerUnit = 100;
        Rect = new(0, 0, view.Width, view.Height);
        Pivot = new((pivot.X - view.X) / view.Width, (view.Max.Y - pivot.Y) / view.Height);
    }

    public static Picture White => field = field.Alive ?? MakeWhite();

    /// <summary>What is shown in the place of a picture that is missing or broken.</summary>
    public static Picture Missing => field = field.Alive ?? new("Missing", new MissingDrawing());

    /// <summary>Small drawings share theirs with others; load a <see cref="Platform.Texture"/> to have one alone.</summary>
    public Texture Texture => WorldSheet.Page;

    /// <summary>A texture that shows nothing else, for shaders that lay one picture over another.</summary>
    public Texture OwnTexture => Drawing == null ? Texture : field = field.Alive ?? Drawing.ToTexture();

    /// <summary>In the pixels of the texture or, for a drawing, in its own.</summary>
    public Rect Rect { get; }

    public Vector2 Pivot { get; }
    public float PixelsPerUnit { get; }

    /// <summary>The size that layout gives it. Rim and shadow may reach beyond it.</summary>
    public Vector2 NativeSize { get; }

    internal Drawing? Drawing { get; }

    /// <summary>In units of the world.</summary>
    internal Vector2 Size => Rect.Size / PixelsPerUnit;

    internal Rect Uv => WorldSheet.Uv;
    internal bool HasBorders => Drawing is { HasBorders: true };
    internal bool RunsOn => Drawing is { RunsOn: true };

    Sheet WorldSheet => inWorld?.Usual ?? sheet;

    /// <summary>The pixels for a sprite.</summary>
    /// <param name="scale">Pixels of the screen for each of its own.</param>
    internal Sheet SheetAt(float scale) => inWorld?.At(scale) ?? sheet;

    /// <summary>
    /// Says that a sprite or particles will show it soon, so that the frame of its first showing needn't wait for its pixels.
    /// </summary>
    public void ExpectInWorld() => inWorld?.Expect();

    /// <summary>
    /// Has the pixels made, in the background, that a sprite will need. Gives null when they are there, or for a picture that isn't drawn.
    /// </summary>
    internal Lazy<Pixels>? RasteriseForWorld()
    {
        ExpectInWorld();
        return Drawing?.Expected;
    }

    /// <summary>
    /// Has the pixels made, in the background, for a window that shows it in its own size. Gives null for a picture that isn't drawn.
    /// </summary>
    internal Lazy<Pixels>? RasteriseForWindow()
    {
        var drawing = Drawing?.For(NativeSize);
        if (!Host.Options.Stepped) drawing?.RasteriseAhead(new((float)Screen.Height / Screen.DesignHeight));
        return drawing?.Expected;
    }

    /// <summary>Adds the quads that show it in the rectangle, where one unit is <paramref name="scale"/> pixels of the screen.</summary>
    internal void AddPieces(Rect rect, float scale, List<PicturePiece> into)
    {
        if (rect.Width <= 0 || rect.Height <= 0) return;

        if (Drawing is { HasBorders: true })
            Slicer.Cut(Drawing.For(rect.Size), rect, scale, into);
        else
            into.Add(Whole(rect, scale));
    }

    /// <summary>The picture as one stretched quad, whatever borders it has.</summary>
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

/// <summary>One quad of a picture: where it lies, and which part of which page it shows.</summary>
readonly record struct PicturePiece(Rect Box, Texture Page, Rect Uv);

/// <summary>The pictures of one folder.</summary>
public sealed class PictureAtlas : Resource
{
    internal PictureAtlas(string folder) => Name = folder;

    public Picture? Find(string name) => Content.Load<Picture>($"{Name}/{name}");
}
