namespace Cfg.H;

/// <summary>
/// Whose each cell of the land is. Where claims overlap, the older building has the cell. Land that hangs together with a fortress of its
/// alliance is effective; the rest is cut off. Once made it never changes, so any thread may read it.
/// </summary>
public sealed class TerritoryGrid
{
    public static readonly TerritoryGrid Empty = new([], 0);

    readonly Dictionary<LandCell, Grid> allGrids = [];
    readonly int side;

    /// <param name="claims">The land of all alliances.</param>
    /// <param name="side">The length of the map's side, in cells.</param>
    public TerritoryGrid(IReadOnlyCollection<Territory> claims, int side)
    {
        this.side = side;
        foreach (var claim in claims.Where(claim => claim.IsBuilt).OrderBy(claim => claim.CreateTime))
            Take(claim);

        // A flag that touches effective land has been reached from there already.
        var fortresses = claims.Where(claim => claim is { IsBuilt: true, IsSrc: true, IsFlag: false });
        foreach (var ofAlliance in fortresses.GroupBy(claim => claim.ID))
            Reach(ofAlliance.Key, ofAlliance.Select(fortress => fortress.Center));
    }

    /// <summary>The claim that has the cell, or null.</summary>
    public Territory? OwnerOf(LandCell cell) => allGrids.GetValueOrDefault(cell)?.Owner;

    public bool IsEffective(LandCell cell) => allGrids.GetValueOrDefault(cell)?.IsEffect == true;

    /// <summary>Whether effective land of the alliance lies in the area or right beside it.</summary>
    public bool IsConnectLand(long alliance, LandCell center, LandArea area)
    {
        foreach (var cell in area.Within(side).Grown.Cells)
        {
            if (cell == center || !allGrids.TryGetValue(cell, out var grid)) continue;
            if (grid.IsEffect && grid.Owner.ID == alliance) return true;
        }

        return false;
    }

    /// <summary>
    /// Whether effective land of the alliance borders on the land round that cell which has the same owner. Only the area is searched.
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
        foreach (var cell in claim.Area.Within(side).Cells)
        {
            if (!allGrids.TryGetValue(cell, out var grid)) allGrids[cell] = grid = new(claim);
            if (!grid.BelongTo.Contains(claim.ID)) grid.BelongTo.Add(claim.ID);
        }
    }

    /// <summary>The way may lead over cells that the alliance claims though another one has them.</summary>
    void Reach(long alliance, IEnumerable<LandCell> sources)
    {
        HashSet<LandCell> visited = [.. sources];
        Queue<LandCell> open = new(visited);
        while (open.TryDequeue(out var cell))
        {
            if (!allGrids.TryGetValue(cell, out var grid) || !grid.BelongTo.Contains(alliance)) continue;

            if (grid.Owner.ID == alliance) grid.IsEffect = true;
            foreach (var next in cell.Neighbours)
                if (visited.Add(next)) open.Enqueue(next);
        }
    }

    sealed class Grid(Territory owner)
    {
        public Territory Owner => owner;

        /// <summary>All alliances that claim it.</summary>
        public List<long> BelongTo { get; } = new(1);

        public bool IsEffect { get; set; }
    }
}
