using SkiaSharp;

namespace Platform;

/// <summary>Borders that aren't stretched, and the length of the piece between them that repeats; 0 if it is stretched instead.</summary>
readonly record struct Slice(float Start, float End, float Repeat);

/// <summary>A vector picture. Its y axis points down.</summary>
abstract class Drawing
{
    const int MaxSide = 4096;

    /// <summary>
    /// A drawing no larger than this is a swatch of a single colour, which is stretched instead of rasterised for each size.
    /// </summary>
    const int SwatchSide = 8;

    /// <summary>
    /// Rasterises one drawing after another, so that the frames of a whole army don't occupy the cores that the game needs.
    /// </summary>
    static Task workingAhead = Task.CompletedTask;

    readonly Dictionary<(int, int), Sheet> sheets = [];
    ((int, int) Size, Lazy<Pixels>? Pixels) ahead;

    /// <summary>The whole visible area.</summary>
    public Rect View { get; protected init; }

    /// <summary>The area used for layout: the view without its outer edge and shadow.</summary>
    public Rect Box { get; protected init; }

    public Slice? Across { get; protected init; }
    public Slice? Down { get; protected init; }

    public virtual bool HasBorders => Across != null || Down != null;

    /// <summary>Whether the middle between all four borders has a single colour, so that it needn't be repeated.</summary>
    public virtual bool HasPlainMiddle => false;

    /// <summary>
    /// Whether a wide screen shows more than its box. If so, <see cref="For"/> must be called again when the screen changes its shape.
    /// </summary>
    public virtual bool ExtendsOnWideScreens => false;

    /// <summary>The version of this drawing for a rectangle of that size.</summary>
    public virtual Drawing For(Vector2 size) => this;

    /// <summary>Starts the slow part of showing it for the first time, in the background.</summary>
    public virtual Task Prepare() => Task.CompletedTask;

    /// <summary>The pixels last queued in the background, until they are used. Null if there are none.</summary>
    public Lazy<Pixels>? PixelsAhead => ahead.Pixels;

    /// <summary>Returns the drawing with about that many pixels per unit; fewer for very large sizes. Swatches ignore the scale.</summary>
    public Sheet At(Vector2 scale)
    {
        var size = SizeAt(scale);
        if (FindSheet(size) is { } existing) return existing;

        var sheet = Atlas.Store(TakeAhead(size) ?? Rasterise(size.Width, size.Height));
        sheets[size] = sheet;
        return sheet;
    }

    /// <summary>Like <see cref="At"/>, but rasterises in the background and returns null until that is done.</summary>
    public Sheet? AtIfReady(Vector2 scale)
    {
        var size = SizeAt(scale);
        if (FindSheet(size) is { } existing) return existing;

        if (ahead.Size != size) Enqueue(size.Width, size.Height);
        return ahead.Pixels!.IsValueCreated ? At(scale) : null;
    }

    /// <summary>Queues the pixels for that scale in the background. If they are needed earlier, they are created at once.</summary>
    public Task RasteriseAhead(Vector2 scale)
    {
        var size = SizeAt(scale);
        bool isQueuedOrDone = ahead.Size == size || FindSheet(size) != null;
        return isQueuedOrDone ? Task.CompletedTask : Enqueue(size.Width, size.Height);
    }

    public virtual Pixels Rasterise(int width, int height) => Pixels.Draw(width, height, canvas =>
    {
        canvas.Scale(width / View.Width, height / View.Height);
        canvas.Translate(-View.X, -View.Y);
        Paint(canvas);
    });

    /// <summary>Rasterises it in its original size, outside the atlas.</summary>
    public Texture ToTexture() => Rasterise((int)MathF.Ceiling(View.Width), (int)MathF.Ceiling(View.Height)).ToTexture();

    protected abstract void Paint(SKCanvas canvas);

    /// <summary>
    /// Extends the view to an even distance from the box, so that the box's edge still falls between two pixels at half size.
    /// </summary>
    protected static Rect PadEvenly(Rect box, Rect view)
    {
        Vector2 before = Even(box.Min - view.Min), after = Even(view.Max - box.Max);
        return Rect.Between(box.Min - before, box.Max + after);

        static Vector2 Even(Vector2 room) => 2 * Vector2.Round(room / 2, MidpointRounding.ToPositiveInfinity);
    }

    /// <summary>Null if it isn't rasterised in that size, or its page was destroyed.</summary>
    Sheet? FindSheet((int, int) size) => sheets.TryGetValue(size, out var sheet) && sheet.Page != null ? sheet : null;

    Task Enqueue(int width, int height)
    {
        var pixels = new Lazy<Pixels>(() => Rasterise(width, height));
        ahead = ((width, height), pixels);
        workingAhead = workingAhead.ContinueWith(done => { _ = pixels.Value; }, TaskScheduler.Default);
        return workingAhead;
    }

    Pixels? TakeAhead((int, int) size)
    {
        if (ahead.Size != size) return null;

        var pixels = ahead.Pixels!.Value;
        ahead = default;
        return pixels;
    }

    (int Width, int Height) SizeAt(Vector2 scale)
    {
        if (Math.Max(View.Width, View.Height) <= SwatchSide) return (SwatchSide, SwatchSide);

        // If it is too large, the resolution is reduced in both directions. Keeping it high in one would only waste memory.
        var size = View.Size * new Vector2(Step(scale.X), Step(scale.Y));
        size *= Math.Min(1, MaxSide / Math.Max(size.X, size.Y));
        return (Side(size.X), Side(size.Y));

        static int Side(float length) => Math.Clamp((int)MathF.Ceiling(length), 1, MaxSide);
    }

    // Rounds scales up to steps of a quarter octave, so that a growing picture isn't rasterised again in every frame.
    static float Step(float scale)
    {
        float octaves = MathF.Log2(Math.Max(Math.Abs(scale), 1 / 64f));
        return MathF.Pow(2, MathF.Ceiling(octaves * 4 - .01f) / 4);
    }
}
