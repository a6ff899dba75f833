namespace Skeln.Map.Geo;

/// <summary>Questions about places, lines and arcs on the ground.</summary>
public static class GeoUtils
{
    const int Unit = 1000;

    public static Coord CalMidCoord(Coord p1, Coord p2) => new((p1.X + p2.X) / 2, (p1.Z + p2.Z) / 2);
    public static double CalDstCoordToCoord(Coord c1, Coord c2) => (c2 - c1).Length();
    public static double CalDstCoordToCoordWithoutSqrt(Coord c1, Coord c2) => (c2 - c1).LengthSquared();
    public static long Cross(Coord p1, Coord p2, Coord p3) => (p1 - p3).Cross(p2 - p3);
    public static Vector3 CoordToVector3(Coord coord) => new(coord.X / (float)Unit, 0, coord.Z / (float)Unit);
    public static Coord Vector3ToCoord(Vector3 p) => new((int)(p.X * Unit), (int)(p.Z * Unit));

    /// <summary>The place one unit from the start, even when the end is nearer.</summary>
    public static Coord TruncEdge(Coord start, Coord end) => start + (end - start).Trunc(Unit / (end - start).Length());

    /// <summary>Whether a place lies in a convex polygon, of whichever turn. The border belongs to it.</summary>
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

    /// <summary>Touching counts.</summary>
    public static bool IsRectCross(Coord p0, Coord p1, Coord q0, Coord q1) =>
        Overlap(p0.X, p1.X, q0.X, q1.X) && Overlap(p0.Z, p1.Z, q0.Z, q1.Z);

    static bool Overlap(int p0, int p1, int q0, int q1) =>
        Math.Min(p0, p1) <= Math.Max(q0, q1) && Math.Min(q0, q1) <= Math.Max(p0, p1);

    /// <summary>
    /// Also true when an end lies on the straight line through the other piece, however far off: ask <see cref="IsRectCross"/> too.
    /// </summary>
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

    /// <summary>Where two pieces of line meet. Parallel ones never do.</summary>
    public static bool GetCrossCoord(Coord p0, Coord p1, Coord q0, Coord q1, out Coord crossing)
    {
        Vector p = p1 - p0, q = q1 - q0;
        crossing = default;
        long slant = p.Cross(q);
        if (slant == 0 || !IsRectCross(p0, p1, q0, q1) || !IsLineSegmentCross(p0, p1, q0, q1)) return false;

        crossing = p0 + p.Trunc((double)(q0 - p0).Cross(q) / slant);
        return true;
    }

    /// <summary>A clockwise polygon may have corners that are straight.</summary>
    public static bool IsConvex(IReadOnlyList<Coord> corners)
    {
        int count = corners.Count;
        int leftTurns = Enumerable.Range(0, count).Count(i =>
            (corners[(i + 1) % count] - corners[i]).Cross(corners[(i + 2) % count] - corners[i]) > 0);
        return count > 0 && (leftTurns == 0 || leftTurns == count);
    }

    /// <summary>Spreads n places on the circle through the start over that angle. None for fewer than two.</summary>
    public static Coord[] GetCoordsAround(Coord start, Coord center, int n, double angle) =>
        n < 2 ? [] : [start, .. Enumerable.Range(1, n - 1).Select(i => center + (start - center).Rotate(angle * i / (n - 1)))];

    /// <summary>The whole circle, its start twice.</summary>
    public static Coord[] GetCoordsAround2(Coord circle, Coord center, int n) => GetCoordsAround(circle, center, n, Math.Tau);

    /// <summary>Clockwise, about ten places for a radian.</summary>
    public static Coord[] GetArcCoords(Coord start, Coord center, double angle) =>
        GetCoordsAround(start, center, Math.Max((int)(Math.Abs(angle) * 10), 2), -angle);

    /// <summary>The angle at the center from the end to where a line from the end touches the circle; 0 when the end lies within.</summary>
    public static double GetCutOffCoordAngle(Coord end, Coord center, double radius)
    {
        double share = radius / CalDstCoordToCoord(end, center);
        return share <= 1 ? Math.Acos(share) : 0;
    }

    /// <summary>The arc from the start to where the straight way to the end leaves the circle.</summary>
    public static Coord[] GetCoordsAround(Coord start, Coord end, Coord center)
    {
        Vector toStart = start - center, toEnd = end - center;
        double angle = toStart.GetAngle(toEnd) - GetCutOffCoordAngle(end, center, toStart.Length());
        return GetArcCoords(start, center, toStart.Cross(toEnd) <= 0 ? angle : -angle);
    }

    /// <summary>Whether a is smaller than b by enough to tell them apart.</summary>
    public static bool Smaller(double a, double b) => b - a >= float.Epsilon;
}
