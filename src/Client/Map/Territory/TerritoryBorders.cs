namespace Skeln.Map;

/// <summary>The edge of some land of an alliance, with the land on its left.</summary>
/// <param name="Alliance">0 for land that belongs to nobody.</param>
/// <param name="IsCutOff">The land doesn't hang together with a fortress, or another alliance has its middle.</param>
/// <param name="IsSolid">The alliance has this land in full.</param>
/// <param name="Corners">In the world, without points in between.</param>
public sealed record TerritoryBorder(long Alliance, bool IsCutOff, bool IsSolid, Vector2[] Corners)
{
    /// <summary>Stays the same while its first corner does.</summary>
    public string Name
    {
        get
        {
            string kind = IsSolid ? "SolidLine" : "DottedLine";
            long owner = IsCutOff ? -Alliance : Alliance;
            return $"{kind}_{owner}_{Corners[0].X}_{Corners[0].Y}";
        }
    }
}

/// <summary>Draws the borders of a grid: around effective land, and apart from it around land that is cut off or not yet won.</summary>
public static class TerritoryBorders
{
    /// <summary>How a border goes on at a corner, in left turns: to the right if it can, else straight on, to the left, or back.</summary>
    static readonly int[] turnsToTry = [3, 0, 1, 2];

    public static List<TerritoryBorder> Trace(IReadOnlyCollection<Territory> claims, TerritoryGrid grid, int side)
    {
        List<TerritoryBorder> borders = [];
        foreach (var group in claims.GroupBy(claim => GroupOf(claim, grid)).OrderByDescending(group => group.Key.IsSolid))
        {
            var (alliance, isCutOff, isSolid) = group.Key;
            HashSet<LandCell> land = [];
            foreach (var claim in group)
            {
                var cells = claim.Area.Within(side).Cells;
                land.UnionWith(cells.Where(cell => IsShown(claim, cell, grid, isSolid)));
            }

            foreach (var corners in Outlines(land))
                borders.Add(new(alliance, isCutOff, isSolid, corners));
        }

        return borders;
    }

    /// <summary>
    /// The outlines of some land, each as its corners from the lowest of the leftmost ones on. Holes run the other way round.
    /// </summary>
    public static IEnumerable<Vector2[]> Outlines(HashSet<LandCell> land)
    {
        var corners = EdgesOf(land);
        foreach (var start in corners.Keys.OrderBy(corner => corner.X).ThenBy(corner => corner.Z).ToArray())
            while (corners[start] != 0) yield return Follow(corners, start);
    }

    static (long Alliance, bool IsCutOff, bool IsSolid) GroupOf(Territory claim, TerritoryGrid grid)
    {
        var owner = grid.OwnerOf(claim.Center);
        if (owner == null)
        {
            bool isConnected = claim.Type != Territory.Flag || grid.IsConnectLand(claim.ID, claim.Center, claim.Area);
            return (claim.ID, IsCutOff: !isConnected, IsSolid: false);
        }

        if (owner.ID != claim.ID) return (claim.ID, IsCutOff: true, IsSolid: false);
        if (!claim.IsBuilt) return (claim.ID, IsCutOff: false, IsSolid: false);

        bool isEffective = grid.IsEffective(claim.Center);
        return (claim.ID, IsCutOff: !isEffective, IsSolid: isEffective);
    }

    static bool IsShown(Territory claim, LandCell cell, TerritoryGrid grid, bool isSolid)
    {
        var owner = grid.OwnerOf(cell);
        if (isSolid) return owner?.ID == claim.ID;

        if (owner == null) return true;
        if (!claim.IsBuilt || grid.IsEffective(cell)) return false;

        return owner.CreateTime >= claim.CreateTime;
    }

    /// <summary>The sides that begin at each corner of a cell, a bit for each way.</summary>
    static Dictionary<LandCell, int> EdgesOf(HashSet<LandCell> land)
    {
        Dictionary<LandCell, int> corners = [];
        foreach (var (x, z) in land)
        {
            Add(new(x, z + 1), new(x + 1, z + 1), Way.Left);
            Add(new(x - 1, z), new(x, z + 1), Way.Down);
            Add(new(x, z - 1), new(x, z), Way.Right);
            Add(new(x + 1, z), new(x + 1, z), Way.Up);
        }

        return corners;

        void Add(LandCell neighbour, LandCell start, Way way)
        {
            if (!land.Contains(neighbour)) corners[start] = corners.GetValueOrDefault(start) | 1 << (int)way;
        }
    }

    /// <summary>
    /// Goes once around and takes the sides away. Where two pieces of land touch at a corner, it goes on around the other one.
    /// </summary>
    static Vector2[] Follow(Dictionary<LandCell, int> corners, LandCell start)
    {
        List<Vector2> turns = [start.Corner];
        var corner = start;
        int way = int.TrailingZeroCount(corners[start]);
        while (corners.TryGetValue(corner, out int ways) && ways != 0)
        {
            int next = NextWay(ways, way);
            corners[corner] = ways & ~(1 << next);
            if (next != way) turns.Add(corner.Corner);
            way = next;
            corner = Neighbour(corner, (Way)way);
        }

        return [.. turns];
    }

    /// <param name="ways">Those that are open at the corner, a bit for each; at least one is.</param>
    static int NextWay(int ways, int way)
    {
        int next = way;
        foreach (int turn in turnsToTry)
        {
            next = (way + turn) % 4;
            if ((ways >> next & 1) != 0) break;
        }

        return next;
    }

    static LandCell Neighbour(LandCell corner, Way way) => way switch
    {
        Way.Left => corner with { X = corner.X - 1 },
        Way.Down => corner with { Z = corner.Z - 1 },
        Way.Right => corner with { X = corner.X + 1 },
        _ => corner with { Z = corner.Z + 1 },
    };

    /// <summary>The four ways in the order of left turns.</summary>
    enum Way { Left, Down, Right, Up }
}
