namespace Platform;

/// <summary>A line from a point in one direction. The direction is normalised.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 Direction { get; init => field = value.Unit; } = Direction.Unit;

    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>Returns false if the plane is behind the origin or parallel to the ray.</summary>
    public bool Intersects(Plane plane, out float distance)
    {
        float slope = Plane.DotNormal(plane, Direction);
        bool crosses = MathF.Abs(slope) > 1e-7f;
        distance = crosses ? -Plane.DotCoordinate(plane, Origin) / slope : 0;
        return crosses && distance >= 0;
    }
}
