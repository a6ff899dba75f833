using SkiaSharp;

namespace Platform;

/// <summary>Borders that keep their shape, and the length of the piece between them that repeats (0: it stretches).</summary>
readonly record struct Slice(float Start, float End, float Repeat);

/// <summary>A picture without pixels of its own. Its numbers have y downward, as drawings do.</summary>
abstract class Drawing
{
    const int LargestSide = 4096;

    /// <summary>A drawing no larger than this is a swatch of one colour, which is stretched instead of drawn anew.</summary>
    const int SwatchSide = 8;

    /// <summary>One drawing after another, so that a whole army's frames leave the other cores to the game.</summary>
    static Task workingAhead = Task.CompletedTask;

    readonly Dictionary<(int, int), Sheet> sheets = [];
    ((int, int) Size, Lazy<Pixels>? Pixels) ahead;

    /// <summary>All that is drawn.</summary>
    public Rect View { get; protected init; }

    /// <summary>What layout sees: the view without rim and shadow.</summary>
    public Rect Box { get; protected init; }

    public Slice? Across { get; protected init; }
    public Slice? Down { get; protected init; }

    public virtual bool HasBorders => Across != null || Down != null;

    /// <summary>The middle between all four borders has one colour, and needn't be repeated.</summary>
    public virtual bool HasPlainMiddle => false;

    /// <summary>A wide screen shows more of it than its box, so it must be asked for anew when the screen takes another shape.</summary>
    public virtual bool RunsOn => false;

    /// <summary>The drawing that stands for this one in a rectangle of that size.</summary>
    public virtual Drawing For(Vector2 size) => this;

    /// <summary>Begins, in the background, the slow part of the first showing.</summary>
    public virtual Task Prepare() => Task.CompletedTask;

    /// <summary>What <see cref="RasteriseAhead"/> is making or has made, and nobody has taken yet.</summary>
    public Lazy<Pixels>? Expected => ahead.Pixels;

    /// <summary>Rasterised with at least that many pixels for each of its own.</summary>
    public Sheet At(Vector2 scale)
    {
        var size = SizeAt(scale);
        if (FindSheet(size) is { } made) return made;

        var sheet = Atlas.Store(TakeAhead(size) ?? Rasterise(size.Width, size.Height));
        sheets[size] = sheet;
        return sheet;
    }

    /// <summary>The same, but made in the background: null until it is there.</summary>
    public Sheet? AtWhenMade(Vector2 scale)
    {
        var size = SizeAt(scale);
        if (FindSheet(size) is { } made) return made;

        if (ahead.Size != size) Enqueue(size.Width, size.Height);
        return ahead.Pixels!.IsValueCreated ? At(scale) : null;
    }

    /// <summary>Has the pixels for that scale made in the background. Whoever needs them before their turn makes them at once.</summary>
    public Task RasteriseAhead(Vector2 scale)
    {
        var size = SizeAt(scale);
        bool isMade = ahead.Size == size || FindSheet(size) != null;
        return isMade ? Task.CompletedTask : Enqueue(size.Width, size.Height);
    }

    public virtual Pixels Rasterise(int width, int height) => Pixels.Draw(width, height, canvas =>
    {
        canvas.Scale(width / View.Width, height / View.Height);
        canvas.Translate(-View.X, -View.Y);
        Paint(canvas);
    });

    /// <summary>In its own size, and not in the atlas.</summary>
    public Texture ToTexture() => Rasterise((int)MathF.Ceiling(View.Width), (int)MathF.Ceiling(View.Height)).ToTexture();

    protected abstract void Paint(SKCanvas canvas);

    /// <summary>The view, widened to even distances from the box: at half size the box's rim then still falls between two pixels.</summary>
    protected static Rect EvenAround(Rect box, Rect view)
    {
        Vector2 before = Even(box.Min - view.Min), after = Even(view.Max - box.Max);
        return Rect.Between(box.Min - before, box.Max + after);

        static Vector2 Even(Vector2 room) => 2 * Vector2.Round(room / 2, MidpointRounding.ToPositiveInfinity);
    }

    /// <summary>Null when there is none, or when its page is gone.</summary>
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

        // What is too large becomes coarser in both directions: sharp in one alone, it would only take up memory.
        var size = View.Size * new Vector2(Step(scale.X), Step(scale.Y));
        size *= Math.Min(1, LargestSide / Math.Max(size.X, size.Y));
        return (Side(size.X), Side(size.Y));

        static int Side(float length) => Math.Clamp((int)MathF.Ceiling(length), 1, LargestSide);
    }

    // Scales go in steps of a quarter octave, so that a picture that grows isn't drawn anew in every frame.
    static float Step(float scale)
    {
        float octaves = MathF.Log2(Math.Max(Math.Abs(scale), 1 / 64f));
        return MathF.Pow(2, MathF.Ceiling(octaves * 4 - .01f) / 4);
    }
}
