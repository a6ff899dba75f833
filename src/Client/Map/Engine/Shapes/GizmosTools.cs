namespace Skeln.Map;

/// <summary>Draws sectors, to visualise ranges for developers.</summary>
public static class GizmosTools
{
    const int Step = 10;
    const float Width = .06f;

    static readonly Color blue = Color.Parse("#0000FF"), red = Color.Parse("#FF0000");

    /// <summary>Shows the outline of a sector for one frame.</summary>
    /// <param name="direction">The direction of the sector's centre line.</param>
    /// <param name="angle">In whole degrees; 360 for a ring.</param>
    /// <param name="axis">The axis perpendicular to the sector; null for the vertical axis.</param>
    /// <returns>The points of the arc; below ten degrees, only its end.</returns>
    public static List<Vector3> DrawWireSemicircle(Vector3 origin, Vector3 direction, float radius, int angle, Vector3? axis = null)
    {
        var arc = ArcOf(direction * radius, angle, axis ?? Vector3.UnitY).ConvertAll(offset => origin + offset);
        bool isRing = angle == 360;
        DrawLine(isRing ? [.. arc] : [origin, .. arc, origin]);
        return arc[1..];
    }

    /// <summary>Draws a line for one frame, in the same colour as sectors.</summary>
    public static void DrawLine(params Vector3[] points) => CustomGizmos.DrawLine(points, blue, Width);

    /// <summary>Draws a line for one frame, in red to distinguish it from sectors.</summary>
    public static void DrawPointer(Vector3 from, Vector3 to) => CustomGizmos.DrawLine([from, to], red, Width);

    /// <summary>Creates the mesh of a sector that is centred on the forward direction, with its tip at the origin.</summary>
    public static Mesh SemicircleMesh(float radius, int angle, Vector3 axis)
    {
        var arc = ArcOf(Vector3.UnitZ * radius, angle, axis);
        return new("Sector")
        {
            Vertices = [default, .. arc],
            Triangles = [.. Enumerable.Range(1, arc.Count - 1).SelectMany(corner => (int[])[0, corner, corner + 1])],
        };
    }

    /// <summary>Returns the points of an arc. From ten degrees on, the first one is repeated.</summary>
    static List<Vector3> ArcOf(Vector3 middle, int angle, Vector3 axis)
    {
        int half = angle / 2;
        var between = Enumerable.Range(0, angle / Step).Select(step => Rotate(step * Step - half));
        return [Rotate(-half), .. between, Rotate(half)];

        Vector3 Rotate(int degrees) => Vector3.Transform(middle, Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees)));
    }
}

/// <summary>Shows a sector around its object, and places other objects on the arc and in a given direction.</summary>
public sealed class GizmosToolsMono : Component
{
    public Vector3 direction = Vector3.UnitZ;
    public float radius = 1;

    /// <inheritdoc cref="GizmosTools.DrawWireSemicircle" path="/param[@name='angle']"/>
    public int angle = 90;

    /// <summary>Places the objects of <see cref="pointsObj"/> on the points of the arc, and creates missing ones.</summary>
    public bool canObj;

    /// <summary>Objects that exceed the number of points are hidden.</summary>
    public List<SceneObject> pointsObj = [];

    /// <summary>An object to place at <see cref="angle1"/> and <see cref="distance"/>.</summary>
    public Transform? target;

    /// <summary>The angle between the forward direction and the target, in degrees.</summary>
    public float angle1 = 30;

    /// <summary>The distance to the target.</summary>
    public float distance = 1;

    protected override void OnUpdate()
    {
        var points = GizmosTools.DrawWireSemicircle(Transform.Position, direction, radius, angle);
        if (canObj) Mark(points);

        var forward = Vector3.Transform(Vector3.UnitZ, Transform.Rotation * Quaternion.FromEuler(new(0, angle1, 0)));
        var endPoint = Transform.Position + distance * forward;
        GizmosTools.DrawPointer(Transform.Position, endPoint);
        target.Alive?.Position = endPoint;
    }

    void Mark(List<Vector3> points)
    {
        while (pointsObj.Count < points.Count) pointsObj.Add(new SceneObject($"Point {pointsObj.Count}"));
        foreach (var (index, marker) in pointsObj.Index())
        {
            marker.Active = index < points.Count;
            if (marker.Active) marker.Transform.Position = points[index];
        }
    }
}
