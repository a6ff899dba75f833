namespace Skeln.Map;

/// <summary>Calculates the convex hull of points or objects on the ground. The result is counter-clockwise when seen from above.</summary>
public static class ConvexHullBuilder
{
    /// <summary>Points that are closer than this count as one.</summary>
    const float MinPointDistance = .1f;

    /// <summary>The sine of the smallest turn that counts as a corner.</summary>
    const float MinTurnSine = .01f;

    public static List<Vector3> CreateSceneObject2DConvexHullInXZPlane(IEnumerable<SceneObject> objects, bool worldSpace) =>
        Create2DConvexHullInXZPlane([.. objects.SelectMany(item => CalculateVertices(item, worldSpace))]);

    /// <summary>Returns the corners of an object's meshes and pictures, projected onto the ground.</summary>
    public static List<Vector3> CalculateVertices(SceneObject item, bool worldSpace)
    {
        List<Vector3> corners = [];
        foreach (var renderer in item.AllBelow<MeshRenderer>())
        {
            if (renderer.Mesh.Alive is not { } mesh) continue;

            var toWorld = worldSpace ? renderer.Transform.LocalToWorld : Matrix4x4.Identity;
            foreach (var vertex in mesh.Vertices) corners.Add(Vector3.Transform(vertex, toWorld).XZ.OnGround);
        }

        foreach (var renderer in item.AllBelow<SpriteRenderer>())
        {
            var bounds = worldSpace ? renderer.Bounds : renderer.OwnBounds;
            Vector3 min = bounds.Min, max = bounds.Max;
            corners.AddRange(
            [
                new(min.X, 0, min.Z),
                new(max.X, 0, min.Z),
                new(max.X, 0, max.Z),
                new(min.X, 0, max.Z),
            ]);
        }

        return corners;
    }

    /// <summary>Starts with the leftmost corner. With fewer than three different points, returns these.</summary>
    public static List<Vector3> Create2DConvexHullInXZPlane(List<Vector3> vertices)
    {
        List<Vector3> points = [];
        foreach (var vertex in vertices)
            if (!points.Exists(point => Vector3.Distance(point, vertex) < MinPointDistance)) points.Add(vertex);

        points = [.. points.OrderBy(point => point.X).ThenBy(point => point.Z)];
        if (points.Count < 3) return points;

        var lower = ChainThrough(points);
        points.Reverse();
        return [.. lower.SkipLast(1), .. ChainThrough(points).SkipLast(1)];
    }

    /// <summary>Whether the path turns left at <paramref name="end"/>.</summary>
    public static bool IsConvexTurn(Vector3 start, Vector3 end, Vector3 pos)
    {
        var a = (end - start).XZ.Unit;
        var b = (pos - end).XZ.Unit;
        return a.X * b.Y - a.Y * b.X > MinTurnSine;
    }

    static List<Vector3> ChainThrough(List<Vector3> points)
    {
        List<Vector3> chain = [];
        foreach (var point in points)
        {
            while (chain.Count >= 2 && !IsConvexTurn(chain[^2], chain[^1], point))
                chain.RemoveAt(chain.Count - 1);
            chain.Add(point);
        }

        return chain;
    }
}
