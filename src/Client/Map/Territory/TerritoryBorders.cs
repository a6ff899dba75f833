namespace Skeln.Map;

/// <summary>Whether an alliance really owns the land that it claims.</summary>
public enum TerritoryStatus
{
    /// <summary>The land is effective, which means that it fully belongs to the alliance.</summary>
    Full,

    /// <summary>The building isn't finished.</summary>
    Planned,

    /// <summary>The land isn't connected to effective land, or its centre belongs to another alliance.</summary>
    CutOff,
}

/// <summary>The outline of an alliance's land. The land is on its left side.</summary>
/// <param name="Alliance">0 for land without an owner.</param>
/// <param name="Corners">In world units. Only contains points where the outline changes its direction.</param>
public sealed record TerritoryBorder(long Alliance, TerritoryStatus Status, Vector2[] Corners)
{
    /// <summary>Identifies the border by its state, alliance and first corner.</summary>
    public string Name
    {
        get
        {
            string kind = Status == TerritoryStatus.Full ? "SolidLine" : "DottedLine";
            long owner = Status == TerritoryStatus.CutOff ? -Alliance : Alliance;
            return $"{kind}_{owner}_{Corners[0].X}_{Corners[0].Y}";
        }
    }
}

/// <summary>Calculates the borders of effective land, and separate ones for land that is cut off or not owned yet.</summary>
public static class TerritoryBorders
{
    public static List<TerritoryBorder> Trace(IReadOnlyCollection<Territory> claims, TerritoryGrid grid, int side)
    {
        List<TerritoryBorder> borders = [];
        var groups = claims.GroupBy(claim => (claim.ID, Hold: StatusOf(claim, grid)));
        foreach (var group in groups.OrderByDescending(group => group.Key.Hold == TerritoryStatus.Full))
        {
            var (alliance, hold) = group.Key;
            HashSet<LandCell> land = [];
            foreach (var claim in group)
            {
                var cells = claim.Area.ClampedTo(side).Cells;
                land.UnionWith(cells.Where(cell => Encloses(claim, hold, cell, grid)));
            }

            foreach (var corners in Outlines(land))
                borders.Add(new(alliance, hold, corners));
        }

        return borders;
    }

    /// <summary>
    /// Returns all outlines of an area. Each starts with the lowest of its leftmost corners. The outlines of holes run in the opposite
    /// direction.
    /// </summary>
    public static IEnumerable<Vector2[]> Outlines(HashSet<LandCell> land)
    {
        var open = SidesOf(land);
        var inOrder = open.OrderBy(side => side.Start.X).ThenBy(side => side.Start.Z).ThenBy(side => side.Way).ToArray();
        foreach (var first in inOrder)
            if (open.Contains(first)) yield return Follow(first, open);
    }

    /// <summary>Returns the state of the centre, which applies to the whole claim.</summary>
    static TerritoryStatus StatusOf(Territory claim, TerritoryGrid grid)
    {
        var owner = grid.OwnerOf(claim.Center);
        if (owner == null)
        {
            // A fortress may be built on any free land.
            bool isConnected = !claim.IsFlag || grid.IsConnectLand(claim.ID, claim.Center, claim.Area);
            return isConnected ? TerritoryStatus.Planned : TerritoryStatus.CutOff;
        }

        if (owner.ID != claim.ID) return TerritoryStatus.CutOff;
        if (!claim.IsBuilt) return TerritoryStatus.Planned;

        return grid.IsEffective(claim.Center) ? TerritoryStatus.Full : TerritoryStatus.CutOff;
    }

    /// <summary>Whether the border of a claim includes this cell.</summary>
    static bool Encloses(Territory claim, TerritoryStatus hold, LandCell cell, TerritoryGrid grid)
    {
        var owner = grid.OwnerOf(cell);
        if (hold == TerritoryStatus.Full) return owner?.ID == claim.ID;
        if (owner == null) return true;

        // Land that already has an owner only gets a separate border if it is cut off, and then only for the oldest building.
        bool isOldest = claim.IsBuilt && claim.CreateTime <= owner.CreateTime;
        return isOldest && !grid.IsEffective(cell);
    }

    /// <summary>Returns the sides of cells whose neighbour doesn't belong to the area.</summary>
    static HashSet<Side> SidesOf(HashSet<LandCell> land)
    {
        HashSet<Side> sides = [];
        foreach (var (x, z) in land)
        {
            if (!land.Contains(new(x, z + 1))) sides.Add(new(new(x + 1, z + 1), Way.Left));
            if (!land.Contains(new(x - 1, z))) sides.Add(new(new(x, z + 1), Way.Down));
            if (!land.Contains(new(x, z - 1))) sides.Add(new(new(x, z), Way.Right));
            if (!land.Contains(new(x + 1, z))) sides.Add(new(new(x + 1, z), Way.Up));
        }

        return sides;
    }

    /// <summary>Follows an outline until it is closed, and removes its sides from the open ones.</summary>
    static Vector2[] Follow(Side first, HashSet<Side> open)
    {
        List<Vector2> turns = [first.Start.Corner];
        var side = first;
        open.Remove(first);
        while (Next(side, open) is { } next)
        {
            open.Remove(next);
            if (next.Way != side.Way) turns.Add(next.Start.Corner);
            side = next;
        }

        return [.. turns];
    }

    /// <summary>Returns the next side of the outline; null if it is closed.</summary>
    static Side? Next(Side side, HashSet<Side> open)
    {
        // If two parts only touch at a corner, continue around the other part.
        ReadOnlySpan<Way> rightFirst = side.Way switch
        {
            Way.Left => [Way.Up, Way.Left, Way.Down],
            Way.Down => [Way.Left, Way.Down, Way.Right],
            Way.Right => [Way.Down, Way.Right, Way.Up],
            _ => [Way.Right, Way.Up, Way.Left],
        };
        foreach (var direction in rightFirst)
        {
            var next = new Side(side.End, direction);
            if (open.Contains(next)) return next;
        }

        return null;
    }

    enum Way { Left, Down, Right, Up }

    /// <summary>A side of a cell, with the cell on its left.</summary>
    readonly record struct Side(LandCell Start, Way Way)
    {
        public LandCell End => Way switch
        {
            Way.Left => Start with { X = Start.X - 1 },
            Way.Down => Start with { Z = Start.Z - 1 },
            Way.Right => Start with { X = Start.X + 1 },
            _ => Start with { Z = Start.Z + 1 },
        };
    }
}
