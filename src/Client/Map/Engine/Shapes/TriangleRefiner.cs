namespace Skeln.Map;

/// <summary>
/// Adds corners inside a triangulated area to avoid large and sharp triangles. Outlines don't get new corners, so a triangle on a long
/// edge may stay sharp.
/// </summary>
sealed class TriangleRefiner
{
    /// <summary>In degrees. With a larger minimum angle, new corners could get closer and closer to each other.</summary>
    const float MaxMinAngle = 30;

    /// <summary>Points closer than this count as the same, and points this close to a side count as being on it.</summary>
    const double Near = .001;

    readonly List<Vector2> corners;
    readonly double minSine;
    readonly double maximumArea;

    /// <summary>
    /// The third corner for each side of a triangle. Triangles are on the left of their sides. If the reversed side is missing, the side is
    /// part of an outline.
    /// </summary>
    readonly Dictionary<(int From, int To), int> thirdCorners = [];

    readonly Queue<(int A, int B, int C)> waiting = [];

    TriangleRefiner(IEnumerable<Vector3> vertices, float minimumAngle, float maximumArea)
    {
        corners = [.. vertices.Select(vertex => vertex.XZ)];
        minSine = Math.Sin(double.DegreesToRadians(Math.Min(minimumAngle, MaxMinAngle)));
        this.maximumArea = maximumArea;
    }

    /// <summary>Refines triangles that are clockwise when seen from above.</summary>
    /// <param name="outlines">All corners of the outlines. The triangles may lack those that lie on a straight line.</param>
    public static void Refine(
        ref Vector3[] vertices, ref int[] indices, IEnumerable<Vector3> outlines, float minimumAngle, float maximumArea)
    {
        var refiner = new TriangleRefiner(vertices, minimumAngle, maximumArea);
        for (int i = 0; i < indices.Length; i += 3) refiner.Add(indices[i + 2], indices[i + 1], indices[i]);
        foreach (var corner in outlines) refiner.AddToOutline(corner.XZ);
        while (refiner.waiting.TryDequeue(out var triangle)) refiner.Split(triangle);

        vertices = [.. refiner.corners.Select(corner => corner.OnGround)];
        indices = [.. refiner.ClockwiseTriangles()];
    }

    IEnumerable<int> ClockwiseTriangles()
    {
        foreach (var ((a, b), c) in thirdCorners)
        {
            // Every triangle is stored three times, once for each side.
            bool isFirstSide = a < b && a < c;
            if (!isFirstSide) continue;

            yield return c;
            yield return b;
            yield return a;
        }
    }

    void Add(int a, int b, int c)
    {
        thirdCorners[(a, b)] = c;
        thirdCorners[(b, c)] = a;
        thirdCorners[(c, a)] = b;
        waiting.Enqueue((a, b, c));
    }

    void AddToOutline(Vector2 place)
    {
        foreach (var (side, third) in thirdCorners)
        {
            var (from, to) = side;
            if (thirdCorners.ContainsKey((to, from))) continue;

            Vector2 start = corners[from] - place, end = corners[to] - place;
            double near = Near * Math.Sqrt(LengthSquared(end - start));
            bool isWithin = Math.Abs(Cross(start, end)) < near && Vector2.Dot(start, end) < -near;
            if (!isWithin) continue;

            TryAddCorner(place, (from, to, third), cut: side);
            return;
        }
    }

    /// <summary>Adds a corner if the triangle still exists and is too large or too sharp.</summary>
    void Split((int A, int B, int C) triangle)
    {
        var (a, b, c) = triangle;
        bool isGone = !thirdCorners.TryGetValue((a, b), out int third) || third != c;
        if (isGone) return;

        Vector2 ab = corners[b] - corners[a], ac = corners[c] - corners[a];
        bool isLarge = Cross(ab, ac) / 2 > maximumArea;
        if (!isLarge && !IsSharp(ab, ac)) return;

        // The best position for a new corner is the centre of the circle through all three.
        var middle = corners[a] + ToCircumcenter(ab, ac);
        if (!TryAddCorner(middle, triangle, keepsOff: true) && isLarge)
            TryAddCorner((corners[a] + corners[b] + corners[c]) / 3, triangle);
    }

    /// <summary>Whether the sharpest angle, which lies between the two longer sides, is less than allowed.</summary>
    bool IsSharp(Vector2 ab, Vector2 ac)
    {
        double ab2 = LengthSquared(ab), ac2 = LengthSquared(ac), bc2 = LengthSquared(ac - ab);
        double shortest2 = Math.Min(ab2, Math.Min(ac2, bc2));
        double longerSides = Math.Sqrt(ab2 * ac2 * bc2 / shortest2);
        return Cross(ab, ac) < minSine * longerSides;
    }

    /// <summary>Returns the vector from a to the centre of the circle through a, b and c.</summary>
    static Vector2 ToCircumcenter(Vector2 ab, Vector2 ac)
    {
        double ab2 = LengthSquared(ab), ac2 = LengthSquared(ac), twiceArea = Cross(ab, ac);
        double x = (ac.Y * ab2 - ab.Y * ac2) / (2 * twiceArea);
        double y = (ab.X * ac2 - ac.X * ab2) / (2 * twiceArea);
        return new((float)x, (float)y);
    }

    /// <summary>Adds a corner. All triangles whose circumcircle contains it are replaced by new triangles around it.</summary>
    /// <param name="triangle">One of the triangles whose circumcircle contains the corner.</param>
    /// <param name="keepsOff">Whether to refuse positions that are too close to an outline.</param>
    /// <param name="cut">The side of an outline that the corner is on.</param>
    /// <returns>False if no corner can be added there.</returns>
    bool TryAddCorner(Vector2 place, (int A, int B, int C) triangle, bool keepsOff = false, (int From, int To)? cut = null)
    {
        HashSet<(int From, int To)> removedEdges = [(triangle.A, triangle.B), (triangle.B, triangle.C), (triangle.C, triangle.A)];
        Stack<(int From, int To)> open = new(removedEdges);
        List<(int From, int To)> rim = [];
        while (open.TryPop(out var side))
        {
            var (from, to) = side;
            if (side == cut || removedEdges.Contains((to, from))) continue;

            bool isOutline = !thirdCorners.TryGetValue((to, from), out int third);
            if (!isOutline && IsInCircle(place, corners[to], corners[from], corners[third]))
            {
                removedEdges.UnionWith([(to, from), (from, third), (third, to)]);
                open.Push((from, third));
                open.Push((third, to));
                continue;
            }

            Vector2 start = corners[from] - place, end = corners[to] - place;
            bool isFlat = Cross(start, end) < Near * Near;
            bool isTooNear = keepsOff && isOutline && Vector2.Dot(start, end) < 0;
            if (isFlat || isTooNear) return false;

            rim.Add(side);
        }

        foreach (var side in removedEdges) thirdCorners.Remove(side);
        corners.Add(place);
        foreach (var (from, to) in rim) Add(from, to, corners.Count - 1);
        return true;
    }

    // These calculate with doubles, because points may be thousands of units apart.
    static double LengthSquared(Vector2 a) => (double)a.X * a.X + (double)a.Y * a.Y;

    static double Cross(Vector2 a, Vector2 b) => (double)a.X * b.Y - (double)a.Y * b.X;

    static bool IsInCircle(Vector2 place, Vector2 a, Vector2 b, Vector2 c)
    {
        Vector2 toA = a - place, toB = b - place, toC = c - place;
        return LengthSquared(toA) * Cross(toB, toC) + LengthSquared(toB) * Cross(toC, toA) + LengthSquared(toC) * Cross(toA, toB) > 0;
    }
}
