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

    /// <summary>Its rim belongs to it.</summary>
    public readonly bool IsPointInBound(Vector3 point) => xMin <= point.X && point.X <= xMax && zMin <= point.Z && point.Z <= zMax;

    public override readonly string ToString() => $"x [{xMin}, {xMax}], z [{zMin}, {zMax}]";
}

/// <summary>The grid on which alliances build.</summary>
public static class TerritoryHelper
{
    const int Cell = 10;

    /// <summary>Towards 0.</summary>
    public static Vector3 WorldToGridPoint(Vector3 position) => new((int)position.X / Cell * Cell, 0, (int)position.Z / Cell * Cell);

    /// <summary>Around the point of the grid that is nearest.</summary>
    public static Rect CalculateTerritoryRect(Vector3 center, int size)
    {
        int x = (int)(center.X + Cell / 2), z = (int)(center.Z + Cell / 2);
        return Around(x - x % Cell, z - z % Cell, size);
    }

    /// <summary>Around a point in whole units.</summary>
    public static Rect Around(int x, int z, int size) => new(x - size / 2, z - size / 2, size, size);
}
