namespace Platform;

/// <summary>Rays hit the front faces of its triangles. For contacts with triggers, its bounding box is used.</summary>
public sealed class MeshCollider : Collider
{
    public Mesh? Mesh { get; set; }

    internal override Shape Shape => Shape.Box(Transform, Mesh.Alive?.Bounds ?? default);

    internal override float? Cast(Ray ray)
    {
        if (Mesh == null) return null;

        var box = Shape;
        if (box.DistanceTo(ray.Origin) > 0 && box.Cast(ray) == null) return null;

        // The direction isn't normalised, so that distances are still those in world space.
        var toLocal = Transform.WorldToLocal;
        var origin = Vector3.Transform(ray.Origin, toLocal);
        var direction = Vector3.TransformNormal(ray.Direction, toLocal);
        var corners = Mesh.Vertices;
        var triangles = Mesh.Triangles;
        float nearest = float.PositiveInfinity;
        for (int i = 0; i + 2 < triangles.Length; i += 3)
        {
            var a = corners[triangles[i]];
            var b = corners[triangles[i + 1]];
            var c = corners[triangles[i + 2]];
            nearest = Math.Min(nearest, IntersectTriangle(origin, direction, a, b, c));
        }

        return float.IsFinite(nearest) ? nearest : null;
    }

    internal override bool Reaches(Vector3 center, float radius) =>
        Mesh != null && base.Reaches(center, radius) && Nearest(center, out _) <= radius;

    internal override Vector3 NormalAt(Vector3 point)
    {
        Nearest(point, out var normal);
        return normal;
    }

    /// <summary>The distance to the nearest triangle.</summary>
    float Nearest(Vector3 point, out Vector3 normal)
    {
        var toWorld = Transform.LocalToWorld;
        var corners = Mesh!.Vertices;
        var triangles = Mesh.Triangles;
        float minDistance = float.PositiveInfinity;
        normal = default;
        for (int i = 0; i + 2 < triangles.Length; i += 3)
        {
            var a = Vector3.Transform(corners[triangles[i]], toWorld);
            var b = Vector3.Transform(corners[triangles[i + 1]], toWorld);
            var c = Vector3.Transform(corners[triangles[i + 2]], toWorld);
            float distance = Vector3.Distance(point, NearestOnTriangle(point, a, b, c));
            if (distance >= minDistance) continue;

            minDistance = distance;
            normal = Vector3.Cross(b - a, c - a).Unit;
        }

        return minDistance;
    }

    /// <summary>The projection of the point onto the triangle or, if that is outside, the nearest point on an edge.</summary>
    static Vector3 NearestOnTriangle(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Cross(b - a, c - a).Unit;
        bool isOver = IsInside(a, b) && IsInside(b, c) && IsInside(c, a);
        if (isOver) return point - normal * Vector3.Dot(point - a, normal);

        Vector3 ab = NearestOnEdge(a, b), bc = NearestOnEdge(b, c), ca = NearestOnEdge(c, a);
        var nearest = Vector3.DistanceSquared(point, ab) <= Vector3.DistanceSquared(point, bc) ? ab : bc;
        return Vector3.DistanceSquared(point, nearest) <= Vector3.DistanceSquared(point, ca) ? nearest : ca;

        bool IsInside(Vector3 from, Vector3 to) => Vector3.Dot(Vector3.Cross(to - from, point - from), normal) >= 0;

        Vector3 NearestOnEdge(Vector3 from, Vector3 to) =>
            from + (to - from) * Math.Clamp(Vector3.Dot(point - from, to - from) / (to - from).LengthSquared(), 0, 1);
    }

    /// <summary>Distance along the ray to the triangle's front face; infinite if it misses.</summary>
    static float IntersectTriangle(Vector3 origin, Vector3 direction, Vector3 a, Vector3 b, Vector3 c)
    {
        // Enlarges each triangle slightly, so that no ray passes between two neighbours.
        const float seam = 1e-5f;

        var ab = b - a;
        var ac = c - a;
        var fromA = origin - a;
        var p = Vector3.Cross(direction, ac);
        var q = Vector3.Cross(fromA, ab);
        float facing = Vector3.Dot(ab, p);
        if (facing <= 0) return float.PositiveInfinity;

        float u = Vector3.Dot(fromA, p) / facing;
        float v = Vector3.Dot(direction, q) / facing;
        float distance = Vector3.Dot(ac, q) / facing;
        return u >= -seam && v >= -seam && u + v <= 1 + seam && distance >= 0 ? distance : float.PositiveInfinity;
    }
}
