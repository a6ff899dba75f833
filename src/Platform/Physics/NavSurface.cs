namespace Platform;

/// <summary>Flat ground that agents can walk on, at the height of its object.</summary>
public sealed class NavSurface : Component
{
    static readonly List<NavSurface> running = [];

    (int Version, Ground Ground)? built;

    /// <summary>
    /// Outlines, as x and z of the object's own space; they may overlap. Read when the surface is first used after enabling or moving it.
    /// </summary>
    public List<Vector2[]> Areas { get; set; } = [];

    public List<Vector2[]> Holes { get; set; } = [];

    /// <summary>Relative to the object, since floats are too imprecise for edges far from the world's origin.</summary>
    internal Ground Ground
    {
        get
        {
            if (built?.Version != Transform.WorldVersion)
                built = (Transform.WorldVersion, new(Placed(Areas), Placed(Holes)));
            return built.Value.Ground;
        }
    }

    /// <summary>Returns the surface with the nearest walkable point, or null if none is within the given distance.</summary>
    public static NavSurface? Nearest(Vector3 point, float within, out Vector3 found)
    {
        NavSurface? nearest = null;
        found = point;
        foreach (var surface in running)
        {
            if (surface.Areas.Count == 0) continue;

            var candidate = surface.ToWorld(surface.Ground.Nearest(surface.ToGround(point)), surface.Transform.Position.Y);
            float distance = Vector3.Distance(candidate, point);
            if (distance > within) continue;

            nearest = surface;
            found = candidate;
            within = distance;
        }

        return nearest;
    }

    protected override void OnEnable()
    {
        built = null;
        running.Add(this);
    }

    protected override void OnDisable() => running.Remove(this);

    internal Vector2 ToGround(Vector3 point) => (point - Transform.Position).XZ;
    internal Vector3 ToWorld(Vector2 point, float height) => (Transform.Position + point.OnGround) with { Y = height };

    Vector2[][] Placed(List<Vector2[]> outlines)
    {
        var matrix = Transform.LocalToWorld;
        return [.. outlines.Select(outline => outline.Select(corner => Vector3.TransformNormal(corner.OnGround, matrix).XZ).ToArray())];
    }
}
