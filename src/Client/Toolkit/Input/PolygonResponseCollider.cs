namespace Skeln.UI;

/// <summary>An outline of an object in the scene, projected onto the ground as seen from the main camera.</summary>
public sealed class PolygonResponseCollider : Component
{
    /// <summary>The points of the outline in order, in the object's local space.</summary>
    public Vector2[] UVPoints = [];

    /// <summary>Whether to update the projection when the object moves.</summary>
    public bool AutoApply;

    Matrix4x4? appliedAt;

    /// <summary>The projected points on the ground, as x and z.</summary>
    public Vector2[] WorldPoints { get; private set; } = [];

    public Vector2 Center { get; private set; }

    public float SqrRadius { get; private set; }

    /// <summary>Projects a point onto the ground as seen from the main camera. Returns zero if that isn't possible.</summary>
    public static Vector3 GetPlaneProjectionPoint(Vector3 worldPoint)
    {
        var camera = Camera.Main;
        if (camera == null) return default;

        var ray = camera.RayAt(camera.WorldToScreen(worldPoint).XY);
        return ray.Intersects(new Plane(Vector3.UnitY, 0), out float distance) ? ray.At(distance) : default;
    }

    public void ApplyWorldPoints()
    {
        appliedAt = Transform.LocalToWorld;
        WorldPoints = Array.ConvertAll(UVPoints, point => GetPlaneProjectionPoint(Transform.ToWorld(new(point, 0))).XZ);
        Center = WorldPoints.Aggregate(Vector2.Zero, Vector2.Add) / Math.Max(1, WorldPoints.Length);
        SqrRadius = WorldPoints.Select(point => Vector2.DistanceSquared(point, Center)).DefaultIfEmpty().Max();
    }

    public Vector2[] GetPolygon()
    {
        if (WorldPoints.Length != UVPoints.Length) ApplyWorldPoints();
        return WorldPoints;
    }

    /// <summary>Whether the point is inside the outline's bounding circle.</summary>
    public bool FastCheckCollision(Vector2 groundPoint) => Vector2.DistanceSquared(groundPoint, Center) < SqrRadius;

    protected override void OnEnable()
    {
        appliedAt = null;
        PolygonResponseMgr.GetInstance().RegisterResponseCollider(this);
    }

    protected override void OnDisable() => PolygonResponseMgr.GetInstance().UnregisterResponseCollider(this);

    protected override void OnUpdate()
    {
        if (appliedAt == null || (AutoApply && appliedAt != Transform.LocalToWorld)) ApplyWorldPoints();
    }
}
