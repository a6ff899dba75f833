namespace Platform;

/// <summary>A line from a point in one direction, which is brought to length one.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 Direction { get; init => field = value.Unit; } = Direction.Unit;

    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>False if the plane lies behind the origin or along the ray.</summary>
    public bool Meets(Plane plane, out float distance)
    {
        float slope = Plane.DotNormal(plane, Direction);
        bool crosses = MathF.Abs(slope) > 1e-7f;
        distance = crosses ? -Plane.DotCoordinate(plane, Origin) / slope : 0;
        return crosses && distance >= 0;
    }
}
