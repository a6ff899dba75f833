using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// A band through points in world space that faces the camera. Unless it is tiled, the material's texture is stretched along its length.
/// </summary>
public abstract class RibbonRenderer : Renderer
{
    /// <summary>In world units.</summary>
    public float Width { get; set; } = .1f;

    public Color Color { get; set; } = Color.White;

    public override Bounds Bounds
    {
        get
        {
            if (Path.IsEmpty) return new(Transform.Position, default);

            var line = Bounds.Around(Path);
            return line with { Size = line.Size + new Vector3(Width) };
        }
    }

    private protected List<Vector3> Corners { get; } = [];
    private protected ReadOnlySpan<Vector3> Path => CollectionsMarshal.AsSpan(Corners);
    private protected override bool IsEmpty => Corners.Count < 2;
    private protected override Vector3 SortPoint => Bounds.Center;

    /// <summary>Factor for width and alpha at a point.</summary>
    private protected virtual float StrengthAt(int point) => 1;

    private protected override void Draw(Camera? camera)
    {
        var path = Path;
        float length = LengthOf(path);
        if (length == 0) return;

        float walked = 0;
        var quads = Painter.AllocateQuads(path.Length - 1, null, Material, OwnValues);
        for (int i = 0; i < path.Length; i++)
        {
            var before = path[Math.Max(i - 1, 0)];
            var point = path[i];
            var after = path[Math.Min(i + 1, path.Length - 1)];
            walked += Vector3.Distance(before, point);

            float strength = StrengthAt(i);
            var viewDirection = camera?.ViewDirectionTo(point) ?? Vector3.UnitZ;
            var across = Vector3.Cross(viewDirection, after - before).Unit * (Width * strength / 2);
            var color = Color with { A = Color.A * strength };
            var lower = new Vertex(point - across, new(walked / length, 0), color);
            var upper = new Vertex(point + across, new(walked / length, 1), color);

            // Each quad ends where the next one begins.
            if (i > 0)
            {
                quads[4 * i - 2] = upper;
                quads[4 * i - 1] = lower;
            }

            if (i < path.Length - 1)
            {
                quads[4 * i] = lower;
                quads[4 * i + 1] = upper;
            }
        }
    }

    static float LengthOf(ReadOnlySpan<Vector3> path)
    {
        float length = 0;
        for (int i = 1; i < path.Length; i++) length += Vector3.Distance(path[i - 1], path[i]);
        return length;
    }
}

/// <summary>A band through points that code has set.</summary>
public sealed class LineRenderer : RibbonRenderer
{
    /// <summary>In world space.</summary>
    public ReadOnlySpan<Vector3> Points
    {
        get => Path;
        set
        {
            Corners.Clear();
            Corners.AddRange(value);
        }
    }

    internal override void CopyFrom(Component original, CloneMap map)
    {
        base.CopyFrom(original, map);
        Points = ((LineRenderer)original).Points;
    }
}

/// <summary>A trail behind a moving object, which narrows and fades with age.</summary>
public sealed class TrailRenderer : RibbonRenderer
{
    readonly List<float> times = [];

    /// <summary>Seconds until a point has faded.</summary>
    public float Lifetime { get; set; } = .3f;

    /// <summary>Call this after moving a reused object, as a streak would otherwise cross the screen.</summary>
    public void Clear()
    {
        Corners.Clear();
        times.Clear();
    }

    protected override void OnLateUpdate()
    {
        // Keep the newest of the faded points as the end of the trail.
        int faded = 0;
        while (faded + 1 < times.Count && StrengthAt(faded + 1) == 0) faded++;
        Corners.RemoveRange(0, faded);
        times.RemoveRange(0, faded);

        if (Corners is [.., var last] && last == Transform.Position) return;

        Corners.Add(Transform.Position);
        times.Add(Clock.Time);
    }

    private protected override float StrengthAt(int point)
    {
        float age = Clock.Time - times[point];
        return Lifetime > 0 ? Math.Max(0, 1 - age / Lifetime) : 0;
    }
}
