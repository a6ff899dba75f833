/*
 * Turns ground polygons into Clipper's integer paths, combines them, and turns the results back
 * into lists of corners. X and Z become the path's X and Y; heights are dropped and come back as
 * 0. Most operations go through Calculate, which sorts the resulting contours into outer ones and
 * holes. The overloads differ mainly in their fill rule, which decides whether ground covered by
 * several contours counts as inside, so it matters which one is called.
 */
using Clipper2Lib;

namespace Skeln.Map;

/// <summary>
/// Combines, clips and expands polygons on the ground. Calculates with integers, <see cref="Utils.gScaleFactor"/> per unit. Outer contours
/// are called "none holes".
/// </summary>
public static class PolygonAlgorithm
{
    const double MiterLimit = 2;
    const double ArcTolerance = .25;

    /// <summary>The contours to extract from a result.</summary>
    public enum PolygonType { Hole, NoneHole, All }

    /// <summary>Moves all edges outward.</summary>
    public static List<Vector3> ExpandPolygon(float radius, List<Vector3> polygonVertices)
    {
        // The unexpanded copy keeps the heights of its corners, while an expanded polygon has
        // height 0 throughout.
        if (radius == 0) return [.. polygonVertices];

        var wider = Clipper.InflatePaths(
            [ToPath(polygonVertices)], Utils.UpScale(radius), JoinType.Square, EndType.Polygon, MiterLimit, ArcTolerance);
        return wider.Count == 0 ? [] : ToPolygon(wider[0]);
    }

    /// <summary>Returns the corners of all shared areas, one area after the other.</summary>
    public static List<Vector3> GetPolygonIntersections(List<Vector3> pa, List<Vector3> pb)
    {
        var common = Clipper.BooleanOp(ClipType.Intersection, [ToPath(pb)], [ToPath(pa)], FillRule.NonZero);
        if (common.Count > 1) Log.Info($"intersections: {common.Count}");
        // The areas are joined without separators: a triangle and a square give 7 corners in a
        // row.
        return [.. common.SelectMany(ToPolygon)];
    }

    /// <summary>Returns the parts of the polygons that are inside the rectangle.</summary>
    public static List<List<Vector3>> GetPolygonIntersections(
        float minX, float minZ, float maxX, float maxZ, List<List<Vector3>> polygons, out List<List<Vector3>> holes)
    {
        Calculate(ClipType.Intersection, [CreateBoundsPath(minX, minZ, maxX, maxZ)], ToPaths(polygons), FillRule.NonZero, out var outer,
            out holes);
        return outer;
    }

    /// <summary>
    /// Cuts b out of a. By the even-odd rule, parts that a polygon covers twice by crossing itself
    /// count as outside it.
    /// </summary>
    public static void GetDifferencePolygon(
        List<Vector3> a, List<Vector3> b, out List<List<Vector3>> noneHoles, out List<List<Vector3>> holes) =>
        Calculate(ClipType.Difference, [ToPath(a)], [ToPath(b)], FillRule.EvenOdd, out noneHoles, out holes);

    /// <summary>
    /// Even-odd also applies among the polygons of one list. If two polygons in polygonsB span X
    /// from 0 to 2 and from 1 to 3, the strip from 1 to 2 is covered twice and isn't cut out. Pass
    /// lists without overlaps, or use an overload with the non-zero rule.
    /// </summary>
    public static void GetDifferencePolygon(
        List<List<Vector3>> polygonsA, List<List<Vector3>> polygonsB, out List<List<Vector3>> noneHoles, out List<List<Vector3>> holes) =>
        Calculate(ClipType.Difference, ToPaths(polygonsA), ToPaths(polygonsB), FillRule.EvenOdd, out noneHoles, out holes);

    public static void GetDifferencePolygon(
        float minX, float minZ, float maxX, float maxZ, List<List<Vector3>> obstacles, out List<List<Vector3>> noneHoles,
        out List<List<Vector3>> holes) =>
        Calculate(ClipType.Difference, [CreateBoundsPath(minX, minZ, maxX, maxZ)], ToPaths(obstacles), FillRule.EvenOdd, out noneHoles,
            out holes);

    /// <summary>
    /// Each triangle is cut out as a path of its own. Non-zero filling merges neighbours that share
    /// an edge, and overlapping triangles with the same winding count as one area.
    /// </summary>
    public static void GetDifferencePolygons(
        float minX, float minZ, float maxX, float maxZ, List<TriangleIndices> triangleIndices, Vector3[] triangleVertices,
        out List<List<Vector3>> noneHoles, out List<List<Vector3>> holes) =>
        Calculate(
            ClipType.Difference, [CreateBoundsPath(minX, minZ, maxX, maxZ)], TrianglePaths(triangleIndices, triangleVertices),
            FillRule.NonZero, out noneHoles, out holes);

    public static void GetDifferencePolygons(
        List<List<Vector3>> polygons, List<TriangleIndices> triangleIndices, Vector3[] triangleVertices,
        out List<List<Vector3>> noneHoles, out List<List<Vector3>> holes) =>
        Calculate(ClipType.Difference, ToPaths(polygons), TrianglePaths(triangleIndices, triangleVertices), FillRule.NonZero, out noneHoles,
            out holes);

    public static void GetDifferencePolygons(
        List<List<Vector3>> polygons, List<List<Vector3>> obstacles, out List<List<Vector3>> noneHoles, out List<List<Vector3>> holes)
    {
        if (obstacles.Count > 0)
        {
            Calculate(ClipType.Difference, ToPaths(polygons), ToPaths(obstacles), FillRule.NonZero, out noneHoles, out holes);
            return;
        }

        // Without obstacles Clipper is skipped: the outer list is new, but it holds the caller's
        // own polygons, with their heights. Changing a corner in the result then changes the input
        // too.
        noneHoles = [.. polygons];
        holes = [];
    }

    /// <summary>Cuts the obstacles out of the polygon.</summary>
    /// <param name="subjType">Defines what counts as inside where the polygon crosses itself.</param>
    /// <param name="clipType">Defines what counts as inside where obstacles cross or contain each other.</param>
    public static void GetDifferencePolygons(
        List<Vector3> polygon, List<List<Vector3>> obstacles, out List<List<Vector3>> noneHoles, out List<List<Vector3>> holes,
        FillRule subjType, FillRule clipType)
    {
        if (obstacles.Count > 0)
        {
            // Each side is first resolved with its own rule into contours that no longer overlap,
            // so the even-odd difference can read both correctly, holes included. With obstacles
            // from 0 to 4 and from 2 to 6 of the same winding, a non-zero clipType cuts everything
            // from 0 to 6, while even-odd leaves the part from 2 to 4.
            Calculate(ClipType.Difference, Clipper.Union([ToPath(polygon)], subjType), Clipper.Union(ToPaths(obstacles), clipType),
                FillRule.EvenOdd, out noneHoles, out holes);
            return;
        }

        noneHoles = [polygon];
        holes = [];
    }

    /// <summary>Cuts the obstacles out of the rectangle.</summary>
    public static void GetDifferencePolygons(
        TemplateOutlineType type, float minX, float minZ, float maxX, float maxZ, List<IObstacle> obstacles, float extendedSize,
        float scaleFactor, out List<List<Vector3>> noneHoles, out List<List<Vector3>> holes)
    {
        // The combined contours include the holes. A point in a hole lies within two contours, an
        // even number, so ground enclosed by obstacles isn't cut out. An empty list gives an end
        // index of -1, and the rectangle stays whole.
        var all = GetCombinedObstaclePolygons(type, obstacles, 0, obstacles.Count - 1, extendedSize, scaleFactor, out _);
        Calculate(
            ClipType.Difference, [CreateBoundsPath(minX, minZ, maxX, maxZ)], ToPaths(all), FillRule.EvenOdd, out noneHoles, out holes);
    }

    /// <summary>Combines the outlines of several obstacles. Returns all contours; the holes are also returned separately.</summary>
    /// <param name="extentSize">How far to expand the obstacles that allow it.</param>
    public static List<List<Vector3>> GetCombinedObstaclePolygons(
        TemplateOutlineType type, List<IObstacle> obstacles, int startIndex, int endIndex, float extentSize, float scaleFactor,
        out List<List<Vector3>> holes)
    {
        var outlines = new Paths64();
        // The end index is inclusive.
        for (int i = startIndex; i <= endIndex; i++)
        {
            var path = CreateObstaclePath(type, obstacles[i], scaleFactor);
            // An obstacle without corners must be skipped here, because inflating an empty path
            // gives no contour and the index [0] below would fail.
            if (path.Count == 0) continue;

            if (extentSize > 0 && obstacles[i].IsExtendable())
            {
                // The scale factor has already been applied to the path, so the margin is in the
                // units of the result and isn't scaled itself.
                path = Clipper.InflatePaths(
                    [path], Utils.UpScale(extentSize), JoinType.Square, EndType.Joined, MiterLimit, ArcTolerance)[0];
            }

            outlines.Add(path);
        }

        Calculate(ClipType.Union, outlines, [], FillRule.NonZero, out var noneHoles, out holes);
        return [.. noneHoles, .. holes];
    }

    /// <summary>
    /// An obstacle without a living scene object, such as PolygonObjectData, takes the branch
    /// without a transform, so its vertices are used as they are.
    /// </summary>
    public static Path64 CreateObstaclePath(TemplateOutlineType type, IObstacle obstacle, float scaleFactor) =>
        ConvertPolygon(obstacle.GetOutlineVertices(type), obstacle.offset, obstacle.sceneObject.Alive?.Transform, scaleFactor);

    /// <summary>Without a transform, the offset and the scale are ignored.</summary>
    public static Path64 ConvertPolygon(List<Vector3> polygon, Vector3 offset, Transform? transform, float scaleFactor)
    {
        if (transform == null) return ToPath(polygon);

        var toWorld = transform.LocalToWorld;
        // The offset is added before scaling and so is scaled too: a world X of 2 with an offset
        // of 1 and a factor of 3 gives 9.
        return ToPath(polygon.ConvertAll(corner => (Vector3.Transform(corner, toWorld) + offset) * scaleFactor));
    }

    public static Path64 CreateBoundsPath(float minX, float minZ, float maxX, float maxZ) =>
        ToPath([new(minX, 0, minZ), new(maxX, 0, minZ), new(maxX, 0, maxZ), new(minX, 0, maxZ)]);

    /// <summary>
    /// ToPolygon reverses this, except for the height and for what is lost by rounding to integers.
    /// </summary>
    public static Path64 ToPath(List<Vector3> polygon) =>
        [.. polygon.Select(corner => new Point64(Utils.UpScale(corner.X), Utils.UpScale(corner.Z)))];

    public static Paths64 ToPaths(IEnumerable<List<Vector3>> polygons) => [.. polygons.Select(ToPath)];

    public static List<Vector3> ToPolygon(Path64 path) =>
        path.ConvertAll(point => new Vector3((float)Utils.DownScale(point.X), 0, (float)Utils.DownScale(point.Y)));

    /// <summary>Collects the contours of a result, at all levels of nesting.</summary>
    public static List<List<Vector3>> GetPolygonsFromPolyTree(PolyPath64 tree, PolygonType type)
    {
        List<List<Vector3>> polygons = [];
        Walk(tree);
        return polygons;

        void Walk(PolyPath64 parent)
        {
            // The root has no contour of its own, so only its descendants are collected. Outer
            // contours and holes alternate by level, so an island inside a hole counts as an outer
            // contour again.
            foreach (PolyPath64 contour in parent)
            {
                bool isWanted = type == PolygonType.All || contour.IsHole == (type == PolygonType.Hole);
                if (isWanted) polygons.Add(ToPolygon(contour.Polygon!));
                Walk(contour);
            }
        }
    }

    static void Calculate(
        ClipType operation, Paths64 subjects, Paths64 others, FillRule filling, out List<List<Vector3>> noneHoles,
        out List<List<Vector3>> holes)
    {
        // A tree is needed rather than a flat list of paths, since its nesting tells holes from
        // outer contours.
        var result = new PolyTree64();
        Clipper.BooleanOp(operation, subjects, others, result, filling);
        noneHoles = GetPolygonsFromPolyTree(result, PolygonType.NoneHole);
        holes = GetPolygonsFromPolyTree(result, PolygonType.Hole);
    }

    static Paths64 TrianglePaths(List<TriangleIndices> triangles, Vector3[] vertices) =>
        [.. triangles.Select(triangle => ToPath([vertices[triangle.A], vertices[triangle.B], vertices[triangle.C]]))];
}
