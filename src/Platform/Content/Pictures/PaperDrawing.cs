using SkiaSharp;

namespace Platform;

/// <summary>
/// Paper of any size: four corners, and between them a single stitch that repeats or, without a seam, a plain piece that stretches. A side
/// that is too short for this is drawn at its actual length, so circles and pills have separate drawings.
/// </summary>
sealed class PaperDrawing : Drawing
{
    const float PlainPiece = 8;
    const float HoleDepth = 3;
    const float ThreadRoom = 3;

    /// <summary>Maximum radius while the size of the rectangle isn't known. Circles and pills specify a huge one.</summary>
    const float MaxOwnRadius = 16;

    /// <summary>The drawings for actual rectangles, by corner radius and the lengths of short sides; 0 for the others.</summary>
    readonly Dictionary<(float Radius, Vector2 FixedSize), PaperDrawing> shapes = [];

    readonly float radius;

    public PaperDrawing(Paper paper) : this(paper, Math.Min(paper.Radius, MaxOwnRadius), default) { }

    /// <param name="fixedSize">The lengths of short sides; 0 for a side with borders, which fits any length.</param>
    PaperDrawing(Paper paper, float radius, Vector2 fixedSize)
    {
        Paper = paper;
        this.radius = radius;

        bool isSewn = paper.Thread > 0;
        float corner = Corner(radius);
        float piece = isSewn ? Stitch : PlainPiece;
        var slice = new Slice(corner, corner, Repeat: isSewn ? piece : 0);

        (Across, float width) = SideOf(fixedSize.X);
        (Down, float height) = SideOf(fixedSize.Y);
        Box = new(0, 0, width, height);

        float rim = paper.Margin + 1;
        float below = Math.Max(0, paper.Edge) + paper.Shadow * 1.5f + HoleDepth;
        View = PadEvenly(Box, new(-rim, -rim, width + 2 * rim, height + 2 * rim + below));

        (Slice? Slice, float Length) SideOf(float fixedLength) =>
            fixedLength > 0 ? (null, fixedLength) : (slice, 2 * corner + piece);
    }

    public Paper Paper { get; }
    public override bool HasBorders => true;
    public override bool HasPlainMiddle => true;

    /// <summary>
    /// Approximate length of a stitch with its gap: shortest on round shapes, longest where the seam is far from the edge.
    /// </summary>
    float Stitch => Paper.Radius > 100 ? 16
        : Paper.Thread >= 10 ? 23
        : 20;

    public override Drawing For(Vector2 size)
    {
        size = Vector2.Max(Vector2.Round(size), Vector2.One);
        float fitting = Math.Min(Paper.Radius, Math.Min(size.X, size.Y) / 2);
        float minSize = 2 * Corner(fitting) + Stitch / 2;
        var fixedSize = new Vector2(size.X < minSize ? size.X : 0, size.Y < minSize ? size.Y : 0);
        if (shapes.TryGetValue((fitting, fixedSize), out var shape)) return shape;

        shape = new(Paper, fitting, fixedSize);
        shapes[(fitting, fixedSize)] = shape;
        return shape;
    }

    protected override void Paint(SKCanvas canvas)
    {
        var face = SKRect.Create(Box.Width, Box.Height);
        PaintBehind(canvas, face);
        PaintFace(canvas, face);
        if (Paper.Tray > 0) PaintTray(canvas, SKRect.Inflate(face, -Paper.Tray, -Paper.Tray));
        if (Paper.Shine) Shine(canvas, face);
        if (Paper.Thread > 0)
            Sew(canvas, SKRect.Inflate(face, -Paper.Thread, -Paper.Thread), Inner(radius, Paper.Thread));
    }

    /// <summary>Paints the shadow, and the margin with its own lower edge.</summary>
    void PaintBehind(SKCanvas canvas, SKRect face)
    {
        float edge = Math.Max(0, Paper.Edge);
        float margin = Paper.Margin;
        float outer = radius > 0 ? radius + margin : 0;
        var card = margin > 0 ? new SKRect(-margin, -margin, face.Right + margin, face.Bottom + margin + edge) : face;

        if (Paper.Shadow >= 12)
            Fill(canvas, SKRect.Inflate(card, -4, 0), outer, Paper.Shade with { A = .1f }, Paper.Shadow * 1.5f);
        if (Paper.Shadow > 0) Fill(canvas, card, outer, Paper.Shade with { A = .22f }, Paper.Shadow);
        if (margin <= 0) return;

        Fill(canvas, card, outer, Paper.Rim.Edge, Math.Min(HoleDepth, Paper.Shadow / 2));
        Fill(canvas, card, outer, Paper.Rim.Face);
    }

    void PaintFace(SKCanvas canvas, SKRect face)
    {
        bool isEdgeInside = Paper.Edge < 0;
        if (isEdgeInside)
        {
            // Shiny paper is the filling of a bar. It bulges, so its dark edge is at the bottom. At the top, it would look like a hole.
            bool bulges = Paper.Shine;
            float depth = -Paper.Edge;
            Hole(canvas, face, radius, Paper.Tone, bulges ? -depth : depth);
            return;
        }

        if (Paper.Edge > 0) Fill(canvas, face, radius, Paper.Tone.Edge, Paper.Edge);
        Fill(canvas, face, radius, Paper.Tone.Face);
    }

    void PaintTray(SKCanvas canvas, SKRect tray) =>
        Hole(canvas, tray, Inner(radius, Paper.Tray), Paper.Tone with { Face = Paper.Ground.Face }, HoleDepth);

    /// <summary>Length of the borders at both ends of a side, for corners with that radius.</summary>
    float Corner(float bend) => Paper.Thread > 0
        ? Paper.Thread + Math.Max(Inner(bend, Paper.Thread), ThreadRoom)
        : Paper.Tray + Inner(bend, Paper.Tray) + Math.Max(HoleDepth, -Paper.Edge);

    static float Inner(float radius, float inset) => inset > 0 ? Math.Max(radius - inset, 6) : radius;

    static void Fill(SKCanvas canvas, SKRect rect, float radius, Color color, float lower = 0)
    {
        using var paint = new SKPaint { ColorF = new(color.R, color.G, color.B, color.A), IsAntialias = true };
        rect.Offset(0, lower);
        canvas.DrawRoundRect(rect, radius, radius, paint);
    }

    /// <summary>Draws a shape with its dark edge inside: at the top, or at the bottom if the depth is negative.</summary>
    static void Hole(SKCanvas canvas, SKRect rect, float radius, Tone tone, float depth)
    {
        Fill(canvas, rect, radius, tone.Edge);
        using var outline = new SKRoundRect(rect, radius);
        canvas.Save();
        canvas.ClipRoundRect(outline, antialias: true);
        Fill(canvas, rect, radius, tone.Face, depth);
        canvas.Restore();
    }

    void Shine(SKCanvas canvas, SKRect face)
    {
        float height = 2 * radius;
        var streak = new SKRect(height * .3f, height * .16f, face.Right - height * .3f, height * .34f);
        Fill(canvas, streak, streak.Height / 2, Paper.Rim.Face with { A = .45f });
    }

    // Each side and each corner has a whole number of stitches, with half a gap at both ends.
    void Sew(SKCanvas canvas, SKRect seam, float bend)
    {
        var color = Paper.ThreadColor ?? Paper.Tone.Edge;
        using var thread = new SKPaint { ColorF = new(color.R, color.G, color.B, color.A), IsAntialias = true, IsStroke = true };
        thread.StrokeWidth = Paper.Thread >= 10 ? 3 : 2.5f;
        thread.StrokeCap = SKStrokeCap.Round;

        for (int side = 0; side < 4; side++)
        {
            var (half, away) = side % 2 == 0 ? (seam.Width / 2, seam.Height / 2) : (seam.Height / 2, seam.Width / 2);
            float straight = 2 * (half - bend);
            canvas.Save();
            canvas.Translate(seam.MidX, seam.MidY);
            canvas.RotateDegrees(90 * side);
            foreach (var (from, to) in Stitches(straight))
                canvas.DrawLine(straight * (from - .5f), -away, straight * (to - .5f), -away, thread);

            var circle = SKRect.Create(half - 2 * bend, -away, 2 * bend, 2 * bend);
            foreach (var (from, to) in Stitches(bend * MathF.PI / 2))
                canvas.DrawArc(circle, 90 * (from - 1), 90 * (to - from), useCenter: false, thread);
            canvas.Restore();
        }
    }

    /// <summary>Where the stitches of a seam begin and end, as fractions of its length.</summary>
    IEnumerable<(float From, float To)> Stitches(float length)
    {
        int count = (int)(length / Stitch + .6f);
        return Enumerable.Range(0, Math.Max(0, count)).Select(i => ((i + .23f) / count, (i + .77f) / count));
    }
}
