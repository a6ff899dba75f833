namespace Skeln.Map;

/// <summary>
/// Shows the areas that a moving view leaves (red) and enters (green). This is where the map's layers hide and show objects.
/// </summary>
public sealed class RectangleMoveDebugger : Component
{
    const float Size = 10;

    static readonly Color viewColor = Color.Parse("#0000FF");
    static readonly Color leftColor = Color.Parse("#FF0000");
    static readonly Color reachedColor = Color.Parse("#00FF00");

    static RectangleMoveDebugger? testCase;

    Rect view;
    Rect last;

    /// <summary>The first call creates a view at this position, later calls move it there.</summary>
    /// <param name="corner">The corner with the smallest x and z.</param>
    public static RectangleMoveDebugger CreateTestCase(Vector3 corner)
    {
        if (testCase.Alive is { } known)
        {
            known.MoveRectangle(corner);
            return known;
        }

        var first = new Rect(corner.X, corner.Z, Size, Size);
        testCase = new SceneObject("RectangleMove").Add<RectangleMoveDebugger>();
        testCase.view = first;
        testCase.last = first;
        return testCase;
    }

    public void MoveRectangle(Vector3 corner)
    {
        last = view;
        view = new(corner.X, corner.Z, Size, Size);
    }

    protected override void OnUpdate()
    {
        ViewRectDebug.Draw(view, viewColor);
        foreach (var strip in StripsOnlyIn(last, view)) ViewRectDebug.Draw(strip, leftColor);
        foreach (var strip in StripsOnlyIn(view, last)) ViewRectDebug.Draw(strip, reachedColor);
    }

    /// <summary>Returns up to two strips: one at the side, and one above or below. They overlap in the corner.</summary>
    static IEnumerable<Rect> StripsOnlyIn(Rect one, Rect other)
    {
        var way = Vector2.Clamp(other.Min - one.Min, -one.Size, one.Size);
        float left = way.X > 0 ? one.X : one.Max.X + way.X;
        float low = way.Y > 0 ? one.Y : one.Max.Y + way.Y;
        if (way.X != 0) yield return new(left, one.Y, MathF.Abs(way.X), one.Height);
        if (way.Y != 0) yield return new(one.X, low, one.Width, MathF.Abs(way.Y));
    }
}
