using System.Runtime.InteropServices;
using SkiaSharp;

namespace Platform;

/// <summary>
/// A drawing of the content, as translated by the build. Its strokes are only parsed if the cache lacks its pixels.
/// </summary>
sealed class RecordedDrawing : Drawing
{
    /// <summary>
    /// The part that a wide screen shows beside the design's column grows in steps of this many units. With smaller steps, a scene would be
    /// rasterised again and again while the window is being resized.
    /// </summary>
    const int DefaultStep = 292;

    /// <summary>
    /// The step for drawings with layers that move with the screen's edges. They need almost exactly the width of the screen.
    /// </summary>
    const int LayeredStep = 2;

    readonly ContentFile file;

    /// <summary>The whole area of the file. <see cref="Drawing.View"/> is the part that this version shows.</summary>
    readonly Rect whole;

    readonly int step;

    /// <summary>From back to front, each with its <see cref="DrawingLayer.Share"/>. Null if the strokes are broken.</summary>
    readonly Lazy<(float Share, SKPicture Strokes)[]?> layers;
    readonly RasterCache cache;
    Task? preparing;

    /// <summary>The last version requested for a wide screen.</summary>
    RecordedDrawing? wide;

    RecordedDrawing(ContentFile file, byte[] bytes)
    {
        var head = DrawingHead.Read(bytes);
        whole = Rectangle(head.View);
        Box = Rectangle(head.Box);
        var seen = ExtendsOnWideScreens ? Rect.Between(new(Box.X, whole.Y), new(Box.Max.X, whole.Max.Y)) : whole;
        View = PadEvenly(Box, seen);
        Across = Borders(head.Across);
        Down = Borders(head.Down);

        this.file = file;
        step = DrawingHead.HasLayers(bytes) ? LayeredStep : DefaultStep;
        layers = new(ReadLayers);
        cache = new($"{HashOf(bytes):x16}");
    }

    /// <summary>Creates a version with the same strokes and the view of a wide screen.</summary>
    RecordedDrawing(RecordedDrawing narrow, Rect seen)
    {
        file = narrow.file;
        step = narrow.step;
        whole = narrow.whole;
        layers = narrow.layers;
        cache = narrow.cache;
        Box = narrow.Box;
        View = seen;
    }

    /// <summary>True for a scene that fills the screen and continues on both sides for wide ones.</summary>
    public override bool ExtendsOnWideScreens =>
        Box.Size == new Vector2(Screen.DesignWidth, Screen.DesignHeight) && whole.X < Box.X && whole.Max.X > Box.Max.X;

    public static Drawing Read(ContentFile file, byte[] bytes)
    {
        try
        {
            return new RecordedDrawing(file, bytes);
        }
        catch (InvalidDataException broken)
        {
            Log.Error($"{file.Path}: the picture is damaged: {broken.Message}");
            return new MissingDrawing();
        }
    }

    public override Drawing For(Vector2 size)
    {
        bool fillsScreen = size.Y >= Box.Height - .5f;
        if (!ExtendsOnWideScreens || !fillsScreen) return this;

        float drawnAtSides = Box.X - whole.X;
        float beyond = Math.Min(step * MathF.Ceiling(Screen.SideMargin / step), drawnAtSides);
        if (beyond <= 0) return this;

        float left = Box.X - beyond;
        float right = Box.Max.X + beyond;
        if (wide?.View.X != left)
            wide = new(this, Rect.Between(new(left, View.Y), new(right, View.Max.Y)));
        return wide;
    }

    public override Task Prepare() => preparing ??= Task.Run(() => cache.HasAny || layers.Value != null);

    public override Pixels Rasterise(int width, int height)
    {
        if (cache.Read(width, height) is { } cached) return cached;

        var pixels = base.Rasterise(width, height);
        if (layers.Value != null) cache.Write(pixels);
        return pixels;
    }

    protected override void Paint(SKCanvas canvas)
    {
        if (layers.Value is not { } all)
        {
            MissingDrawing.Paint(canvas, Box);
            return;
        }

        float beyond = ExtendsOnWideScreens ? Box.X - View.X : 0;
        foreach (var (share, strokes) in all)
        {
            using var _ = new SKAutoCanvasRestore(canvas);
            canvas.Translate(whole.X + share * beyond, whole.Y);
            canvas.Scale(whole.Width / strokes.CullRect.Width, whole.Height / strokes.CullRect.Height);
            canvas.DrawPicture(strokes);
        }
    }

    /// <summary>
    /// Reads the strokes from the file again. Keeping them from the start would waste memory, as few are needed once the cache is filled.
    /// </summary>
    (float, SKPicture)[]? ReadLayers()
    {
        List<(float, SKPicture)> all = [];
        foreach (var (share, strokes) in DrawingHead.ReadLayers(file.Read()))
        {
            using var data = SKData.CreateCopy(strokes.Span);
            if (SKPicture.Deserialize(data) is not { } picture)
            {
                Log.Error($"{file.Path}: the picture is damaged");
                return null;
            }

            all.Add((share, picture));
        }

        return [.. all];
    }

    /// <summary>
    /// Only distinguishes the content's own files. A cryptographic hash would load another library before the first picture.
    /// </summary>
    static ulong HashOf(ReadOnlySpan<byte> bytes)
    {
        ulong hash = (ulong)bytes.Length;
        foreach (ulong eight in MemoryMarshal.Cast<byte, ulong>(bytes)) Mix(eight);
        foreach (byte last in bytes[^(bytes.Length % 8)..]) Mix(last);
        return hash ^ (hash >> 32);

        void Mix(ulong more) => hash = BitOperations.RotateLeft((hash ^ more) * 0x9E3779B97F4A7C15, 29);
    }

    static Rect Rectangle(Vector4 sides) => new(sides.X, sides.Y, sides.Z, sides.W);

    static Slice? Borders(Vector4 slice) => slice.W == 0 ? null : new(slice.X, slice.Y, slice.Z);
}
