namespace Skeln.Map.Geo;

/// <summary>Geometry of positions, lines and arcs on the ground.</summary>
public static class GeoUtils
{
    const int Unit = 1000;

    public static Coord CalMidCoord(Coord p1, Coord p2) => new((p1.X + p2.X) / 2, (p1.Z + p2.Z) / 2);
    public static double CalDstCoordToCoord(Coord c1, Coord c2) => (c2 - c1).Length();
    public static double CalDstCoordToCoordWithoutSqrt(Coord c1, Coord c2) => (c2 - c1).LengthSquared();
    public static long Cross(Coord p1, Coord p2, Coord p3) => (p1 - p3).Cross(p2 - p3);
    public static Vector3 CoordToVector3(Coord coord) => new(coord.X / (float)Unit, 0, coord.Z / (float)Unit);
    public static Coord Vector3ToCoord(Vector3 p) => new((int)(p.X * Unit), (int)(p.Z * Unit));

    /// <summary>Returns the position one unit away from the start, even if the end is closer.</summary>
    public static Coord TruncEdge(Coord start, Coord end) => start + (end - start).Trunc(Unit / (end - start).Length());

    /// <summary>Whether a position is inside a convex polygon or on its border. The orientation of the polygon doesn't matter.</summary>
    public static bool IsInside(Coord place, ReadOnlySpan<Coord> corners)
    {
        bool anyLeft = false, anyRight = false;
        for (int i = 0; i < corners.Length; i++)
        {
            long side = Cross(corners[i], corners[(i + 1) % corners.Length], place);
            anyRight |= side < 0;
            anyLeft |= side > 0;
        }

        return !(anyLeft && anyRight);
    }

    /// <summary>Whether the bounding boxes of two line segments overlap or touch.</summary>
    public static bool IsRectCross(Coord p0, Coord p1, Coord q0, Coord q1) =>
        Overlap(p0.X, p1.X, q0.X, q1.X) && Overlap(p0.Z, p1.Z, q0.Z, q1.Z);

    static bool Overlap(int p0, int p1, int q0, int q1) =>
        Math.Min(p0, p1) <= Math.Max(q0, q1) && Math.Min(q0, q1) <= Math.Max(p0, p1);

    /// <summary>Whether two line segments cross. Also true if an end is on the line through the other one, however far away.</summary>
    public static bool IsLineSegmentCross(Coord p0, Coord p1, Coord q0, Coord q1)
    {
        Vector p = p1 - p0, q = q1 - q0;
        int startSide = Math.Sign((p0 - q0).Cross(q));
        int endSide = Math.Sign((p1 - q0).Cross(q));
        int otherStartSide = Math.Sign((q0 - p0).Cross(p));
        int otherEndSide = Math.Sign((q1 - p0).Cross(p));
        bool isOnLine = startSide == 0 || endSide == 0 || otherStartSide == 0 || otherEndSide == 0;
        return isOnLine || startSide != endSide && otherStartSide != otherEndSide;
    }

    /// <summary>
    /// Calculates the intersection of two line segments. Returns false if they are parallel or apart, but may return an end of one that is
    /// only on the line through the other.
    /// </summary>
    public static bool GetCrossCoord(Coord p0, Coord p1, Coord q0, Coord q1, out Coord crossing)
    {
        Vector p = p1 - p0, q = q1 - q0;
        crossing = default;
        long slant = p.Cross(q);
        if (slant == 0 || !IsRectCross(p0, p1, q0, q1) || !IsLineSegmentCross(p0, p1, q0, q1)) return false;

        crossing = p0 + p.Trunc((double)(q0 - p0).Cross(q) / slant);
        return true;
    }

    /// <summary>If the polygon is clockwise, it may contain straight corners.</summary>
    public static bool IsConvex(IReadOnlyList<Coord> corners)
    {
        int count = corners.Count;
        int leftTurns = Enumerable.Range(0, count).Count(i =>
            (corners[(i + 1) % count] - corners[i]).Cross(corners[(i + 2) % count] - corners[i]) > 0);
        return count > 0 && (leftTurns == 0 || leftTurns == count);
    }

    /// <summary>Returns n positions on the circle through the start, spread evenly over an angle. Empty if n is less than 2.</summary>
    public static Coord[] GetCoordsAround(Coord start, Coord center, int n, double angle) =>
        n < 2 ? [] : [start, .. Enumerable.Range(1, n - 1).Select(i => center + (start - center).Rotate(angle * i / (n - 1)))];

    /// <summary>Returns positions on the whole circle. The first one is also the last.</summary>
    public static Coord[] GetCoordsAround2(Coord circle, Coord center, int n) => GetCoordsAround(circle, center, n, Math.Tau);

    /// <summary>Returns a clockwise arc with about ten positions per radian.</summary>
    public static Coord[] GetArcCoords(Coord start, Coord center, double angle) =>
        GetCoordsAround(start, center, Math.Max((int)(Math.Abs(angle) * 10), 2), -angle);

    /// <summary>Returns the angle at the centre between the end and its tangent point on the circle; 0 if the end is inside.</summary>
    public static double GetCutOffCoordAngle(Coord end, Coord center, double radius)
    {
        double share = radius / CalDstCoordToCoord(end, center);
        return share <= 1 ? Math.Acos(share) : 0;
    }

    /// <summary>Returns the arc from the start to the point where a straight line to the end leaves the circle.</summary>
    public static Coord[] GetCoordsAround(Coord start, Coord end, Coord center)
    {
        Vector toStart = start - center, toEnd = end - center;
        double angle = toStart.GetAngle(toEnd) - GetCutOffCoordAngle(end, center, toStart.Length());
        return GetArcCoords(start, center, toStart.Cross(toEnd) <= 0 ? angle : -angle);
    }

    public static bool Smaller(double a, double b) => b - a >= float.Epsilon;
}
