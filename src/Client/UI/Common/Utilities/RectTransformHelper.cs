namespace UI;

/// <summary>Where rectangles of the interface lie in the world.</summary>
public static class RectTransformHelper
{
    /// <summary>The area between its lower left and its upper right corner; the size of one that stands on its head is negative.</summary>
    public static Rect WorldRect(RectTransform rt)
    {
        var min = rt.ToWorld(rt.Rect.Min.AsVector3()).XY;
        var size = GetRightTopCorner(rt).XY - min;
        return new(min.X, min.Y, size.X, size.Y);
    }

    public static float GetWidthInWorldSpace(RectTransform rt) => WorldRect(rt).Width;
    public static float GetHeightInWorldSpace(RectTransform rt) => WorldRect(rt).Height;
    public static Vector3 GetRightTopCorner(RectTransform rt) => rt.ToWorld(rt.Rect.Max.AsVector3());
    public static float GetBoundsXMax(RectTransform rt) => GetRightTopCorner(rt).X;

    /// <summary>In its own units.</summary>
    public static float GetWidth(this RectTransform trans) => trans.Rect.Width;
}
