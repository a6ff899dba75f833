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

public static class RectUtils
{
    public static bool FullContains(Rect a, Rect b) => a.Min.X <= b.Min.X && a.Min.Y <= b.Min.Y && a.Max.X >= b.Max.X && a.Max.Y >= b.Max.Y;

    /// <summary>The rectangle lies on the ground. Its far edges are outside, so that neighbours never share a point.</summary>
    public static bool IsRectContainPoint(Rect rect, Vector3 pos) =>
        IsRectContainPoint(rect.Min.X, rect.Max.X, rect.Min.Y, rect.Max.Y, pos);

    public static bool IsRectContainPoint(float xMin, float xMax, float yMin, float yMax, Vector3 pos) =>
        xMin <= pos.X && pos.X < xMax && yMin <= pos.Z && pos.Z < yMax;
}

public static class QuaternionUtil
{
    /// <summary>Takes degrees and leaves the quaternion.</summary>
    public static void Euler(ref float x, ref float y, ref float z, ref float w)
    {
        var q = Quaternion.FromEuler(new(x, y, z));
        x = q.X;
        y = q.Y;
        z = q.Z;
        w = q.W;
    }

    public static void MultiplyV3(float qx, float qy, float qz, float qw, ref float vx, ref float vy, ref float vz)
    {
        var v = Vector3.Transform(new(vx, vy, vz), new Quaternion(qx, qy, qz, qw));
        vx = v.X;
        vy = v.Y;
        vz = v.Z;
    }
}
