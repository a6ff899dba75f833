namespace Skeln.Map;

/// <summary>
/// Checks from which side an object on a grid extends into a view: from the left if its right edge is in view, and so on. The top is the
/// side with the smaller y.
/// </summary>
public static class GridObjectIntersectionTest
{
    public static bool LeftCondition(Rect2D tiles, Rect2D view) => IsInRange(tiles.maxX, view.minX, view.maxX) && RowsOverlap(tiles, view);
    public static bool RightCondition(Rect2D tiles, Rect2D view) => IsInRange(tiles.minX, view.minX, view.maxX) && RowsOverlap(tiles, view);
    public static bool TopCondition(Rect2D tiles, Rect2D view) =>
        IsInRange(tiles.maxY, view.minY, view.maxY) && ColumnsOverlap(tiles, view);
    public static bool BottomCondition(Rect2D tiles, Rect2D view) =>
        IsInRange(tiles.minY, view.minY, view.maxY) && ColumnsOverlap(tiles, view);
    public static bool AnyCondition(Rect2D tiles, Rect2D view) => true;

    static bool IsInRange(int value, int first, int last) => value >= first && value <= last;
    static bool RowsOverlap(Rect2D a, Rect2D b) => a.minY <= b.maxY && a.maxY >= b.minY;
    static bool ColumnsOverlap(Rect2D a, Rect2D b) => a.minX <= b.maxX && a.maxX >= b.minX;
}

/// <summary>
/// The same checks as <see cref="GridObjectIntersectionTest"/> for objects on the ground. Edges that are out of view by no more than the
/// tolerance count as visible.
/// </summary>
public static class QuadTreeIntersectionTest
{
    public static bool IntersectCondition(Rect model, Rect view, float tolerance = 0) =>
        XRangesOverlap(model, view, tolerance) && ZRangesOverlap(model, view, tolerance);

    public static bool LeftCondition(Rect model, Rect view, float tolerance = 0) =>
        IsInRange(model.Max.X, view.Min.X, view.Max.X, tolerance) && ZRangesOverlap(model, view, tolerance);

    public static bool RightCondition(Rect model, Rect view, float tolerance = 0) =>
        IsInRange(model.Min.X, view.Min.X, view.Max.X, tolerance) && ZRangesOverlap(model, view, tolerance);

    public static bool TopCondition(Rect model, Rect view, float tolerance = 0) =>
        IsInRange(model.Max.Y, view.Min.Y, view.Max.Y, tolerance) && XRangesOverlap(model, view, tolerance);

    public static bool BottomCondition(Rect model, Rect view, float tolerance = 0) =>
        IsInRange(model.Min.Y, view.Min.Y, view.Max.Y, tolerance) && XRangesOverlap(model, view, tolerance);

    static bool IsInRange(float value, float first, float last, float tolerance) => value >= first - tolerance && value <= last + tolerance;
    static bool XRangesOverlap(Rect a, Rect b, float tolerance) => a.Min.X <= b.Max.X + tolerance && a.Max.X >= b.Min.X - tolerance;
    static bool ZRangesOverlap(Rect a, Rect b, float tolerance) => a.Min.Y <= b.Max.Y + tolerance && a.Max.Y >= b.Min.Y - tolerance;
}
