namespace Cfg.H;

/// <summary>
/// Determines the owner of each cell of land. Where claims overlap, the older one wins. Land connected to a source of its alliance,
/// such as a fortress, is effective; the rest is cut off. Immutable and therefore thread-safe.
/// </summary>
public sealed class TerritoryGrid
{
    public static readonly TerritoryGrid Empty = new([], 0);

    readonly Dictionary<LandCell, Grid> allGrids = [];
    readonly int side;

    /// <param name="claims">Claims of all alliances.</param>
    /// <param name="side">Side length of the map in cells.</param>
    public TerritoryGrid(IReadOnlyCollection<Territory> claims, int side)
    {
        this.side = side;
        foreach (var claim in claims.Where(claim => claim.IsBuilt).OrderBy(claim => claim.CreateTime))
            Take(claim);

        // Flags aren't sources. Those connected to effective land are reached from there.
        var sources = claims.Where(claim => claim is { IsBuilt: true, IsSrc: true, IsFlag: false });
        foreach (var ofAlliance in sources.GroupBy(claim => claim.ID))
            Reach(ofAlliance.Key, ofAlliance.Select(source => source.Center));
    }

    /// <summary>Returns the claim that owns the cell, or null.</summary>
    public Territory? OwnerOf(LandCell cell) => allGrids.GetValueOrDefault(cell)?.Owner;

    public bool IsEffective(LandCell cell) => allGrids.GetValueOrDefault(cell)?.IsEffect == true;

    /// <summary>Whether the area contains or is adjacent to effective land of the alliance. The cell in the centre doesn't count.</summary>
    public bool IsConnectLand(long alliance, LandCell center, LandArea area)
    {
        foreach (var cell in area.ClampedTo(side).Expanded.Cells)
        {
            if (cell == center || !allGrids.TryGetValue(cell, out var grid)) continue;
            if (grid.IsEffect && grid.Owner.ID == alliance) return true;
        }

        return false;
    }

    /// <summary>
    /// Whether effective land of the alliance borders on the cell, or on land of the cell's owner that is connected to it within the area.
    /// False if nobody owns the cell.
    /// </summary>
    public bool IsBorder(long alliance, LandCell start, LandArea area)
    {
        if (OwnerOf(start) is not { ID: var owner }) return false;

        HashSet<LandCell> visited = [start];
        Queue<LandCell> open = new(visited);
        while (open.TryDequeue(out var cell))
        {
            foreach (var next in cell.Neighbours)
            {
                if (!visited.Add(next) || !allGrids.TryGetValue(next, out var grid)) continue;
                if (grid.IsEffect && grid.Owner.ID == alliance) return true;
                if (grid.Owner.ID == owner && area.Contains(next)) open.Enqueue(next);
            }
        }

        return false;
    }

    void Take(Territory claim)
    {
        foreach (var cell in claim.Area.ClampedTo(side).Cells)
        {
            if (!allGrids.TryGetValue(cell, out var grid)) allGrids[cell] = grid = new(claim);
            if (!grid.Claimants.Contains(claim.ID)) grid.Claimants.Add(claim.ID);
        }
    }

    /// <summary>Marks all connected land as effective. The connection can include cells that the alliance claims but doesn't own.</summary>
    void Reach(long alliance, IEnumerable<LandCell> sources)
    {
        HashSet<LandCell> visited = [.. sources];
        Queue<LandCell> open = new(visited);
        while (open.TryDequeue(out var cell))
        {
            if (!allGrids.TryGetValue(cell, out var grid) || !grid.Claimants.Contains(alliance)) continue;

            if (grid.Owner.ID == alliance) grid.IsEffect = true;
            foreach (var next in cell.Neighbours)
                if (visited.Add(next)) open.Enqueue(next);
        }
    }

    sealed class Grid(Territory owner)
    {
        public Territory Owner => owner;

        /// <summary>All alliances that claim the cell with a finished building.</summary>
        public List<long> Claimants { get; } = new(1);

        public bool IsEffect { get; set; }
    }
}
