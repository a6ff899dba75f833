namespace Skeln.Map;

/// <summary>Shows the edges of a box, for those who build the map.</summary>
public abstract class WireBox : Component
{
    internal const float DefaultWidth = .5f;

    /// <summary>
    /// A way over all edges in one line, which passes some twice. Each number is a corner, whose bits say whether it lies right, above and
    /// far.
    /// </summary>
    static readonly int[] way = [0, 1, 5, 4, 0, 2, 3, 1, 3, 7, 5, 7, 6, 4, 6, 2];

    readonly Vector3[] points = new Vector3[way.Length];
    LineRenderer? line;

    /// <summary>The width of the lines, in units of the world.</summary>
    public float width = DefaultWidth;

    /// <summary>The box in the world. Asked for in every frame.</summary>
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

/// <summary>Shows a box that may change, in world coordinates or in its object's own.</summary>
public sealed class DrawBounds : WireBox
{
    public Bounds bounds;
    public Color color = Color.White;

    /// <summary>If false, the box belongs to its object, and the upright box around it is shown.</summary>
    public bool worldSpace = true;

    protected override Bounds Box => worldSpace ? bounds : Utils.TransformBounds(bounds, Transform);
    protected override Color BoxColor => color;
}

/// <summary>Shows a box in world coordinates that stays as it was made.</summary>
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

/// <summary>Shows how much room an object's own renderer takes (blue), and if asked for, all that is drawn below it, too (white).</summary>
public sealed class DrawRendererBounds : Component
{
    static readonly Color own = Color.Parse("#0000FF");

    public bool calculateBounds;

    /// <summary>The room of all that is drawn below it, too, as last shown.</summary>
    public Bounds wholeBounds { get; private set; }

    // The lines don't lie below this object, or they would count among what is drawn there.
    protected override void OnUpdate()
    {
        if (SceneObject.Find<Renderer>().Alive is { } renderer)
            CustomGizmos.DrawLine(WireBox.EdgesOf(renderer.Bounds), own, WireBox.DefaultWidth);
        if (!calculateBounds) return;

        wholeBounds = SceneObjectBoundsCalculator.CalculateBounds(SceneObject, resetTransform: false);
        CustomGizmos.DrawLine(WireBox.EdgesOf(wholeBounds), Color.White, WireBox.DefaultWidth);
    }
}
