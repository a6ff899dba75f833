namespace Skeln.Map;

/// <summary>Shows the edges of a box, for map developers.</summary>
public abstract class WireBox : Component
{
    internal const float DefaultWidth = .5f;

    /// <summary>
    /// A path over all edges in a single line, which uses some edges twice. Each number is a corner; its bits tell whether the corner is on
    /// the right, top and far side.
    /// </summary>
    static readonly int[] way = [0, 1, 5, 4, 0, 2, 3, 1, 3, 7, 5, 7, 6, 4, 6, 2];

    readonly Vector3[] points = new Vector3[way.Length];
    LineRenderer? line;

    /// <summary>The width of the lines, in world units.</summary>
    public float width = DefaultWidth;

    /// <summary>The box in world space. Read every frame.</summary>
    protected abstract Bounds Box { get; }

    protected abstract Color BoxColor { get; }

    protected override void OnUpdate()
    {
        line = line.Alive ?? new SceneObject("Edges", SceneObject).Add<LineRenderer>();
        FillEdges(points, Box);
        line.Points = points;
        line.Width = width;
        line.Color = BoxColor;
    }

    protected override void OnDisable() => line.Alive?.Points = [];

    internal static Vector3[] EdgesOf(Bounds box)
    {
        var points = new Vector3[way.Length];
        FillEdges(points, box);
        return points;
    }

    static void FillEdges(Vector3[] points, Bounds box)
    {
        Vector3 min = box.Min, max = box.Max;
        for (int i = 0; i < way.Length; i++)
        {
            int corner = way[i];
            float x = (corner & 1) == 0 ? min.X : max.X;
            float y = (corner & 2) == 0 ? min.Y : max.Y;
            float z = (corner & 4) == 0 ? min.Z : max.Z;
            points[i] = new(x, y, z);
        }
    }
}

/// <summary>Shows a box that may change, in world coordinates or in the object's local coordinates.</summary>
public sealed class DrawBounds : WireBox
{
    public Bounds bounds;
    public Color color = Color.White;

    /// <summary>If false, the box is in the object's local space, and its axis-aligned bounds are shown.</summary>
    public bool worldSpace = true;

    protected override Bounds Box => worldSpace ? bounds : Utils.TransformBounds(bounds, Transform);
    protected override Color BoxColor => color;
}

/// <summary>Shows a box in world coordinates.</summary>
public sealed class DrawRegion : WireBox
{
    Bounds box;
    Color color;

    protected override Bounds Box => box;
    protected override Color BoxColor => color;

    public void Init(Vector3 center, Vector3 size, Color color)
    {
        box = new(center, size);
        this.color = color;
    }
}

/// <summary>
/// Shows the bounds of an object's own renderer (blue) and optionally those of everything below the object as well (white).
/// </summary>
public sealed class DrawRendererBounds : Component
{
    static readonly Color own = Color.Parse("#0000FF");

    public bool calculateBounds;

    /// <summary>The bounds of the object and everything below it, as last shown.</summary>
    public Bounds wholeBounds { get; private set; }

    // The lines aren't children of this object; otherwise they would be included in its bounds.
    protected override void OnUpdate()
    {
        if (SceneObject.Find<Renderer>().Alive is { } renderer)
            CustomGizmos.DrawLine(WireBox.EdgesOf(renderer.Bounds), own, WireBox.DefaultWidth);
        if (!calculateBounds) return;

        wholeBounds = SceneObjectBoundsCalculator.CalculateBounds(SceneObject, resetTransform: false);
        CustomGizmos.DrawLine(WireBox.EdgesOf(wholeBounds), Color.White, WireBox.DefaultWidth);
    }
}
