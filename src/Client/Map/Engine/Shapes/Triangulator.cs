using Clipper2Lib;

namespace Skeln.Map;

/// <summary>Triangulates polygons. The triangles are clockwise when seen from above.</summary>
public static class Triangulator
{
    /// <summary>Corners are rounded towards 0, to this many steps per unit, so that those at the same position are merged.</summary>
    const float Grain = 1000;

    /// <summary>Triangulates outer contours with holes. They mustn't cross. Both results are null without contours or on failure.</summary>
    public static void Delaunay(
        List<List<Vector3>> noneHoles, List<List<Vector3>> holes, out Vector3[]? meshVertices, out int[]? meshIndices)
    {
        meshVertices = null;
        meshIndices = null;
        if (noneHoles.Count == 0) return;

        Paths64 outlines =
        [
            .. noneHoles.Select(polygon => WithWinding(polygon, clockwise: false)),
            .. holes.Select(hole => WithWinding(hole, clockwise: true)),
        ];
        Delaunay(outlines, out meshVertices, out meshIndices);
    }

    /// <summary>Triangulates contours, and adds corners inside them to avoid sharp and large triangles.</summary>
    /// <param name="minimumAngle">In degrees, at most 30.</param>
    public static void Delaunay(
        List<List<Vector3>> noneHoles, List<List<Vector3>> holes, float minimumAngle, float maximumArea,
        out Vector3[]? meshVertices, out int[]? meshIndices)
    {
        Delaunay(noneHoles, holes, out meshVertices, out meshIndices);
        if (meshVertices != null && meshIndices != null)
        {
            TriangleRefiner.Refine(
                ref meshVertices, ref meshIndices, noneHoles.Concat(holes).SelectMany(polygon => polygon), minimumAngle, maximumArea);
        }
    }

    /// <summary>Outer contours must be counter-clockwise, holes clockwise.</summary>
    public static void Delaunay(Paths64 outlines, out Vector3[]? meshVertices, out int[]? meshIndices)
    {
        meshVertices = null;
        meshIndices = null;
        if (outlines.Count == 0) return;

        var result = Clipper.Triangulate(outlines, out var triangles);
        if (result != TriangulateResult.success)
        {
            Log.Error($"The triangulation failed: {result}.");
            return;
        }

        Weld(triangles, out meshVertices, out meshIndices);
    }

    /// <summary>Triangulates a polygon that doesn't cross itself.</summary>
    public static void TriangulatePolygon(List<Vector3> polygonVertices, out Vector3[]? meshVertices, out int[]? meshIndices) =>
        Delaunay([polygonVertices], [], out meshVertices, out meshIndices);

    static void Weld(Paths64 triangles, out Vector3[] vertices, out int[] indices)
    {
        OrderedDictionary<(long X, long Z), int> places = [];
        List<int> corners = new(triangles.Count * 3);
        foreach (var triangle in triangles)
        {
            int a = IndexOf(triangle[0]);
            int b = IndexOf(triangle[1]);
            int c = IndexOf(triangle[2]);
            if (a == b || b == c || c == a) continue;

            corners.AddRange(Clipper.IsPositive(triangle) ? [c, b, a] : [a, b, c]);
        }

        vertices = [.. places.Keys.Select(place => new Vector3(place.X / Grain, 0, place.Z / Grain))];
        indices = [.. corners];

        int IndexOf(Point64 point)
        {
            var place = ((long)(Utils.DownScale(point.X) * Grain), (long)(Utils.DownScale(point.Y) * Grain));
            places.TryAdd(place, places.Count);
            return places[place];
        }
    }

    static Path64 WithWinding(List<Vector3> polygon, bool clockwise)
    {
        var path = PolygonAlgorithm.ToPath(polygon);
        if (Clipper.IsPositive(path) == clockwise) path.Reverse();
        return path;
    }
}
