namespace Render;

/// <summary>Aligns positions and areas to a grid of 10 units. The game doesn't use it: alliances own larger cells.</summary>
public static class TerritoryHelper
{
    const int Cell = 10;

    /// <summary>Rounds a position down to the grid.</summary>
    public static Vector3 WorldToGridPoint(Vector3 position) => new((int)position.X / Cell * Cell, 0, (int)position.Z / Cell * Cell);

    /// <summary>A square around the nearest point of the grid.</summary>
    public static Rect CalculateTerritoryRect(Vector3 center, int size)
    {
        int x = (int)(center.X + Cell / 2);
        int z = (int)(center.Z + Cell / 2);
        return Around(x - x % Cell, z - z % Cell, size);
    }

    /// <summary>A square around a point in whole units.</summary>
    public static Rect Around(int x, int z, int size) => new(x - size / 2, z - size / 2, size, size);
}
