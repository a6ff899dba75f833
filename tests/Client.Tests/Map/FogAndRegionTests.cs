using Clipper2Lib;
using Skeln.Map;

namespace Client.Tests;

public class FogAndRegionTests
{
    [Fact]
    public void An_opened_fog_corner_leaves_four_edge_tiles_and_few_large_rectangles()
    {
        var seen = new Shown();
        var fog = new SplitFogLayerData(new(1, "Fog", 3, 4, 10, 10, GridType.Rectangle, new(100, 0, 0)), null) { View = seen };
        fog.UpdateViewport(new(0, 0, 1000, 1000), 0);
        Assert.Equal(new Rect2D(0, 0, 3, 2), Assert.Single(seen.Rects));

        fog.PopTiles(new(120, 0, 10));

        Assert.Equal([14, 13, 11, 7], [fog.GetTileType(1, 0), fog.GetTileType(2, 0), fog.GetTileType(1, 1), fog.GetTileType(2, 1)]);
        Assert.Equal([(1, 0), (1, 1), (2, 0), (2, 1)], seen.Tiles.Order());
        Assert.Equal([new(0, 0, 0, 1), new(0, 2, 3, 2), new(3, 0, 3, 1)], seen.Rects.OrderBy(rect => rect.minX).ThenBy(rect => rect.minY));

        // A tile disappears when all four corners are revealed.
        foreach (var (x, z) in ((float, float)[])[(110, 10), (110, 0), (120, 0)]) fog.PopTiles(new(x, 0, z));
        Assert.Equal(0, fog.GetTileType(1, 0));
        Assert.DoesNotContain((1, 0), seen.Tiles);
    }

    [Theory]
    [InlineData(2, 3, 4, 5, "0,0,10,2 0,6,10,10 0,3,1,5 5,3,10,5")]
    [InlineData(0, 0, 10, 10, "")]
    [InlineData(0, 0, 10, 4, "0,5,10,10")]
    public void Cutting_a_part_out_of_a_fog_rectangle_leaves_strips(int minX, int minY, int maxX, int maxY, string expected) =>
        Assert.Equal(expected, string.Join(
            ' ', new FogRect(16, new(0, 0, 10, 10)).Subtract(new(minX, minY, maxX, maxY)).Select(strip => $"{strip}".Replace(" ", ""))));

    [Fact]
    public void Cells_leaving_the_view_wrap_around_in_their_texture() =>
        Assert.Equal([new(15, 0, 15, 9), new(0, 0, 8, 9)], WrapRect.Calculate(new(-1, 0, 8, 9), new(0, 0, 9, 9), 16));

    [Fact]
    public void A_convex_hull_contains_only_the_corners() =>
        Assert.Equal([new(0, 0, 0), new(4, 0, 0), new(4, 0, 4), new(0, 0, 4)], ConvexHullBuilder.Create2DConvexHullInXZPlane(
            [new(2, 0, 2), new(0, 0, 4), new(4, 0, 4), new(4, 0, 0), new(2, 0, 0), new(0, 0, 0), new(.05f, 0, 0)]));

    [Theory]
    [InlineData(FillRule.NonZero, 1, 1)]
    [InlineData(FillRule.EvenOdd, 2, 1)]
    public void A_nested_obstacle_follows_the_fill_rule_of_its_side(FillRule rule, int outlines, int holes)
    {
        PolygonAlgorithm.GetDifferencePolygons(
            Square(0, 10), [Square(2, 6), Square(4, 2)], out var outer, out var inner, FillRule.NonZero, rule);
        Assert.Equal((outlines, holes), (outer.Count, inner.Count));

        static List<Vector3> Square(float from, float size) =>
            [new(from, 0, from), new(from + size, 0, from), new(from + size, 0, from + size), new(from, 0, from + size)];
    }

    [Fact]
    public void A_border_runs_inside_its_land_and_rounds_its_corners()
    {
        List<Vector3> field = [new(0, 0, 0), new(0, 0, 4), new(10, 0, 4), new(10, 0, 0)];
        var ribbon = RegionMeshGenerator.CreateTerritoryMesh(field, borderSize: 1, uvScale: 7);
        Assert.Equal((10, 24), (ribbon.Vertices.Length, ribbon.Triangles.Length));
        Assert.Equal(new(1, 4), ribbon.Uv[9]);
        for (int i = 1; i < 10; i += 2) Assert.True(new Rect(0, 0, 10, 4).Contains(ribbon.Vertices[i].XZ));

        var rounded = RegionMeshGenerator.ConvertToCurveOutline(field, borderSize: 1, cornerSegment: 4);
        Assert.Equal(16, rounded.Count);
        Assert.All(rounded, point => Assert.True(new Rect(-.001f, -.001f, 10.002f, 4.002f).Contains(point.XZ)));
        Assert.Equal(1, Vector3.Distance(rounded[6], new(1, 0, 3)), 3);
    }

    sealed class Shown : IFogView
    {
        public HashSet<(int, int)> Tiles { get; } = [];
        public List<Rect2D> Rects { get; } = [];

        public void ShowTile(int x, int y, int tileType) => Assert.True(Tiles.Add((x, y)));
        public void HideTile(int x, int y) => Assert.True(Tiles.Remove((x, y)));
        public void OnCreateRectFog(FogRect fog) => Rects.Add(fog.tiles);
        public void OnRemoveRectFog(FogRect fog) => Assert.True(Rects.Remove(fog.tiles));
        public void OnLODChange(bool fromAfar) { }
        public void OnMaskChange(byte[] pixels) { }
        public void OnFogHeightChange(float height) { }
        public bool OnSelectionChange(Rect2D tiles) => true;
        public void OnHideSelection() { }
    }
}
