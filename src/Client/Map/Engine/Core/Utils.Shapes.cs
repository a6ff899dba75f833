namespace Skeln.Map;

/// <summary>Calculations with points, rectangles, circles and triangles on the map.</summary>
public static partial class Utils
{
    /// <summary>An area outside every map, for views that haven't been set yet.</summary>
    internal static readonly Rect Nowhere = new(-10000, -10000, 0, 0);

    public static Vector2 ToVector2(Vector3 point) => point.XZ;
    public static Vector3 ToVector3(Vector2 point) => point.OnGround;
    public static Vector3 Abs(Vector3 vector) => Vector3.Abs(vector);
    public static Vector3 ClampPoint(Vector3 point, Vector3 min, Vector3 max) => Vector3.Clamp(point, min, max);

    public static (int X, int Y) ClampCoordinate((int X, int Y) coord, int rows, int cols) =>
        (Math.Clamp(coord.X, 0, cols - 1), Math.Clamp(coord.Y, 0, rows - 1));

    /// <summary>Rotates a direction by this many degrees, clockwise when seen from above.</summary>
    public static Vector3 RotateY(Vector3 dir, float angle) => Vector3.Transform(dir, Quaternion.FromEuler(new(0, angle, 0)));

    /// <summary>
    /// Returns the angle in degrees. It is positive if the second direction is clockwise from the first, seen from above.
    /// </summary>
    public static float Angle(Vector3 dirA, Vector3 dirB)
    {
        float cosine = Math.Clamp(Vector3.Dot(dirA.Unit, dirB.Unit), -1, 1);
        float angle = dirA == default || dirB == default ? 0 : float.RadiansToDegrees(MathF.Acos(cosine));
        return Vector3.Cross(dirA, dirB).Y > 0 ? angle : -angle;
    }

    /// <summary>Returns the angle in degrees. A zero vector counts as perpendicular to everything.</summary>
    public static float GetAngleBetween(Vector2 dir0, Vector2 dir1) =>
        float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector2.Dot(dir0.Unit, dir1.Unit), -1, 1)));

    public static bool IsNotDefaultRotationOrScale(Quaternion rotation, Vector3 scale) => !rotation.IsIdentity || scale != Vector3.One;

    public static bool RectEmpty(Rect rect) => Approximately(rect.Width, 0) || Approximately(rect.Height, 0);

    /// <summary>Edges included.</summary>
    public static bool FullContains(Rect outer, Rect inner) =>
        Vector2.LessThanOrEqualAll(outer.Min, inner.Min) && Vector2.GreaterThanOrEqualAll(outer.Max, inner.Max);

    /// <summary>Rectangles that only touch count as overlapping.</summary>
    public static bool RectOverlap(Rect a, Rect b) => Vector2.LessThanOrEqualAll(a.Min, b.Max) && Vector2.LessThanOrEqualAll(b.Min, a.Max);

    /// <inheritdoc cref="RectOverlap(Rect, Rect)"/>
    public static bool RectOverlap(
        float minXA, float minYA, float maxXA, float maxYA, float minXB, float minYB, float maxXB, float maxYB) =>
        minXA <= maxXB && minXB <= maxXA && minYA <= maxYB && minYB <= maxYA;

    /// <summary>Returns false if the rectangles only touch.</summary>
    public static bool GetRectIntersection(Rect a, Rect b, out Rect intersection)
    {
        bool meet = a.Overlaps(b);
        intersection = meet ? Rect.Between(Vector2.Max(a.Min, b.Min), Vector2.Min(a.Max, b.Max)) : default;
        return meet;
    }

    /// <summary>Increases the width and the height by this amount, around the same centre.</summary>
    public static Rect ExpandRect(Rect rect, float size) =>
        new(rect.X - size / 2, rect.Y - size / 2, rect.Width + size, rect.Height + size);

    /// <summary>Returns the square that encloses a circle.</summary>
    public static Rect SquareAround(float centerX, float centerZ, float radius) =>
        new(centerX - radius, centerZ - radius, 2 * radius, 2 * radius);

    public static Bounds RectToBounds(Rect rect) => new(rect.Center.OnGround, rect.Size.OnGround);
    public static Rect BoundsToRect(Bounds bounds) => Rect.Between(bounds.Min.XZ, bounds.Max.XZ);

    /// <summary>Returns the bounds of the points and the origin.</summary>
    public static Bounds CreateBounds(Vector3[] vertices) => CreateBounds((List<Vector3>)[.. vertices, default]);

    public static Bounds CreateBounds(List<Vector3> polygon)
    {
        Vector3 min = new(10_000_000), max = new(-10_000_000);
        foreach (var point in polygon)
        {
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }

        return Bounds.Between(min, max);
    }

    public static Rect CalculateRect(IEnumerable<Vector3> vertices)
    {
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var point in vertices)
        {
            min = Vector2.Min(min, point.XZ);
            max = Vector2.Max(max, point.XZ);
        }

        return Rect.Between(min, max);
    }

    /// <inheritdoc cref="Bounds.Transformed"/>
    public static Bounds TransformBounds(Bounds bounds, Matrix4x4 matrix) => bounds.Transformed(matrix);

    public static Bounds TransformBounds(Bounds bounds, Transform transform) => TransformBounds(bounds, transform.LocalToWorld);

    public static Bounds TransformBounds(Bounds bounds, Vector3 position, Vector3 scale, Quaternion rotation) =>
        TransformBounds(
            bounds, Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(rotation) * Matrix4x4.CreateTranslation(position));

    public static Rect TransformRect(Rect rect, Matrix4x4 matrix) => BoundsToRect(TransformBounds(RectToBounds(rect), matrix));
    public static Rect TransformRect(Rect rect, Transform transform) => TransformRect(rect, transform.LocalToWorld);

    public static Rect TransformRect(Rect rect, Vector3 position, Vector3 scale, Quaternion rotation) =>
        BoundsToRect(TransformBounds(RectToBounds(rect), position, scale, rotation));

    /// <summary>Edges included.</summary>
    public static bool PointInRect2D(Vector2 point, Vector2 rectMin, Vector2 rectMax) =>
        Vector2.LessThanOrEqualAll(rectMin, point) && Vector2.LessThanOrEqualAll(point, rectMax);

    /// <summary>A point on the border between two blocks is in neither of them.</summary>
    public static bool IsInBlock(Vector3 pos, int x, int y, float blockSize)
    {
        var min = new Vector2(x, y) * blockSize;
        return Vector2.LessThanAll(min, pos.XZ) && Vector2.LessThanAll(pos.XZ, min + new Vector2(blockSize));
    }

    /// <summary>Whether the position is inside the square around the centre.</summary>
    public static bool IsHitRectangle(Vector3 pos, Vector3 center, float radius) =>
        Vector2.LessThanOrEqualAll(Vector2.Abs(pos.XZ - center.XZ), new(radius));

    /// <summary>The edge from a to b doesn't count as part of the triangle; the other two do.</summary>
    public static bool PointInTriangle(Vector2 p, Vector2 a, Vector2 b, Vector2 c)
    {
        Vector2 ab = b - a, ac = c - a, ap = p - a;
        float abab = Vector2.Dot(ab, ab);
        float abac = Vector2.Dot(ab, ac);
        float acac = Vector2.Dot(ac, ac);
        float apab = Vector2.Dot(ap, ab);
        float apac = Vector2.Dot(ap, ac);

        float area = abab * acac - abac * abac;
        float u = (acac * apab - abac * apac) / area;
        float v = (abab * apac - abac * apab) / area;
        return u >= 0 && v > 0 && u + v <= 1;
    }

    /// <param name="vertices">The corners, counter-clockwise. In the other order, some overlaps aren't detected.</param>
    public static bool TriangleCircleIntersection2D(float centerX, float centerZ, float radius, ReadOnlySpan<Vector2> vertices)
    {
        var center = new Vector2(centerX, centerZ);
        int inside = 0;
        for (int i = 0; i < 3; i++)
        {
            var corner = vertices[i];
            var next = vertices[(i + 1) % 3];
            var toCenter = center - corner;
            if (toCenter.Length() <= radius) return true;

            var edge = (next - corner).Unit;
            float along = Vector2.Dot(toCenter, edge);
            float left = edge.X * toCenter.Y - edge.Y * toCenter.X;
            bool isBeside = along >= 0 && along <= Vector2.Distance(corner, next);
            if (isBeside && MathF.Abs(left) <= radius) return true;
            if (isBeside && left < 0) return false;
            if (left >= 0) inside++;
        }

        return inside == 3;
    }

    public static bool TriangleRectangleIntersection2D(Vector2 rectMin, Vector2 rectMax, Vector2 t0, Vector2 t1, Vector2 t2)
    {
        if (PointInTriangle(rectMin, t0, t1, t2) || PointInTriangle(rectMax, t0, t1, t2)) return true;

        bool isInside = PointInRect2D(t0, rectMin, rectMax) && PointInRect2D(t1, rectMin, rectMax) && PointInRect2D(t2, rectMin, rectMax);
        if (isInside) return true;

        return LineRectIntersectionTest(t0, t1, rectMin, rectMax)
            || LineRectIntersectionTest(t1, t2, rectMin, rectMax)
            || LineRectIntersectionTest(t2, t0, rectMin, rectMax);
    }

    /// <summary>Whether two segments meet, ends included. Parallel segments never do.</summary>
    public static bool LineLine(float x1, float y1, float x2, float y2, float x3, float y3, float x4, float y4)
    {
        float slant = (x2 - x1) * (y4 - y3) - (y2 - y1) * (x4 - x3);
        float onFirst = ((x4 - x3) * (y1 - y3) - (y4 - y3) * (x1 - x3)) / slant;
        float onSecond = ((x2 - x1) * (y1 - y3) - (y2 - y1) * (x1 - x3)) / slant;
        return slant != 0 && onFirst is >= 0 and <= 1 && onSecond is >= 0 and <= 1;
    }

    /// <summary>Whether the segment crosses an edge. One that lies completely inside doesn't.</summary>
    public static bool LineRectIntersectionTest(Vector2 lineStart, Vector2 lineEnd, Vector2 rectMin, Vector2 rectMax)
    {
        var upperLeft = new Vector2(rectMin.X, rectMax.Y);
        var lowerRight = new Vector2(rectMax.X, rectMin.Y);
        return Crosses(rectMin, upperLeft)
            || Crosses(upperLeft, rectMax)
            || Crosses(rectMax, lowerRight)
            || Crosses(lowerRight, rectMin);

        bool Crosses(Vector2 from, Vector2 to) => LineLine(lineStart.X, lineStart.Y, lineEnd.X, lineEnd.Y, from.X, from.Y, to.X, to.Y);
    }

    /// <summary>Finds where a segment from outside enters the rectangle. A segment along an axis is only checked on that axis.</summary>
    public static bool GetLineRectIntersection(Vector2 lineStart, Vector2 lineEnd, Vector2 rectMin, Vector2 rectMax, out Vector2 point)
    {
        var delta = lineEnd - lineStart;
        float enter = float.MinValue, leave = float.MaxValue;
        for (int axis = 0; axis < 2; axis++)
        {
            if (Approximately(delta[axis], 0)) continue;

            float a = (rectMin[axis] - lineStart[axis]) / delta[axis];
            float b = (rectMax[axis] - lineStart[axis]) / delta[axis];
            enter = MathF.Max(enter, MathF.Min(a, b));
            leave = MathF.Min(leave, MathF.Max(a, b));
        }

        point = lineStart + delta * enter;
        return enter <= leave && enter is >= 0 and <= 1;
    }

    /// <summary>Whether two segments cross. Their start points belong to them, their end points don't.</summary>
    public static bool SegmentSegmentIntersectionTest(Vector2 aStart, Vector2 aEnd, Vector2 bStart, Vector2 bEnd)
    {
        var a = aEnd - aStart;
        var b = bEnd - bStart;
        var between = bStart - aStart;
        float slant = a.Y * b.X - a.X * b.Y;
        if (Approximately(slant, 0)) return false;

        float onA = (b.X * between.Y - b.Y * between.X) / slant;
        float onB = (a.X * between.Y - a.Y * between.X) / slant;
        return onA is >= 0 and < 1 && onB is >= 0 and < 1;
    }

    /// <summary>Shapes that only touch count as overlapping.</summary>
    public static bool IsCircleCircleOverlap(float x1, float z1, float r1, float x2, float z2, float r2) =>
        Vector2.DistanceSquared(new(x1, z1), new(x2, z2)) <= (r1 + r2) * (r1 + r2);

    /// <inheritdoc cref="IsCircleCircleOverlap"/>
    public static bool IsRectCircleIntersected(
        float rectMinX, float rectMinY, float rectMaxX, float rectMaxY, float circleX, float circleY, float radius)
    {
        var center = new Vector2(circleX, circleY);
        var nearest = Vector2.Clamp(center, new(rectMinX, rectMinY), new(rectMaxX, rectMaxY));
        return Vector2.DistanceSquared(center, nearest) <= radius * radius;
    }

    /// <summary>Returns the distance to the circle's centre, not to its edge.</summary>
    public static float GetRectToCircleDistance(Vector2 rectCenter, Vector2 rectSize, Vector2 circleCenter, float circleRadius) =>
        Vector2.Distance(circleCenter, Vector2.Clamp(circleCenter, rectCenter - rectSize / 2, rectCenter + rectSize / 2));

    /// <summary>Only checks the corners.</summary>
    public static bool IsConvexHullFullOutsideOfCircle(List<Vector3> polygon, Vector3 center, float radius) =>
        polygon.TrueForAll(corner => Vector3.Distance(corner, center) >= radius);

    /// <inheritdoc cref="IsConvexHullFullOutsideOfCircle"/>
    public static bool IsConvexHullFullInsideOfCircle(List<Vector3> polygon, Vector3 center, float radius) =>
        polygon.TrueForAll(corner => Vector3.Distance(corner, center) <= radius);

    /// <summary>Returns the weights of the three corners for this point. All are 0 if the corners lie on a line.</summary>
    public static Vector3 CalculateBaryCentricCoord(float x0, float z0, float x1, float z1, float x2, float z2, float px, float pz)
    {
        float area = (x1 - x0) * (z2 - z0) - (z1 - z0) * (x2 - x0);
        if (area == 0) return default;

        float second = ((z2 - z0) * (px - x0) - (x2 - x0) * (pz - z0)) / area;
        float third = ((x1 - x0) * (pz - z0) - (z1 - z0) * (px - x0)) / area;
        return new(1 - second - third, second, third);
    }
}
