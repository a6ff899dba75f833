using Skeln.Map;

namespace Client.Tests;

/// <summary>Which alliance owns which land, and where the borders run.</summary>
public sealed class TerritoryTests
{
    const int Side = 30;
    const UnionTerritoryType Fort = UnionTerritoryType.Fort, Flag = UnionTerritoryType.Flag;

    [Theory]
    [InlineData("###|###|###", "0,0 3,0 3,3 0,3")]
    [InlineData("###|#.#|###", "0,0 3,0 3,3 0,3; 1,1 1,2 2,2 2,1")]
    [InlineData("#.|.#", "0,0 1,0 1,1 2,1 2,2 1,2 1,1 0,1")]
    [InlineData("##.#|#...", "0,0 2,0 2,1 1,1 1,2 0,2; 3,0 4,0 4,1 3,1")]
    public void A_border_turns_only_at_corners_and_keeps_the_land_on_its_left(string rows, string outlines)
    {
        HashSet<LandCell> land = [];
        foreach (var (z, row) in rows.Split('|').Index())
        {
            foreach (var (x, cell) in row.Index())
                if (cell == '#') land.Add(new(x, z));
        }

        var found = TerritoryBorders.Outlines(land)
            .Select(corners => string.Join(' ', corners.Select(corner => $"{corner.X / LandCell.Size},{corner.Y / LandCell.Size}")));
        Assert.Equal(outlines, string.Join("; ", found));
    }

    [Theory, InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void Borders_of_random_claims_match_a_plain_count_of_cells(int seed)
    {
        var random = new Random(seed);
        Territory[] claims = [.. Enumerable.Range(0, 40).Select(_ => Claim(random.Next(1, 5), random.Next(Side), random.Next(Side),
            random.Next(1, 8) * 15, random.Next(0, 30), random.Next(3) == 0 ? Fort : Flag))];
        var grid = new TerritoryGrid(claims, Side);
        var borders = TerritoryBorders.Trace(claims, grid, Side);
        var effective = EffectiveByBruteForce(claims);

        foreach (var cell in AllCells)
        {
            Assert.Equal(OwnerByBruteForce(claims, cell), grid.OwnerOf(cell)?.ID);
            Assert.Equal(effective.Contains(cell), grid.IsEffective(cell));
        }

        foreach (var group in borders.GroupBy(border => (border.Alliance, border.Status)))
        {
            var own = claims.Where(claim => claim.ID == group.Key.Alliance && GroupByBruteForce(claim) == group.Key);
            foreach (var cell in AllCells)
                Assert.Equal(own.Any(claim => IsShownByBruteForce(claim, cell)), IsInside(group, cell));
        }

        (long, TerritoryStatus) GroupByBruteForce(Territory claim)
        {
            long? owner = OwnerByBruteForce(claims, claim.Center);
            bool isEffective = effective.Contains(claim.Center);
            bool touches = claim.Type == Fort || AllCells.Any(cell => cell != claim.Center && claim.Area.Expanded.Contains(cell)
                && effective.Contains(cell) && OwnerByBruteForce(claims, cell) == claim.ID);
            bool isCutOff = owner == null ? !touches : owner != claim.ID || claim.IsBuilt && !isEffective;
            bool isFull = owner == claim.ID && claim.IsBuilt && isEffective;
            return (claim.ID, isCutOff ? TerritoryStatus.CutOff : isFull ? TerritoryStatus.Full : TerritoryStatus.Planned);
        }

        bool IsShownByBruteForce(Territory claim, LandCell cell)
        {
            if (!claim.Area.Contains(cell)) return false;

            bool isFull = GroupByBruteForce(claim) == (claim.ID, TerritoryStatus.Full);
            bool isBuiltOn = claims.Any(other => other.IsBuilt && other.Area.Contains(cell));
            bool isOlderThere = claims.Any(other => other.IsBuilt && other.CreateTime < claim.CreateTime && other.Area.Contains(cell));
            return isFull
                ? OwnerByBruteForce(claims, cell) == claim.ID
                : !isBuiltOn || claim.IsBuilt && !isOlderThere && !effective.Contains(cell);
        }
    }

    [Fact]
    public void The_older_of_two_claims_owns_a_cell_until_it_is_withdrawn()
    {
        var older = Claim(1, 5, 5, 105, time: 10, Fort);
        var newer = Claim(2, 8, 5, 105, time: 20, Fort);
        Assert.Equal(1, new TerritoryGrid([newer, older], Side).OwnerOf(new(7, 5))!.ID);
        Assert.Equal(2, new TerritoryGrid([newer], Side).OwnerOf(new(7, 5))!.ID);
    }

    [Theory]
    [InlineData(2, 75, true)]
    [InlineData(2, 45, false)] // the border is farther away
    [InlineData(3, 75, false)]
    public void Neighbouring_territories_are_found_across_the_land_between(long alliance, int width, bool expected)
    {
        var grid = new TerritoryGrid([Claim(1, 5, 5, 75, time: 10, Fort), Claim(2, 10, 5, 75, time: 10, Fort)], Side);
        Assert.Equal(expected, grid.IsBorder(alliance, new(5, 5), LandArea.Around(new(5, 5), width * 1000, width * 1000)));
    }

    static IEnumerable<LandCell> AllCells => new LandArea(default, new(Side, Side)).Cells;

    /// <param name="width">In units.</param>
    static Territory Claim(long alliance, int x, int z, int width, long time, UnionTerritoryType type) =>
        new(alliance, new(x, z), LandArea.Around(new(x, z), width * 1000, width * 1000), time, IsSrc: type == Fort, IsTemp: false, type);

    static long? OwnerByBruteForce(Territory[] claims, LandCell cell) =>
        claims.Where(claim => claim.IsBuilt && claim.Area.Contains(cell)).MinBy(claim => claim.CreateTime)?.ID;

    /// <summary>A slow reference implementation: repeats over all cells until nothing changes.</summary>
    static HashSet<LandCell> EffectiveByBruteForce(Territory[] claims)
    {
        HashSet<LandCell> effective = [];
        foreach (long alliance in claims.Select(claim => claim.ID).Distinct())
        {
            var claimed = AllCells.Where(cell => claims.Any(claim => claim.ID == alliance && claim.IsBuilt && claim.Area.Contains(cell)))
                .ToHashSet();
            HashSet<LandCell> reached =
            [
                .. claims.Where(claim => claim is { IsBuilt: true, IsSrc: true } && claim.ID == alliance).Select(claim => claim.Center),
            ];
            int before;
            do
            {
                before = reached.Count;
                reached.UnionWith(claimed.Where(cell => cell.Neighbours.Any(reached.Contains)).ToArray());
            }
            while (reached.Count > before);

            effective.UnionWith(reached.Where(cell => OwnerByBruteForce(claims, cell) == alliance));
        }

        return effective;
    }

    /// <summary>Whether a ray from the middle of the cell crosses the borders an odd number of times.</summary>
    static bool IsInside(IEnumerable<TerritoryBorder> borders, LandCell cell)
    {
        var middle = cell.Corner + new Vector2(LandCell.Size / 2f);
        int crossed = 0;
        foreach (var corners in borders.Select(border => border.Corners))
        {
            for (int i = 0; i < corners.Length; i++)
            {
                Vector2 from = corners[i], to = corners[(i + 1) % corners.Length];
                if (from.X == to.X && from.X > middle.X && Math.Min(from.Y, to.Y) < middle.Y && Math.Max(from.Y, to.Y) > middle.Y)
                    crossed++;
            }
        }

        return crossed % 2 == 1;
    }
}
