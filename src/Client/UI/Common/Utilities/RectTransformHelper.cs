namespace UI;

/// <summary>Converts UI rectangles to world space, to the screen and to each other's space.</summary>
public static class RectTransformHelper
{
    /// <summary>
    /// Returns the area between the lower left and upper right corners. If the rectangle is upside down, the size is negative.
    /// </summary>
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

    /// <summary>Returns where a rectangle appears in another one, even if they are on different canvases.</summary>
    public static Rect RectIn(RectTransform space, RectTransform other)
    {
        return Rect.Between(Convert(other.Rect.Min), Convert(other.Rect.Max));

        Vector2 Convert(Vector2 corner)
        {
            space.ScreenToLocal(PixelOf(other, corner), CameraOf(space), out var local);
            return local;
        }
    }

    /// <summary>Where a point of a rectangle appears on the screen.</summary>
    public static Vector2 PixelOf(RectTransform rect, Vector2 point)
    {
        var world = rect.ToWorld(point.AsVector3());
        return (CameraOf(rect).Alive?.WorldToScreen(world) ?? world).XY;
    }

    static Camera? CameraOf(RectTransform rect) => rect.SceneObject.FindAbove<Canvas>()?.EventCamera;
}
