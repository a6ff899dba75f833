namespace Skeln.Map;

/// <summary>Draws sectors, for those who want to see how far something reaches.</summary>
public static class GizmosTools
{
    const int Step = 10;
    const float Width = .06f;

    static readonly Color blue = Color.Parse("#0000FF"), red = Color.Parse("#FF0000");

    /// <summary>Shows the rim for one frame.</summary>
    /// <param name="direction">The middle of the sector.</param>
    /// <param name="angle">In whole degrees; 360 is a ring.</param>
    /// <param name="axis">The axis to which the sector is upright; null for the one that points up.</param>
    /// <returns>The points of the arc.</returns>
    public static List<Vector3> DrawWireSemicircle(Vector3 origin, Vector3 direction, float radius, int angle, Vector3? axis = null)
    {
        var arc = ArcOf(direction * radius, angle, axis ?? Vector3.UnitY).ConvertAll(way => origin + way);
        bool isRing = angle == 360;
        DrawLine(isRing ? [.. arc] : [origin, .. arc, origin]);
        return arc[1..];
    }

    /// <summary>Draws a line for one frame, in the colour of sectors.</summary>
    public static void DrawLine(params Vector3[] points) => CustomGizmos.DrawLine(points, blue, Width);

    /// <summary>Draws a red line for one frame, to be told from sectors.</summary>
    public static void DrawPointer(Vector3 from, Vector3 to) => CustomGizmos.DrawLine([from, to], red, Width);

    /// <summary>Makes a sector about the forward direction, with its tip in the origin.</summary>
    public static Mesh SemicircleMesh(float radius, int angle, Vector3 axis)
    {
        var arc = ArcOf(Vector3.UnitZ * radius, angle, axis);
        return new("Sector")
        {
            Vertices = [default, .. arc],
            Triangles = [.. Enumerable.Range(1, arc.Count - 1).SelectMany(corner => (int[])[0, corner, corner + 1])],
        };
    }

    /// <summary>The points of an arc. The first comes twice, so that there is always an edge.</summary>
    static List<Vector3> ArcOf(Vector3 middle, int angle, Vector3 axis)
    {
        int half = angle / 2;
        var between = Enumerable.Range(0, angle / Step).Select(step => Turned(step * Step - half));
        return [Turned(-half), .. between, Turned(half)];

        Vector3 Turned(int degrees) => Vector3.Transform(middle, Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees)));
    }
}

/// <summary>Shows a sector around its object, and puts other objects on its arc and in front of it.</summary>
public sealed class GizmosToolsMono : Component
{
    public Vector3 direction = Vector3.UnitZ;
    public float radius = 1;

    /// <inheritdoc cref="GizmosTools.DrawWireSemicircle" path="/param[@name='angle']"/>
    public int angle = 90;

    /// <summary>Puts <see cref="pointsObj"/> on the points of the arc, and makes those that are lacking.</summary>
    public bool canObj;

    /// <summary>Objects for which the arc has no point are hidden.</summary>
    public List<SceneObject> pointsObj = [];

    /// <summary>Is put in front of the object.</summary>
    public Transform? target;

    /// <summary>How many degrees the target stands aside.</summary>
    public float angle1 = 30;

    /// <summary>How far away the target stands.</summary>
    public float distance = 1;

    protected override void OnUpdate()
    {
        var points = GizmosTools.DrawWireSemicircle(Transform.Position, direction, radius, angle);
        if (canObj) Mark(points);

        var ahead = Vector3.Transform(Vector3.UnitZ, Transform.Rotation * Quaternion.FromEuler(new(0, angle1, 0)));
        var aim = Transform.Position + distance * ahead;
        GizmosTools.DrawPointer(Transform.Position, aim);
        target.Alive?.Position = aim;
    }

    void Mark(List<Vector3> points)
    {
        while (pointsObj.Count < points.Count) pointsObj.Add(new SceneObject($"Point {pointsObj.Count}"));
        foreach (var (index, thing) in pointsObj.Index())
        {
            thing.Active = index < points.Count;
            if (thing.Active) thing.Transform.Position = points[index];
        }
    }
}
