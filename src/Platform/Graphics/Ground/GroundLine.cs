namespace Platform;

/// <summary>
/// A line on the ground, such as a road or border. It consists of bands, one on top of another, whose widths are in world units.
/// From a distance, a band keeps its minimum width in pixels, or disappears if it has none.
/// </summary>
public sealed class GroundLine : Renderer
{
    /// <summary>Limits the length of miters, as sharp bends would otherwise have long spikes.</summary>
    const float MaxMiter = 2;

    const float MinPixelWidth = 1;

    /// <summary>How far the tip of a moving stitch is ahead of its sides, as a multiple of the band's width.</summary>
    const float Lead = .7f;

    static readonly ShaderKey pixel = "_Pixel", run = "_Run";

    readonly TriangleBuffer buffer = new();

    /// <summary>The range of triangle indices of each band in the buffer.</summary>
    readonly List<(int First, int Count)> bandTriangles = [];

    /// <summary>The distance of each point along the line. A closed line ends with its first point again.</summary>
    readonly List<float> distances = [];

    bool isBuilt;

    /// <summary>The material for moving stitches.</summary>
    Material? runningMaterial;

    /// <summary>The rectangle around all points.</summary>
    Vector2 least, most;

    /// <summary>The x and z of each point in turn, relative to the object.</summary>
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

    /// <summary>Whether the last point is connected to the first.</summary>
    public bool IsClosed { get; set; }

    /// <summary>Length of the tapered end before the last point.</summary>
    public float Tip { get; set; }

    /// <summary>The bands, from bottom to top.</summary>
    public List<GroundBand> Bands { get; set; } = [];

    public override Bounds Bounds
    {
        get
        {
            var margin = new Vector2(Bands.Count == 0 ? 0 : Bands.Max(static band => band.Width));
            return Count == 0
                ? new(Transform.Position, default)
                : Bounds.Between((least - margin).OnGround, (most + margin).OnGround).Transformed(Transform.LocalToWorld);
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
            if (band.Least == 0 && band.Width < MinPixelWidth * pixelHere) continue;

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
    /// The shader's values for moving stitches: the distance between two of them, the fraction that a stitch fills, how far they have
    /// moved, and how pointed they are. The stitches grow with the band, but in steps, as they would otherwise all shift while the camera
    /// rises.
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
                AddPiece(band, band.Inset, Length - band.Inset, corners, triangles);
            bandTriangles.Add((first, triangles.Count - first));
        }

        buffer.Upload(corners.ToArray(), triangles.ToArray());
        isBuilt = true;

        void Stitch(GroundBand band)
        {
            for (float at = band.Gap / 2; at + band.Dash <= Length; at += band.Dash + band.Gap)
                AddPiece(band, at, at + band.Dash, corners, triangles);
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

    /// <summary>Adds a piece of the band, given by distances along the line.</summary>
    void AddPiece(GroundBand band, float from, float to, List<Vertex> corners, List<int> triangles)
    {
        if (from >= to) return;

        uint color = Vertex.Pack(band.Color);
        int next = PointBeyond(from);
        Put(from);
        for (; distances[next] < to; next++)
        {
            // Consecutive points may be identical.
            if (distances[next] > distances[next - 1]) Join(distances[next]);
        }

        Join(to);

        void Join(float at)
        {
            Put(at);
            int top = corners.Count;
            triangles.AddRange([top - 4, top - 3, top - 1, top - 4, top - 1, top - 2]);
        }

        // Adds a vertex on each side of the band.
        void Put(float at)
        {
            var (place, side) = Locate(at, next);

            // Moving stitches are measured from the end, since the start may move along with a march.
            var ground = (place + new Vector2(0, -band.Down)).OnGround with { Y = band.Speed > 0 ? at - Length : 0 };
            float left = Length - at;
            if (left < Tip) side *= Math.Max(0, left) / Tip;
            corners.Add(new(ground, side * (band.Aside - band.Width / 2), color));
            corners.Add(new(ground, side * (band.Aside + band.Width / 2), color));
        }
    }

    /// <summary>The index of the first point farther along the line.</summary>
    int PointBeyond(float distance)
    {
        int point = distances.BinarySearch(distance);
        if (point < 0) return ~point;

        while (distances[point] <= distance) point++;
        return point;
    }

    /// <summary>The position at a distance along the line, and the direction across the line there.</summary>
    /// <param name="next">The index of the point that ends the segment with that distance.</param>
    (Vector2 Place, Vector2 Side) Locate(float distance, int next)
    {
        Vector2 start = At(next - 1), end = At(next);
        float share = (distance - distances[next - 1]) / (distances[next] - distances[next - 1]);
        var side = share switch
        {
            0 => MiterAt(next - 1),
            1 => MiterAt(next),
            _ => LeftNormal(start, end),
        };
        return (Vector2.Lerp(start, end, share), side);
    }

    /// <summary>The direction halfway between the sides of both neighbouring segments, lengthened to keep the width at the bend.</summary>
    Vector2 MiterAt(int point)
    {
        bool isStart = !IsClosed && point == 0;
        bool isEnd = !IsClosed && point == Count - 1;
        if (isStart) return LeftNormal(At(0), At(1));
        if (isEnd) return LeftNormal(At(point - 1), At(point));

        var before = LeftNormal(At(point - 1 + Count), At(point));
        var after = LeftNormal(At(point), At(point + 1));
        var middle = (before + after).Unit;
        return middle * Math.Min(MaxMiter, 1 / Math.Max(.01f, Vector2.Dot(middle, after)));
    }

    Vector2 At(int point) => new(Points[2 * (point % Count)], Points[2 * (point % Count) + 1]);

    /// <summary>The unit vector to the left of the way from one point to the other.</summary>
    static Vector2 LeftNormal(Vector2 from, Vector2 to)
    {
        var direction = (to - from).Unit;
        return new(-direction.Y, direction.X);
    }
}

/// <summary>One of the bands of a <see cref="GroundLine"/>. Lengths are in world units, as seen from nearby.</summary>
public sealed class GroundBand
{
    public Color Color { get; set; } = Color.White;
    public float Width { get; set; } = 1;

    /// <summary>Minimum width when seen from a distance, in screen pixels; 0 if the band then disappears.</summary>
    public float Least { get; set; }

    /// <summary>Offset to the left of the line.</summary>
    public float Aside { get; set; }

    /// <summary>Offset to the south of the line.</summary>
    public float Down { get; set; }

    /// <summary>How much shorter than the line the band is at either end. Ignored if the band has stitches that don't move.</summary>
    public float Inset { get; set; }

    /// <summary>Length of a stitch, and of the gap to the next one. 0 for a continuous band.</summary>
    public float Dash { get; set; }

    /// <inheritdoc cref="Dash"/>
    public float Gap { get; set; }

    /// <summary>Speed of the stitches along the line, in units per second. Moving stitches are pointed. 0 if they don't move.</summary>
    public float Speed { get; set; }
}
