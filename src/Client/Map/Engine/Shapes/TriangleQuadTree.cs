namespace Skeln.Map;

/// <summary>
/// Finds the triangles on the ground that touch something. They must be clockwise when seen from above. The vertices aren't copied, so they
/// mustn't change.
/// </summary>
public sealed class TriangleQuadTree
{
    Vector3[] corners = [];
    QuadTree<TriangleIndices>? triangles;
    QuadTree<VertexInfo>? vertexInfos;

    public Vector3[] vertices => corners;
    public Rect bounds => triangles?.area ?? default;

    /// <param name="startIndex">The first index to use.</param>
    /// <param name="endIndex">The last index to use.</param>
    /// <param name="addVertex">Required for <see cref="GetHitVertex"/>.</param>
    public void Create(
        Vector2 startOffset, Vector2 mapSize, Vector3[]? vertices, int[]? indices, int startIndex, int endIndex, int maxDepth,
        bool addVertex)
    {
        var area = new Rect(startOffset.X, startOffset.Y, mapSize.X, mapSize.Y);
        triangles = new(area, maxDepth);
        vertexInfos = new(area, maxDepth);
        if (vertices == null || indices == null) return;

        corners = vertices;
        for (int i = startIndex; i + 2 <= endIndex; i += 3)
        {
            var triangle = new TriangleIndices(indices[i], indices[i + 1], indices[i + 2]);
            Vector2 a = At(triangle.A), b = At(triangle.B), c = At(triangle.C);
            var min = Vector2.Min(Vector2.Min(a, b), c);
            var max = Vector2.Max(Vector2.Max(a, b), c);
            triangles.AddObject(triangle, Rect.Between(min, max));
        }

        if (!addVertex) return;

        for (int i = 0; i < vertices.Length; i++)
            vertexInfos.AddObject(new(vertices[i], i), Rect.Between(At(i), At(i)));
    }

    public bool IsTriangleIntersectedWithCircle(float centerX, float centerZ, float radius)
    {
        foreach (var (a, b, c) in Near(Utils.SquareAround(centerX, centerZ, radius)))
        {
            if (Utils.TriangleCircleIntersection2D(centerX, centerZ, radius, [At(c), At(b), At(a)]))
                return true;
        }

        return false;
    }

    public bool IsTriangleIntersectedWithPoint(float centerX, float centerZ)
    {
        foreach (var (a, b, c) in Near(new(centerX, centerZ, 0, 0)))
            if (Utils.PointInTriangle(new(centerX, centerZ), At(c), At(b), At(a))) return true;

        return false;
    }

    public bool IsTriangleIntersectedWithConvexPolygon(List<Vector3> convexPolygon, Rect bounds) =>
        Near(bounds).Exists(triangle => ConvexPolygonCollisionCheck.ConvexPolygonHit2D(
            [corners[triangle.C], corners[triangle.B], corners[triangle.A]], convexPolygon));

    public bool IsTriangleIntersectedWithRectangle(float minX, float minZ, float maxX, float maxZ) =>
        GetIntersectedTriangles(minX, minZ, maxX, maxZ).Count > 0;

    public List<TriangleIndices> GetIntersectedTriangles(float minX, float minZ, float maxX, float maxZ)
    {
        Vector2 min = new(minX, minZ), max = new(maxX, maxZ);
        return Near(Rect.Between(min, max))
            .FindAll(triangle => Utils.TriangleRectangleIntersection2D(min, max, At(triangle.A), At(triangle.B), At(triangle.C)));
    }

    /// <summary>Finds the nearest vertex within the radius. Takes heights into account.</summary>
    public bool GetHitVertex(float centerX, float centerZ, float radius, out VertexInfo? vertexInfo)
    {
        var center = new Vector3(centerX, 0, centerZ);
        List<VertexInfo> near = [];
        vertexInfos?.GetIntersection(Utils.SquareAround(centerX, centerZ, radius), near);
        vertexInfo = near.FindAll(vertex => Vector3.Distance(vertex.position, center) <= radius)
            .MinBy(vertex => Vector3.DistanceSquared(vertex.position, center));
        return vertexInfo != null;
    }

    public void Reset()
    {
        triangles = null;
        vertexInfos = null;
        corners = [];
    }

    List<TriangleIndices> Near(Rect area)
    {
        List<TriangleIndices> near = [];
        triangles?.GetIntersection(area, near);
        return near;
    }

    Vector2 At(int vertex) => corners[vertex].XZ;
}

/// <summary>Three indices in a list of vertices.</summary>
public readonly record struct TriangleIndices(int A, int B, int C);

public sealed record VertexInfo(Vector3 position, int index);
