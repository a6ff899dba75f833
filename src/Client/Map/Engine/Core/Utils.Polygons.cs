namespace Skeln.Map;

/// <summary>Calculations with lists of points. The last point of a polygon is connected to the first.</summary>
public static partial class Utils
{
    /// <summary>Whether the polygon is clockwise when seen from above.</summary>
    public static bool IsPolygonCW(List<Vector3> closedPolygon)
    {
        float area = 0;
        for (int i = 0; i < closedPolygon.Count; i++)
        {
            var from = closedPolygon[i];
            var to = closedPolygon[(i + 1) % closedPolygon.Count];
            area += (to.X - from.X) * (to.Z + from.Z);
        }

        return area > 0;
    }

    public static void ReverseList<T>(List<T> list) => list.Reverse();

    public static List<Vector3> GetReverseList(List<Vector3> polygon) => [.. polygon.AsEnumerable().Reverse()];

    public static void ClampToRange(List<Vector3>? polygon, float minX, float minZ, float maxX, float maxZ)
    {
        for (int i = 0; i < polygon?.Count; i++)
        {
            var corner = polygon[i];
            polygon[i] = new(Math.Clamp(corner.X, minX, maxX), corner.Y, Math.Clamp(corner.Z, minZ, maxZ));
        }
    }

    /// <summary>Returns zero if there are no points.</summary>
    public static Vector3 CalculateCentroid(IReadOnlyCollection<Vector3> points) =>
        points.Count == 0 ? default : points.Aggregate(Vector3.Add) / points.Count;

    /// <inheritdoc cref="CalculateCentroid(IReadOnlyCollection{Vector3})"/>
    public static Vector2 CalculateCentroid(IReadOnlyCollection<Vector2> points) =>
        points.Count == 0 ? default : points.Aggregate(Vector2.Add) / points.Count;

    public static Vector3 CalculateCentroid(IEnumerable<SceneObject> objects) =>
        CalculateCentroid([.. objects.Select(item => item.Transform.Position)]);

    public static List<T>? CalculateCopy<T>(List<T>? list) => list == null ? null : [.. list];
    public static List<Vector3>? ConvertToVector3List(List<Vector2>? list) => list?.ConvertAll(ToVector3);
    public static List<Vector2>? ConvertToVector2List(List<Vector3>? list) => list?.ConvertAll(ToVector2);
    public static List<Vector3>? ToVector3List(Vector3[]? array) => array?.ToList();
    public static List<int>? ToIntList(int[]? array) => array?.ToList();

    /// <summary>-1 if there is none.</summary>
    public static int FindVertex(List<Vector3> vertices, Vector3 v, float epsilon) =>
        vertices.FindIndex(other => Approximately(other, v, epsilon));

    /// <summary>Finds a vertex at this position, regardless of its height. Returns -1 if there is none.</summary>
    public static int FindVertexXZ(List<Vector3> vertices, Vector3 v, float epsilon) =>
        vertices.FindIndex(other => Approximately(other with { Y = v.Y }, v, epsilon));

    public static int FindOrAddVertex(List<Vector3> vertices, Vector3 v, float epsilon, out bool added)
    {
        int index = FindVertex(vertices, v, epsilon);
        added = index < 0;
        if (!added) return index;

        vertices.Add(v);
        return vertices.Count - 1;
    }

    /// <summary>Returns the distance to the infinite line through the two points, not just to the segment between them.</summary>
    /// <param name="inBetween">Whether the nearest point of the line lies between the two.</param>
    public static float GetPointToSegmentDistance(Vector3 point, Vector3 s, Vector3 e, out bool inBetween)
    {
        Vector3 edge = e - s, offset = point - s;
        inBetween = Vector3.Dot(offset, edge) >= 0 && Vector3.Dot(point - e, edge) <= 0;
        return Vector3.Cross(edge.Unit, offset).Length();
    }

    /// <summary>Returns the index at which to insert a new corner, so that it splits the edge whose infinite line is nearest.</summary>
    public static int FindNearestEdgeDistance(Vector3 localPos, List<Vector3> polygonVertices)
    {
        int count = polygonVertices.Count;
        int nearest = -1;
        float shortest = float.MaxValue;
        for (int i = 0; i < count; i++)
        {
            float distance = GetPointToSegmentDistance(localPos, polygonVertices[i], polygonVertices[(i + 1) % count], out _);
            if (distance >= shortest) continue;

            nearest = i;
            shortest = distance;
        }

        return count == 0 ? 0 : (nearest + 1) % count;
    }

    /// <summary>
    /// Returns the index at which to insert a new corner into a polygon or, without <paramref name="loop"/>, into an open line. If the
    /// corner isn't beside the line's nearest edge, it is added at the start or the end.
    /// </summary>
    public static int FindNearestEdgeDistance(Vector3 localPos, Vector3[] polygonVertices, bool loop)
    {
        int count = polygonVertices.Length;
        int edges = loop ? count : count - 1;
        int nearest = -1;
        float shortest = float.MaxValue;
        bool isBeside = false;
        for (int i = 0; i < edges; i++)
        {
            float distance = GetPointToSegmentDistance(localPos, polygonVertices[i], polygonVertices[(i + 1) % count], out bool inBetween);
            bool isEnd = i == 0 || i == edges - 1;
            if (distance >= shortest || !inBetween && !isEnd) continue;

            nearest = i;
            shortest = distance;
            isBeside = inBetween;
        }

        if (loop) return count == 0 ? 0 : (nearest + 1) % count;
        if (nearest < 0) return count;
        if (isBeside) return nearest + 1;

        return nearest == 0 ? 0 : count;
    }
}
