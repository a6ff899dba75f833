namespace Skeln.Map;

/// <summary>Checks whether convex polygons on the ground overlap. Polygons that only touch count as overlapping.</summary>
public static class ConvexPolygonCollisionCheck
{
    /// <summary>Exact for rectangles. Other shapes may count as overlapping although there is a gap. True if a polygon is null.</summary>
    public static bool ConvexPolygonHit2D(IReadOnlyList<Vector3>? obb0, IReadOnlyList<Vector3>? obb1)
    {
        if (obb0 == null || obb1 == null) return true;

        return OverlapAlongEdgesOf(obb0) && OverlapAlongEdgesOf(obb1);

        bool OverlapAlongEdgesOf(IReadOnlyList<Vector3> polygon)
        {
            for (int i = 0; i < polygon.Count; i++)
            {
                var edge = polygon[(i + 1) % polygon.Count] - polygon[i];
                if (!IsObbIntersectedOnAxis(obb0, obb1, polygon[i], edge.Unit)) return false;
            }

            return true;
        }
    }

    public static bool IsObbIntersectedOnAxis(IReadOnlyList<Vector3> obb0, IReadOnlyList<Vector3> obb1, Vector3 axisOrigin, Vector3 axisDir)
    {
        var (min0, max0) = GetProjectRange(obb0, axisOrigin, axisDir);
        var (min1, max1) = GetProjectRange(obb1, axisOrigin, axisDir);
        return min0 <= max1 && min1 <= max0;
    }

    public static (float Min, float Max) GetProjectRange(IReadOnlyList<Vector3> polygon, Vector3 axisOrigin, Vector3 axisDir)
    {
        float min = float.MaxValue, max = float.MinValue;
        foreach (var corner in polygon)
        {
            float along = Vector3.Dot(corner - axisOrigin, axisDir);
            min = Math.Min(min, along);
            max = Math.Max(max, along);
        }

        return (min, max);
    }
}
