namespace Skeln.Map;

/// <summary>
/// Triangles on the ground, each in the smallest square that holds it whole, so that a question looks only at those nearby. They go
/// clockwise, seen from above. Vertices and indices are shared with whoever brings them.
/// </summary>
public sealed class TriangleQuadTree
{
    Vector3[] mVertices = [];
    TriangleQuadTreeNode? mRootNode;
    int mMaxDepth;

    public Vector3[] vertices => mVertices;
    public Rect bounds => mRootNode?.bounds ?? default;

    /// <param name="startIndex">The first of the indices that count, and <paramref name="endIndex"/> the last.</param>
    /// <param name="maxDepth">Squares are quartered so many times at most.</param>
    /// <param name="addVertex">For <see cref="GetHitVertex"/>.</param>
    public void Create(
        Vector2 startOffset, Vector2 mapSize, Vector3[]? vertices, int[]? indices, int startIndex, int endIndex, int maxDepth, bool addVertex)
    {
        mMaxDepth = maxDepth;
        mRootNode = new(new(startOffset.X, startOffset.Y, mapSize.X, mapSize.Y), depth: 0);
        if (vertices == null || indices == null) return;

        mVertices = vertices;
        for (int i = startIndex; i + 2 <= endIndex; i += 3) Add(new TriangleIndices(indices[i], indices[i + 1], indices[i + 2]));
        for (int i = 0; addVertex && i < vertices.Length; i++) Add(new VertexInfo(vertices[i], i));
    }

    public bool IsTriangleIntersectedWithCircle(float centerX, float centerZ, float radius)
    {
        var square = Utils.ExpandRect(new(centerX, centerZ, 0, 0), 2 * radius);
        foreach (var (a, b, c) in Near(mRootNode, square))
            if (Utils.TriangleCircleIntersection2D(centerX, centerZ, radius, [At(c), At(b), At(a)])) return true;

        return false;
    }

    public bool IsTriangleIntersectedWithPoint(float centerX, float centerZ)
    {
        foreach (var (a, b, c) in Near(mRootNode, new(centerX, centerZ, 0, 0)))
            if (Utils.PointInTriangle(new(centerX, centerZ), At(c), At(b), At(a))) return true;

        return false;
    }

    /// <param name="bounds">Of that polygon.</param>
    public bool IsTriangleIntersectedWithConvexPolygon(List<Vector3> convexPolygon, Rect bounds)
    {
        foreach (var (a, b, c) in Near(mRootNode, bounds))
            if (ConvexPolygonCollisionCheck.ConvexPolygonHit2D([mVertices[c], mVertices[b], mVertices[a]], convexPolygon)) return true;

        return false;
    }

    public bool IsTriangleIntersectedWithRectangle(float minX, float minZ, float maxX, float maxZ) =>
        InRectangle(new(minX, minZ), new(maxX, maxZ)).Any();

    public List<TriangleIndices> GetIntersectedTriangles(float minX, float minZ, float maxX, float maxZ) =>
        [.. InRectangle(new(minX, minZ), new(maxX, maxZ))];

    /// <summary>The nearest of the vertices within the radius. Heights count.</summary>
    public bool GetHitVertex(float centerX, float centerZ, float radius, out VertexInfo? vertexInfo)
    {
        var center = new Vector3(centerX, 0, centerZ);
        var square = Utils.ExpandRect(new(centerX, centerZ, 0, 0), 2 * radius);
        vertexInfo = NodesNear(mRootNode, square).SelectMany(node => node.vertices)
            .Where(vertex => Vector3.Distance(vertex.position, center) <= radius)
            .MinBy(vertex => Vector3.DistanceSquared(vertex.position, center));
        return vertexInfo != null;
    }

    public void Reset()
    {
        mMaxDepth = 0;
        mRootNode = null;
        mVertices = [];
    }

    void Add(TriangleIndices triangle)
    {
        var node = mRootNode!;
        while (node.depth < mMaxDepth && node.QuarterOf(At(triangle.A), At(triangle.B), At(triangle.C)) is { } quarter) node = quarter;
        node.triangles.Add(triangle);
    }

    void Add(VertexInfo vertex)
    {
        var node = mRootNode!;
        var place = vertex.position.XZ;
        while (node.depth < mMaxDepth && node.QuarterOf(place, place, place) is { } quarter) node = quarter;
        node.vertices.Add(vertex);
    }

    IEnumerable<TriangleIndices> InRectangle(Vector2 min, Vector2 max) => Near(mRootNode, Rect.Between(min, max))
        .Where(triangle => Utils.TriangleRectangleIntersection2D(min, max, At(triangle.A), At(triangle.B), At(triangle.C)));

    static IEnumerable<TriangleIndices> Near(TriangleQuadTreeNode? root, Rect area) => NodesNear(root, area).SelectMany(node => node.triangles);

    static IEnumerable<TriangleQuadTreeNode> NodesNear(TriangleQuadTreeNode? node, Rect area)
    {
        if (node == null || !Utils.RectOverlap(node.bounds, area)) yield break;

        yield return node;
        foreach (var child in node.children)
            foreach (var below in NodesNear(child, area)) yield return below;
    }

    Vector2 At(int vertex) => mVertices[vertex].XZ;
}

public sealed class TriangleQuadTreeNode(Rect bounds, int depth)
{
    /// <summary>Its quarters: below left, below right, above left, above right. Null where nothing is.</summary>
    public readonly TriangleQuadTreeNode?[] children = new TriangleQuadTreeNode?[4];

    public readonly List<TriangleIndices> triangles = [];
    public readonly List<VertexInfo> vertices = [];

    public Rect bounds { get; } = bounds;
    public int depth { get; } = depth;

    /// <summary>The quarter that holds all three points, made when it is needed. The lower edges belong to it, the upper ones don't.</summary>
    internal TriangleQuadTreeNode? QuarterOf(Vector2 a, Vector2 b, Vector2 c)
    {
        var half = bounds.Size / 2;
        for (int i = 0; i < children.Length; i++)
        {
            var corner = bounds.Min + half * new Vector2(i % 2, i / 2);
            if (Holds(a) && Holds(b) && Holds(c)) return children[i] ??= new(new(corner.X, corner.Y, half.X, half.Y), depth + 1);

            bool Holds(Vector2 point) => Vector2.LessThanOrEqualAll(corner, point) && Vector2.LessThanAll(point, corner + half);
        }

        return null;
    }
}

/// <summary>Three places in a list of vertices.</summary>
public readonly record struct TriangleIndices(int A, int B, int C);

public sealed record VertexInfo(Vector3 position, int index);
