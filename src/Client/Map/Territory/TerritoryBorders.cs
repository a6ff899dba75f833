namespace Skeln.Map;

/// <summary>What an alliance has of the land that it claims.</summary>
public enum TerritoryHold
{
    /// <summary>All of it: the land hangs together with a fortress.</summary>
    Full,

    /// <summary>Nothing yet, since the building there isn't finished.</summary>
    Planned,

    /// <summary>The land doesn't hang together with a fortress, or another alliance has its middle.</summary>
    CutOff,
}

/// <summary>The edge of some land of an alliance, with the land on its left.</summary>
/// <param name="Alliance">0 for land that belongs to nobody.</param>
/// <param name="Corners">In the world, without points in between.</param>
public sealed record TerritoryBorder(long Alliance, TerritoryHold Hold, Vector2[] Corners)
{
    /// <summary>Stays the same while its first corner does.</summary>
    public string Name
    {
        get
        {
            string kind = Hold == TerritoryHold.Full ? "SolidLine" : "DottedLine";
            long owner = Hold == TerritoryHold.CutOff ? -Alliance : Alliance;
            return $"{kind}_{owner}_{Corners[0].X}_{Corners[0].Y}";
        }
    }
}

/// <summary>Draws the borders of a grid: around effective land, and apart from it around land that is cut off or not yet won.</summary>
public static class TerritoryBorders
{
    public static List<TerritoryBorder> Trace(IReadOnlyCollection<Territory> claims, TerritoryGrid grid, int side)
    {
        List<TerritoryBorder> borders = [];
        var groups = claims.GroupBy(claim => (claim.ID, Hold: HoldOf(claim, grid)));
        foreach (var group in groups.OrderByDescending(group => group.Key.Hold == TerritoryHold.Full))
        {
            var (alliance, hold) = group.Key;
            HashSet<LandCell> land = [];
            foreach (var claim in group)
            {
                var cells = claim.Area.Within(side).Cells;
                land.UnionWith(cells.Where(cell => Encloses(claim, hold, cell, grid)));
            }

            foreach (var corners in Outlines(land))
                borders.Add(new(alliance, hold, corners));
        }

        return borders;
    }

    /// <summary>
    /// The outlines of some land, each as its corners from the lowest of the leftmost ones on. Holes run the other way round.
    /// </summary>
    public static IEnumerable<Vector2[]> Outlines(HashSet<LandCell> land)
    {
        var open = SidesOf(land);
        var inOrder = open.OrderBy(side => side.Start.X).ThenBy(side => side.Start.Z).ThenBy(side => side.Way).ToArray();
        foreach (var first in inOrder)
            if (open.Contains(first)) yield return Follow(first, open);
    }

    /// <summary>The owner of its middle decides for all of the claimed land.</summary>
    static TerritoryHold HoldOf(Territory claim, TerritoryGrid grid)
    {
        var owner = grid.OwnerOf(claim.Center);
        if (owner == null)
        {
            // A fortress may be built on any free land.
            bool isConnected = !claim.IsFlag || grid.IsConnectLand(claim.ID, claim.Center, claim.Area);
            return isConnected ? TerritoryHold.Planned : TerritoryHold.CutOff;
        }

        if (owner.ID != claim.ID) return TerritoryHold.CutOff;
        if (!claim.IsBuilt) return TerritoryHold.Planned;

        return grid.IsEffective(claim.Center) ? TerritoryHold.Full : TerritoryHold.CutOff;
    }

    /// <summary>Whether the border of a claim runs around that cell, too.</summary>
    static bool Encloses(Territory claim, TerritoryHold hold, LandCell cell, TerritoryGrid grid)
    {
        var owner = grid.OwnerOf(cell);
        if (hold == TerritoryHold.Full) return owner?.ID == claim.ID;
        if (owner == null) return true;

        // Of land that somebody has, only what is cut off is shown apart, and only as that of the oldest building.
        bool isOldest = claim.IsBuilt && claim.CreateTime <= owner.CreateTime;
        return isOldest && !grid.IsEffective(cell);
    }

    /// <summary>The sides of cells beyond which there is other land.</summary>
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

    /// <summary>Goes once around and takes the sides out of the open ones.</summary>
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

    /// <summary>The side that goes on at the end of another one; null when the border is closed.</summary>
    static Side? Next(Side side, HashSet<Side> open)
    {
        // Where two pieces of land touch at a corner, the border goes on around the other one.
        ReadOnlySpan<Way> rightFirst = side.Way switch
        {
            Way.Left => [Way.Up, Way.Left, Way.Down],
            Way.Down => [Way.Left, Way.Down, Way.Right],
            Way.Right => [Way.Down, Way.Right, Way.Up],
            _ => [Way.Right, Way.Up, Way.Left],
        };
        foreach (var way in rightFirst)
        {
            var next = new Side(side.End, way);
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
