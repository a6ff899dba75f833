using Skeln.Map;

namespace MapBuilder;

/// <summary>
/// Distributes positions that look random, one per cell of a grid. Each has its own number from 0 to 1. The results are always the same.
/// </summary>
/// <param name="Width">Width of a cell, in units.</param>
readonly record struct ScatterGrid(float Width, float Height)
{
    Vector2 Cell => new(Width, Height);

    /// <summary>The places of the cells whose centre is in a square.</summary>
    public IEnumerable<(Vector2 Place, float Chance)> In(Vector2 corner, float side)
    {
        // Round both sides in the same way, so that adjacent squares never share or miss a cell.
        int left = (int)MathF.Ceiling(corner.X / Width);
        int right = (int)MathF.Ceiling((corner.X + side) / Width);
        int low = (int)MathF.Ceiling(corner.Y / Height);
        int high = (int)MathF.Ceiling((corner.Y + side) / Height);
        for (int z = low; z < high; z++)
        {
            for (int x = left; x < right; x++) yield return SpotIn(x, z);
        }
    }

    /// <summary>The place of the nearest cell and those of its neighbours.</summary>
    public IEnumerable<(Vector2 Place, float Chance)> Around(Vector2 place)
    {
        int nearestX = (int)MathF.Round(place.X / Width);
        int nearestZ = (int)MathF.Round(place.Y / Height);
        foreach (var (x, z) in CellsAround(nearestX, nearestZ)) yield return SpotIn(x, z);
    }

    /// <summary>The cell and its eight neighbours.</summary>
    public static IEnumerable<(int X, int Z)> CellsAround(int x, int z)
    {
        for (int up = -1; up <= 1; up++)
        {
            for (int right = -1; right <= 1; right++) yield return (x + right, z + up);
        }
    }

    /// <summary>Returns 0, 1 or 2. Uses the lower digits of the chance, which are independent of its magnitude.</summary>
    public static int OneOfThree(float chance, int factor) => (int)(chance * factor) % 3;

    (Vector2 Place, float Chance) SpotIn(int x, int z)
    {
        var place = new Vector2(x + .7f * (Roll(x, z, 11) - .5f), z + .7f * (Roll(x, z, 12) - .5f)) * Cell;
        return (place, Roll(x, z, 13));
    }

    /// <summary>Returns a random number from 0 to 1 that is fixed for each cell.</summary>
    static float Roll(int x, int z, uint seed) => PositionRandom.Chance((int)(1e6f * PositionRandom.Chance(x, z, seed)), z - x, seed + 20);
}
