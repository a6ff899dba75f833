namespace Render;

/// <summary>A rectangle on the ground.</summary>
public struct ViewRect
{
    public float xMin, zMin, xMax, zMax;

    public void Set(Vector3 center, Vector2 size)
    {
        xMin = center.X - size.X / 2;
        zMin = center.Z - size.Y / 2;
        xMax = center.X + size.X / 2;
        zMax = center.Z + size.Y / 2;
    }

    public readonly Rect ToRect() => Rect.Between(new(xMin, zMin), new(xMax, zMax));

    /// <summary>The edges belong to the rectangle.</summary>
    public readonly bool IsPointInBound(Vector3 point) => xMin <= point.X && point.X <= xMax && zMin <= point.Z && point.Z <= zMax;

    public override readonly string ToString() => $"x [{xMin}, {xMax}], z [{zMin}, {zMax}]";
}
