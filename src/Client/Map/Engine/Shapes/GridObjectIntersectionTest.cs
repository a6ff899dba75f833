namespace Skeln.Map;

/// <summary>How something on a grid enters a view of it: with which of its sides. Both rectangles hold their last cells.</summary>
public static class GridObjectIntersectionTest
{
    public static bool LeftCondition(Rect2D tiles, Rect2D view) => Lies(tiles.maxX, view.minX, view.maxX) && SharesRows(tiles, view);
    public static bool RightCondition(Rect2D tiles, Rect2D view) => Lies(tiles.minX, view.minX, view.maxX) && SharesRows(tiles, view);
    public static bool TopCondition(Rect2D tiles, Rect2D view) => Lies(tiles.maxY, view.minY, view.maxY) && SharesColumns(tiles, view);
    public static bool BottomCondition(Rect2D tiles, Rect2D view) => Lies(tiles.minY, view.minY, view.maxY) && SharesColumns(tiles, view);
    public static bool AnyCondition(Rect2D tiles, Rect2D view) => true;

    static bool Lies(int value, int first, int last) => value >= first && value <= last;
    static bool SharesRows(Rect2D a, Rect2D b) => a.minY <= b.maxY && a.maxY >= b.minY;
    static bool SharesColumns(Rect2D a, Rect2D b) => a.minX <= b.maxX && a.maxX >= b.minX;
}
