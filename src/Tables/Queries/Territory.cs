namespace Cfg.H;

/// <summary>A square cell of land, which is the smallest unit that an alliance can own. Counted from the corner of the map.</summary>
public readonly record struct LandCell(int X, int Z)
{
    /// <summary>Side length in world units.</summary>
    public const int Size = 15;

    public static LandCell At(Vector3 place) => new((int)MathF.Floor(place.X / Size), (int)MathF.Floor(place.Z / Size));

    /// <summary>The lower left corner in world coordinates.</summary>
    public Vector2 Corner => new(X * Size, Z * Size);

    /// <summary>The adjacent cells, including diagonal ones.</summary>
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

/// <summary>A rectangular area that an alliance claims around one of its buildings.</summary>
/// <param name="ID">Id of the alliance; 0 for the throne's land while nobody owns it.</param>
/// <param name="Center">Cell of the building.</param>
/// <param name="CreateTime">When the claim began; 0 while the building is under construction.</param>
/// <param name="IsSrc">Whether land connected to this claim is effective, which means that it fully belongs to the alliance.</param>
/// <param name="IsTemp">Distinguishes this from another claim of the alliance in the same cell.</param>
public sealed record Territory(long ID, LandCell Center, LandArea Area, long CreateTime, bool IsSrc, bool IsTemp, UnionTerritoryType Type)
{
    /// <summary>Flags must be on or next to land of their alliance.</summary>
    public bool IsFlag => Type == UnionTerritoryType.Flag;

    public bool IsBuilt => CreateTime > 0;
}

/// <summary>A rectangle of cells. The end is exclusive.</summary>
public readonly record struct LandArea(LandCell First, LandCell End)
{
    /// <param name="width">In thousandths of a unit, as on the server. The same applies to the depth.</param>
    public static LandArea Around(LandCell center, int width, int depth)
    {
        var first = new LandCell(center.X - CellsInHalf(width), center.Z - CellsInHalf(depth));
        var end = new LandCell(first.X + CellsIn(width), first.Z + CellsIn(depth));
        return new(first, end);

        // The full length is rounded up to whole cells, but its half is rounded down.
        static int CellsIn(int length) => (length / 1000 + LandCell.Size - 1) / LandCell.Size;
        static int CellsInHalf(int length) => length / 2000 / LandCell.Size;
    }

    public LandArea Expanded => new(new(First.X - 1, First.Z - 1), new(End.X + 1, End.Z + 1));

    /// <summary>Returns the part within a map of the given side length in cells.</summary>
    public LandArea ClampedTo(int side)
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
