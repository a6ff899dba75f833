namespace UI;

public static class RectUtils
{
    public static bool FullContains(Rect a, Rect b) => a.Min.X <= b.Min.X && a.Min.Y <= b.Min.Y && a.Max.X >= b.Max.X && a.Max.Y >= b.Max.Y;

    /// <summary>The rectangle is on the ground. Its far edges are exclusive, so that neighbours never share a point.</summary>
    public static bool IsRectContainPoint(Rect rect, Vector3 pos) =>
        IsRectContainPoint(rect.Min.X, rect.Max.X, rect.Min.Y, rect.Max.Y, pos);

    public static bool IsRectContainPoint(float xMin, float xMax, float yMin, float yMax, Vector3 pos) =>
        xMin <= pos.X && pos.X < xMax && yMin <= pos.Z && pos.Z < yMax;
}
