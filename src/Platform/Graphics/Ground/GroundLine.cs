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

    /// <summary>How far along the line each point lies. A closed line ends with its first point again.</summary>
    readonly List<float> distances = [];

    bool isBuilt;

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
    float Length => distances[^1];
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
        MeasureDistances();
        foreach (var band in Bands)
        {
            int first = triangles.Count;
            if (band.Dash > 0 && band.Speed == 0)
                Stitch(band);
            else
                Lay(band, band.Inset, Length - band.Inset, corners, triangles);
            bandTriangles.Add((first, triangles.Count - first));
        }

        buffer.Upload(corners.ToArray(), triangles.ToArray());
        isBuilt = true;

        void Stitch(GroundBand band)
        {
            for (float at = band.Gap / 2; at + band.Dash <= Length; at += band.Dash + band.Gap)
                Lay(band, at, at + band.Dash, corners, triangles);
        }
    }

    void MeasureDistances()
    {
        distances.Clear();
        distances.Add(0);
        int last = IsClosed ? Count : Count - 1;
        for (int point = 1; point <= last; point++)
            distances.Add(distances[^1] + Vector2.Distance(At(point - 1), At(point)));
    }

    /// <summary>Lays a piece of the band, measured along the line.</summary>
    void Lay(GroundBand band, float from, float to, List<Vertex> corners, List<int> triangles)
    {
        if (from >= to) return;

        uint color = Vertex.Pack(band.Color);
        int next = PointBeyond(from);
        Put(from);
        for (; distances[next] < to; next++)
        {
            // Points may lie on one another.
            if (distances[next] > distances[next - 1]) Join(distances[next]);
        }

        Join(to);

        void Join(float at)
        {
            Put(at);
            int top = corners.Count;
            triangles.AddRange([top - 4, top - 3, top - 1, top - 4, top - 1, top - 2]);
        }

        // Puts a corner on each side of the band, on the way to the next point.
        void Put(float at)
        {
            var (place, side) = Locate(at, next);

            // Stitches that run are found by the way to the end, since the start may move on with whoever walks there.
            var ground = (place + new Vector2(0, -band.Down)).OnGround with { Y = band.Speed > 0 ? at - Length : 0 };
            float left = Length - at;
            if (left < Tip) side *= Math.Max(0, left) / Tip;
            corners.Add(new(ground, side * (band.Aside - band.Width / 2), color));
            corners.Add(new(ground, side * (band.Aside + band.Width / 2), color));
        }
    }

    /// <summary>The first point that lies farther along the line.</summary>
    int PointBeyond(float distance)
    {
        int point = distances.BinarySearch(distance);
        if (point < 0) return ~point;

        while (distances[point] <= distance) point++;
        return point;
    }

    /// <summary>The place at a distance along the line, and the direction across it there.</summary>
    /// <param name="next">The point to which the way leads there.</param>
    (Vector2 Place, Vector2 Side) Locate(float distance, int next)
    {
        Vector2 start = At(next - 1), end = At(next);
        float share = (distance - distances[next - 1]) / (distances[next] - distances[next - 1]);
        var side = share switch
        {
            0 => MiterAt(next - 1),
            1 => MiterAt(next),
            _ => SideOf(start, end),
        };
        return (Vector2.Lerp(start, end, share), side);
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
