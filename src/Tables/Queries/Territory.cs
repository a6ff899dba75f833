namespace Cfg.H;

/// <summary>
/// A square of the ground, as wide as the smallest piece of land that an alliance can own. Counted from the map's corner.
/// </summary>
public readonly record struct LandCell(int X, int Z)
{
    /// <summary>The length of each side, in units of the world.</summary>
    public const int Size = 15;

    public static LandCell At(Vector3 place) => new((int)MathF.Floor(place.X / Size), (int)MathF.Floor(place.Z / Size));

    /// <summary>Its lower left corner in the world.</summary>
    public Vector2 Corner => new(X * Size, Z * Size);

    /// <summary>The cells that touch this one, even at a corner.</summary>
    public IEnumerable<LandCell> Neighbours
    {
        get
        {
            for (int z = Z - 1; z <= Z + 1; z++)
            {
                for (int x = X - 1; x <= X + 1; x++)
                    if (x != X || z != Z) yield return new(x, z);
            }
        }
    }
}

/// <summary>A rectangle of land that an alliance claims around one of its buildings.</summary>
/// <param name="ID">The alliance's id.</param>
/// <param name="Center">Where the building stands.</param>
/// <param name="CreateTime">When it was built; 0 while it isn't finished.</param>
/// <param name="IsSrc">Land that hangs together with this belongs to the alliance in full.</param>
/// <param name="IsTemp">Lies beside another claim of the alliance on the same cell.</param>
public sealed record Territory(long ID, LandCell Center, LandArea Area, long CreateTime, bool IsSrc, bool IsTemp, UnionTerritoryType Type)
{
    /// <summary>Whether it must touch land of its alliance.</summary>
    public bool IsFlag => Type == UnionTerritoryType.Flag;

    public bool IsBuilt => CreateTime > 0;
}

/// <summary>A rectangle of cells. The end lies outside.</summary>
public readonly record struct LandArea(LandCell First, LandCell End)
{
    /// <param name="width">In thousandths of a unit, as the server has it; so is the depth.</param>
    public static LandArea Around(LandCell center, int width, int depth)
    {
        var first = new LandCell(center.X - CellsInHalf(width), center.Z - CellsInHalf(depth));
        var end = new LandCell(first.X + CellsIn(width), first.Z + CellsIn(depth));
        return new(first, end);

        // A cell that is only touched counts in the whole length, but not in its half.
        static int CellsIn(int length) => (length / 1000 + LandCell.Size - 1) / LandCell.Size;
        static int CellsInHalf(int length) => length / 2000 / LandCell.Size;
    }

    public LandArea Grown => new(new(First.X - 1, First.Z - 1), new(End.X + 1, End.Z + 1));

    /// <summary>The part that lies on a map of that side.</summary>
    public LandArea Within(int side)
    {
        var first = new LandCell(Math.Max(0, First.X), Math.Max(0, First.Z));
        var end = new LandCell(Math.Min(side, End.X), Math.Min(side, End.Z));
        return new(first, end);
    }

    public bool Contains(LandCell cell) => cell.X >= First.X && cell.X < End.X && cell.Z >= First.Z && cell.Z < End.Z;

    public IEnumerable<LandCell> Cells
    {
        get
        {
            for (int z = First.Z; z < End.Z; z++)
                for (int x = First.X; x < End.X; x++) yield return new(x, z);
        }
    }
}
