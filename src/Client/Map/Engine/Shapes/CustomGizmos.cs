namespace Skeln.Map;

/// <summary>Draws shapes for a single frame, for developers.</summary>
public static class CustomGizmos
{
    const int CircleSegments = 16;

    /// <summary>A circle of radius 1 on the ground.</summary>
    static readonly Vector3[] circlePoints = CreateCircleMesh();

    /// <summary>The last point is the same as the first.</summary>
    public static Vector3[] CreateCircleMesh()
    {
        var circle = new Vector3[CircleSegments + 1];
        for (int k = 0; k < CircleSegments; k++)
        {
            var (z, x) = MathF.SinCos(k * MathF.Tau / CircleSegments);
            circle[k] = new(x, 0, z);
        }

        circle[^1] = circle[0];
        return circle;
    }

    /// <summary>Draws a sphere as three rings, one per axis.</summary>
    /// <param name="width">The width of the lines, in world units.</param>
    public static void DrawCircle(Vector3 center, float radius, Color color, float width = WireBox.DefaultWidth)
    {
        var shape = new SceneObject("Circle", Map.currentMap?.root);
        shape.Add<DestroyAfterFrame>();
        AddRing(static point => point);
        AddRing(static point => new(point.X, point.Z, 0));
        AddRing(static point => new(0, point.X, point.Z));

        void AddRing(Func<Vector3, Vector3> turn)
        {
            var line = new SceneObject("Ring", shape).Add<LineRenderer>();
            line.Points = Array.ConvertAll(circlePoints, point => center + radius * turn(point));
            line.Width = width;
            line.Color = color;
        }
    }

    public static void DrawLine(Vector3[] points, Color color, float width)
    {
        var shape = new SceneObject("Line");
        shape.Add<DestroyAfterFrame>();
        var line = shape.Add<LineRenderer>();
        line.Points = points;
        line.Width = width;
        line.Color = color;
    }

    /// <summary>Destroys its object after one frame.</summary>
    sealed class DestroyAfterFrame : Component
    {
        bool isDrawn;

        protected override void OnUpdate()
        {
            if (isDrawn) SceneObject.Destroy();
        }

        // The frame is drawn after this.
        protected override void OnLateUpdate() => isDrawn = true;
    }
}
