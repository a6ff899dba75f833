namespace Skeln.Map;

/// <summary>Shows a polygon and a sphere, for map developers.</summary>
public sealed class DrawPolygon : Component
{
    public float radius;
    public Vector3 center;
    public Color color = Color.Parse("#FF0000");

    /// <summary>The last point is the same as the first.</summary>
    public Vector3[] polygon = [];

    public void SetVertices(IReadOnlyList<Vector3> vertices) => polygon = [.. vertices, vertices[0]];

    /// <summary>Puts the polygon on the ground.</summary>
    public void SetVertices(IReadOnlyList<Vector2> vertices) => SetVertices([.. vertices.Select(vertex => vertex.OnGround)]);

    public void SetCircle(Vector3 center, float radius)
    {
        this.center = center;
        this.radius = radius;
    }

    protected override void OnUpdate()
    {
        if (polygon.Length > 0) CustomGizmos.DrawLine(polygon, color, WireBox.DefaultWidth);
        if (radius > 0) CustomGizmos.DrawCircle(center, radius, color);
    }
}
