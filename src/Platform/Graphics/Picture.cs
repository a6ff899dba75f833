namespace Platform;

/// <summary>What sprites, icons and frames are: part of a texture, or a drawing that is rasterised at the size it is shown in.</summary>
public sealed class Picture : Resource
{
    /// <summary>Where its pixels are; null for a drawing, which has some for each size.</summary>
    readonly Sheet? fixedSheet;

    /// <summary>The pixels of a drawing in the world, and for how high a screen they were made.</summary>
    (int Height, Sheet Sheet) drawnForWorld;

    /// <summary>The making of finer pixels, once a camera has come close.</summary>
    Task? closeUp;

    /// <param name="part">In pixels, from the bottom-left corner.</param>
    /// <param name="pivot">A point in shares of the part; the middle unless given.</param>
    public Picture(Texture texture, Rect? part = null, Vector2? pivot = null, float pixelsPerUnit = 100)
    {
        Rect = part ?? new(0, 0, texture.Width, texture.Height);
        Pivot = pivot ?? new(.5f);
        PixelsPerUnit = pixelsPerUnit;
        NativeSize = Rect.Size;
        fixedSheet = Sheet.Of(texture, Rect);
    }

    internal Picture(string name, Drawing drawing)
    {
        var view = drawing.View;
        var box = drawing.Box;
        var foot = box.Min == default ? box.Center : default;
        Name = name;
        Drawing = drawing;
        NativeSize = box.Size;
        PixelsPerUnit = 100;
        Rect = new(0, 0, view.Width, view.Height);
        Pivot = new((foot.X - view.X) / view.Width, (view.Max.Y - foot.Y) / view.Height);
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

    // Cameras zoom all the time, so the world gets one raster, somewhat finer than the screen.
    static Vector2 WorldScale => new(1.5f * Screen.Height / Screen.DesignHeight);

    static Vector2 CloseUpScale => 2 * WorldScale;

    Sheet WorldSheet
    {
        get
        {
            if (fixedSheet is { } sheet) return sheet;
            if (drawnForWorld.Height != Screen.Height || drawnForWorld.Sheet.Page == null)
                drawnForWorld = (Screen.Height, Drawing!.At(WorldScale));
            return drawnForWorld.Sheet;
        }
    }

    /// <summary>
    /// The raster for a sprite. The finer one for a camera that comes close is made in the background; until then the usual one stands in.
    /// </summary>
    /// <param name="scale">Pixels of the screen for each of its own.</param>
    internal Sheet SheetAt(float scale)
    {
        if (fixedSheet != null || scale <= WorldScale.Y) return WorldSheet;

        if (Host.Options.Stepped) return Drawing!.At(CloseUpScale);

        // First the usual one: it may have been made ahead, and the next order takes that one's place.
        var usual = WorldSheet;
        closeUp ??= Drawing!.RasteriseAhead(CloseUpScale);
        return closeUp.IsCompleted ? Drawing!.At(CloseUpScale) : usual;
    }

    /// <summary>
    /// Says that a sprite or particles will show it soon, so that the frame of its first showing needn't wait for its pixels.
    /// </summary>
    public void ExpectInWorld()
    {
        if (!Host.Options.Stepped) Drawing?.RasteriseAhead(WorldScale);
    }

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

        if (HasBorders)
            Slicer.Cut(Drawing!.For(rect.Size), rect, scale, into);
        else
            into.Add(Whole(rect, scale));
    }

    /// <summary>The picture as one stretched quad, whatever borders it has.</summary>
    internal PicturePiece Whole(Rect rect, float scale)
    {
        if (fixedSheet is { } sheet) return new(rect, sheet.Page, sheet.Uv);

        var drawing = Drawing!.For(rect.Size);
        var view = drawing.View;
        var box = drawing.Box;
        var zoom = rect.Size / box.Size;
        var corner = rect.Min + zoom * new Vector2(view.X - box.X, box.Max.Y - view.Max.Y);
        sheet = drawing.At(zoom * scale);
        return new(new(corner.X, corner.Y, view.Width * zoom.X, view.Height * zoom.Y), sheet.Page, sheet.Uv);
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
