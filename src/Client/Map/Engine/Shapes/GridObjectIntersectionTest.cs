namespace Skeln.Map;

/// <summary>Checks which sides of an object on a grid are inside a view.</summary>
public static class GridObjectIntersectionTest
{
    public static bool LeftCondition(Rect2D tiles, Rect2D view) => IsIn(tiles.maxX, view.minX, view.maxX) && SharesRows(tiles, view);
    public static bool RightCondition(Rect2D tiles, Rect2D view) => IsIn(tiles.minX, view.minX, view.maxX) && SharesRows(tiles, view);
    public static bool TopCondition(Rect2D tiles, Rect2D view) => IsIn(tiles.maxY, view.minY, view.maxY) && SharesColumns(tiles, view);
    public static bool BottomCondition(Rect2D tiles, Rect2D view) => IsIn(tiles.minY, view.minY, view.maxY) && SharesColumns(tiles, view);
    public static bool AnyCondition(Rect2D tiles, Rect2D view) => true;

    static bool IsIn(int value, int first, int last) => value >= first && value <= last;
    static bool SharesRows(Rect2D a, Rect2D b) => a.minY <= b.maxY && a.maxY >= b.minY;
    static bool SharesColumns(Rect2D a, Rect2D b) => a.minX <= b.maxX && a.maxX >= b.minX;
}

/// <summary>Checks which sides of an object on the ground are inside a view, or outside by no more than the tolerance.</summary>
public static class QuadTreeIntersectionTest
{
    public static bool IntersectCondition(Rect model, Rect view, float tolerance = 0) =>
        SharesX(model, view, tolerance) && SharesZ(model, view, tolerance);

    public static bool LeftCondition(Rect model, Rect view, float tolerance = 0) =>
        IsIn(model.Max.X, view.Min.X, view.Max.X, tolerance) && SharesZ(model, view, tolerance);

    public static bool RightCondition(Rect model, Rect view, float tolerance = 0) =>
        IsIn(model.Min.X, view.Min.X, view.Max.X, tolerance) && SharesZ(model, view, tolerance);

    public static bool TopCondition(Rect model, Rect view, float tolerance = 0) =>
        IsIn(model.Max.Y, view.Min.Y, view.Max.Y, tolerance) && SharesX(model, view, tolerance);

    public static bool BottomCondition(Rect model, Rect view, float tolerance = 0) =>
        IsIn(model.Min.Y, view.Min.Y, view.Max.Y, tolerance) && SharesX(model, view, tolerance);

    static bool IsIn(float value, float first, float last, float tolerance) => value >= first - tolerance && value <= last + tolerance;
    static bool SharesX(Rect a, Rect b, float tolerance) => a.Min.X <= b.Max.X + tolerance && a.Max.X >= b.Min.X - tolerance;
    static bool SharesZ(Rect a, Rect b, float tolerance) => a.Min.Y <= b.Max.Y + tolerance && a.Max.Y >= b.Min.Y - tolerance;
}
