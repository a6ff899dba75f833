namespace Platform;

/// <summary>
/// A road, a river or a border: bands along a line on the ground, one on top of the other. Their widths are units of the world; seen from
/// afar a band keeps its least width in pixels, or vanishes when it has none.
/// </summary>
public sealed class GroundLine : Renderer
{
    /// <summary>Sharper bends would throw long spikes.</summary>
    const float LongestMiter = 2;

    const float ThinnestInPixels = 1;

    /// <summary>How far the tip of a running stitch is ahead of its ends, by the band's width.</summary>
    const float Lead = .7f;

    static readonly ShaderKey pixel = "_Pixel", run = "_Run";

    readonly TriangleBuffer buffer = new();

    /// <summary>Where each band's triangles stand in the buffer.</summary>
    readonly List<(int First, int Count)> bandTriangles = [];

    /// <summary>Where the last piece began, so that the next one needn't walk there again.</summary>
    (int Point, float Walked) lastStart;

    bool isBuilt;

    float wholeLength;

    /// <summary>The material of stitches that run.</summary>
    Material? runningMaterial;

    /// <summary>The rectangle around all points.</summary>
    Vector2 least, most;

    /// <summary>The x and z of each point in turn, measured from the object.</summary>
    public float[] Points
    {
        get;
        set
        {
            field = value;
            isBuilt = false;
            FindExtent();
        }
    } = [];

    /// <summary>The last point is joined to the first.</summary>
    public bool IsClosed { get; set; }

    /// <summary>How far before the last point it begins to get thinner; it ends in a point.</summary>
    public float Tip { get; set; }

    /// <summary>The bands, from the lowest up.</summary>
    public List<GroundBand> Bands { get; set; } = [];

    public override Bounds Bounds
    {
        get
        {
            var margin = new Vector2(Bands.Count == 0 ? 0 : Bands.Max(static band => band.Width));
            return Count == 0
                ? new(Transform.Position, default)
                : Bounds.Between((least - margin).OnGround, (most + margin).OnGround).Through(Transform.LocalToWorld);
        }
    }

    int Count => Points.Length / 2;
    private protected override bool IsEmpty => Count < 2;
    private protected override Vector3 SortPoint => Bounds.Center;

    internal override void CopyFrom(Component original, CloneMap map)
    {
        base.CopyFrom(original, map);
        var other = (GroundLine)original;
        Points = other.Points;
        Bands = other.Bands;
        IsClosed = other.IsClosed;
        Tip = other.Tip;
    }

    protected override void OnDestroy() => buffer.Dispose();

    private protected override void Draw(Camera? camera)
    {
        if (!isBuilt) Build();
        Material ??= new(Shader.Find("Map/Land")!);

        float pixelAtOne = camera!.PixelAtOne;
        float pixelHere = pixelAtOne * camera.DistanceOf(Bounds.Nearest(camera.Transform.Position));
        for (int i = 0; i < Bands.Count; i++)
        {
            var band = Bands[i];
            if (band.Least == 0 && band.Width < ThinnestInPixels * pixelHere) continue;

            var material = Material;
            if (band.Speed > 0)
            {
                material = runningMaterial ??= new(Shader.Find("Map/Running")!);
                material.Values.Set(run, StitchesOf(band, pixelHere * band.Least / band.Width));
            }

            material.Values.Set(pixel, new Vector4(pixelAtOne * band.Least / band.Width, 1, 1, 0));
            Painter.Draw(buffer, bandTriangles[i].First, bandTriangles[i].Count, Transform.LocalToWorld, material, OwnValues);
        }
    }

    /// <summary>
    /// What the shader needs of running stitches: the way from one to the next, the share of it that they fill, how far they have run, and
    /// how pointed they are. They grow with the band, but in steps, or all of them would shift while the camera rises.
    /// </summary>
    static Vector4 StitchesOf(GroundBand band, float growth)
    {
        float scale = MathF.Pow(2, MathF.Ceiling(MathF.Log2(Math.Max(1, growth))));
        float step = band.Dash + band.Gap;
        return new(step * scale, band.Dash / step, Clock.Time * band.Speed % step * scale, Lead * band.Width * scale);
    }

    void FindExtent()
    {
        least = new(float.MaxValue);
        most = new(float.MinValue);
        for (int i = 0; i < Count; i++)
        {
            least = Vector2.Min(least, At(i));
            most = Vector2.Max(most, At(i));
        }
    }

    void Build()
    {
        List<Vertex> corners = [];
        List<int> triangles = [];
        bandTriangles.Clear();
        wholeLength = MeasureLength();
        foreach (var band in Bands)
        {
            int first = triangles.Count;
            lastStart = default;
            if (band.Dash > 0 && band.Speed == 0)
                Stitch(band);
            else
                Lay(band, band.Inset, wholeLength - band.Inset, corners, triangles);
            bandTriangles.Add((first, triangles.Count - first));
        }

        buffer.Upload(corners.ToArray(), triangles.ToArray());
        isBuilt = true;

        void Stitch(GroundBand band)
        {
            for (float at = band.Gap / 2; at + band.Dash <= wholeLength; at += band.Dash + band.Gap)
                Lay(band, at, at + band.Dash, corners, triangles);
        }
    }

    /// <summary>Lays a piece of the band, measured along the line.</summary>
    void Lay(GroundBand band, float from, float to, List<Vertex> corners, List<int> triangles)
    {
        uint color = Vertex.Pack(band.Color);
        float walked = lastStart.Walked;
        bool isLaying = false;
        int last = IsClosed ? Count : Count - 1;
        for (int i = lastStart.Point; i < last && walked < to; i++)
        {
            Vector2 start = At(i), end = At(i + 1);
            float length = Vector2.Distance(start, end);
            if (length > 0 && walked + length > from)
            {
                if (!isLaying)
                {
                    float enter = Math.Max(0, from - walked) / length;
                    var firstSide = enter > 0 ? SideOf(start, end) : MiterAt(i);
                    lastStart = (i, walked);
                    Put(Vector2.Lerp(start, end, enter), firstSide, walked + enter * length);
                }

                float leave = Math.Min(1, (to - walked) / length);
                var side = leave < 1 ? SideOf(start, end) : MiterAt(i + 1);
                Put(Vector2.Lerp(start, end, leave), side, walked + leave * length);
                int top = corners.Count;
                triangles.AddRange([top - 4, top - 3, top - 1, top - 4, top - 1, top - 2]);
                isLaying = true;
            }

            walked += length;
        }

        void Put(Vector2 place, Vector2 side, float at)
        {
            // Stitches that run are found by the way to the end, since the start may move on with whoever walks there.
            var ground = (place + new Vector2(0, -band.Down)).OnGround with { Y = band.Speed > 0 ? at - wholeLength : 0 };
            float left = wholeLength - at;
            if (left < Tip) side *= Math.Max(0, left) / Tip;
            corners.Add(new(ground, side * (band.Aside - band.Width / 2), color));
            corners.Add(new(ground, side * (band.Aside + band.Width / 2), color));
        }
    }

    float MeasureLength()
    {
        float length = 0;
        for (int i = 1; i < Count + (IsClosed ? 1 : 0); i++) length += Vector2.Distance(At(i - 1), At(i));
        return length;
    }

    /// <summary>Halfway between the sides of both neighbours, and as much longer as the bend needs.</summary>
    Vector2 MiterAt(int point)
    {
        bool isStart = !IsClosed && point == 0;
        bool isEnd = !IsClosed && point == Count - 1;
        if (isStart) return SideOf(At(0), At(1));
        if (isEnd) return SideOf(At(point - 1), At(point));

        var before = SideOf(At(point - 1 + Count), At(point));
        var after = SideOf(At(point), At(point + 1));
        var middle = (before + after).Unit;
        return middle * Math.Min(LongestMiter, 1 / Math.Max(.01f, Vector2.Dot(middle, after)));
    }

    Vector2 At(int point) => new(Points[2 * (point % Count)], Points[2 * (point % Count) + 1]);

    /// <summary>The direction that points to the left of the way from one point to the other.</summary>
    static Vector2 SideOf(Vector2 from, Vector2 to)
    {
        var way = (to - from).Unit;
        return new(-way.Y, way.X);
    }
}

/// <summary>One of the bands that make a <see cref="GroundLine"/>. Lengths are units of the world.</summary>
public sealed class GroundBand
{
    public Color Color { get; set; } = Color.White;
    public float Width { get; set; } = 1;

    /// <summary>The width that it keeps when seen from afar, in pixels of the screen; 0 for one that vanishes.</summary>
    public float Least { get; set; }

    /// <summary>How far left of the line it runs.</summary>
    public float Aside { get; set; }

    /// <summary>How far south of the line it runs, as an edge shows.</summary>
    public float Down { get; set; }

    /// <summary>How much shorter than the line it is at both ends.</summary>
    public float Inset { get; set; }

    /// <summary>The length of a stitch, and of the space to the next. 0 for a whole band.</summary>
    public float Dash { get; set; }

    /// <inheritdoc cref="Dash"/>
    public float Gap { get; set; }

    /// <summary>Units in a second that the stitches run along the line; each of them then points ahead. 0 for such that rest.</summary>
    public float Speed { get; set; }
}
