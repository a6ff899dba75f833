namespace Skeln.Map;

/// <summary>Shows the areas that a moving view leaves (red) and enters (green).</summary>
public sealed class RectangleMoveDebugger : Component
{
    const float Size = 10;

    static readonly Color viewColor = Color.Parse("#0000FF");
    static readonly Color leftColor = Color.Parse("#FF0000");
    static readonly Color reachedColor = Color.Parse("#00FF00");

    static RectangleMoveDebugger? testCase;

    Rect view;
    Rect last;

    /// <summary>Moves the view to this position, or creates it there.</summary>
    /// <param name="corner">The corner with the smallest x and z.</param>
    public static RectangleMoveDebugger CreateTestCase(Vector3 corner)
    {
        if (testCase.Alive is { } existing)
        {
            existing.MoveRectangle(corner);
            return existing;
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
        var offset = Vector2.Clamp(other.Min - one.Min, -one.Size, one.Size);
        float left = offset.X > 0 ? one.X : one.Max.X + offset.X;
        float low = offset.Y > 0 ? one.Y : one.Max.Y + offset.Y;
        if (offset.X != 0) yield return new(left, one.Y, MathF.Abs(offset.X), one.Height);
        if (offset.Y != 0) yield return new(one.X, low, one.Width, MathF.Abs(offset.Y));
    }
}
