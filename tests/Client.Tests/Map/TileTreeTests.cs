using Skeln.Map;

namespace Client.Tests;

public class TileTreeTests
{
    [Fact]
    public void A_tile_finds_its_decorations_by_position_and_at_the_next_lod() => Stage.Run(() =>
    {
        _ = new Skeln.Map.Map("empty", default);
        var tile = new ModelTemplate(1, "tile", default, tileModelTemplate: true, childTemplateTransforms:
        [
            [TransformAt(10), TransformAt(10), TransformAt(60), TransformAt(20) with { objectType = TileObjectType.StaticObject }],
            [TransformAt(60), TransformAt(10)],
        ], lodInfo: new([0, 1], ["tile", "tile"]));

        var tree = new TileQuadTree(tile, new(0, 0, 100, 100), maxDepth: 4);
        List<TileObjectInfo> found = [];
        tree.GetIntersection(new Vector3(20, 0, 15), 5, found);
        Assert.Equal([(0, 0), (0, 1), (1, 1)], found.Select(known => ((int)known.lod, (int)known.index)).Order());

        // Touching isn't enough.
        found.Clear();
        tree.GetIntersection(new Rect(20, 0, 40, 100), found);
        Assert.Empty(found);

        var levels = new TileModelTemplateLODConnectionManager();
        levels.CalculateLODConnections(tile);
        levels.CalculateLODConnections(tile);
        Assert.Equal([1, 1, 0, -1], Enumerable.Range(0, 4).Select(index => levels.GetConnectedTemplateIndexInNextLOD(index, 0, 1)));
        Assert.Equal((0, -1), (levels.GetConnectedTemplateIndexInNextLOD(1, 1, 0), levels.GetConnectedTemplateIndexInNextLOD(1, 1, 2)));
        Skeln.Map.Map.currentMap = null;

        static ChildTemplateTransform TransformAt(float x) =>
            new(new(x, 0, x), new(x, x, 10, 10), 0, 0, TileObjectType.NoneScaleDecorationObject);
    });

    [Theory]
    [InlineData(0, 0, 100, 100, false, false)]
    [InlineData(25, 0, 100, 100, true, true)] // beyond the outer margin
    [InlineData(40, 40, 20, 20, true, false)] // within the inner margin
    public void A_layer_updates_only_when_the_view_leaves_its_margins(
        float x, float y, float width, float height, bool changes, bool leaves)
    {
        var view = new MapLayerViewport(new(0, 0, 100, 100), new(20), default, new(10000));

        Assert.Equal(changes, view.Update(new(x, y, width, height), out bool passed));
        Assert.Equal(leaves, passed);
        var expected = changes ? new Rect(x - 10, y - 10, width + 20, height + 20) : new(-20, -20, 140, 140);
        Assert.Equal((expected, new Rect(-20, -20, 140, 140)), (view.outerViewport, view.lastOuterViewport));
        Assert.True(view.innerViewport is { Width: >= 0, Height: >= 0 });
    }

    [Theory]
    [InlineData(5, 9, true, false)]
    [InlineData(6, 9, false, false)]
    [InlineData(1, 3, false, true)]
    public void An_intersection_test_tells_which_side_of_an_object_is_in_view(int first, int last, bool left, bool right)
    {
        Rect2D thing = new(2, 0, 5, 0), view = new(first, 0, last, 0);

        Assert.Equal(
            (left, right), (GridObjectIntersectionTest.LeftCondition(thing, view), GridObjectIntersectionTest.RightCondition(thing, view)));
        bool shares = first <= 5;
        Assert.Equal((shares, shares), (
            GridObjectIntersectionTest.TopCondition(thing, view), GridObjectIntersectionTest.BottomCondition(thing, view)));

        // Cells have a width, positions don't.
        Rect model = new(2, 0, 3, 1), ground = new(first, 1, last - first, 1);
        Assert.Equal(
            (left, right, shares), (QuadTreeIntersectionTest.LeftCondition(model, ground),
                QuadTreeIntersectionTest.RightCondition(model, ground), QuadTreeIntersectionTest.IntersectCondition(model, ground)));
        Assert.Equal(shares, QuadTreeIntersectionTest.TopCondition(model, ground));
        Assert.False(QuadTreeIntersectionTest.BottomCondition(model, ground));
        Assert.Equal(first <= 6, QuadTreeIntersectionTest.IntersectCondition(model, ground, tolerance: 1));
    }

    [Theory]
    [InlineData(1, short.MaxValue, false)]
    [InlineData(2, 3, false)]
    [InlineData(3, 3, true)]
    public void Older_headers_lack_qualities_and_flags(int version, short quality, bool flag)
    {
        var templates = new TileTemplates
        {
            infos = [new("a", 1, 2, 3, 4, Quaternion.Identity, new(2), 5) { maxVisibleQuality = 3 }],
            dontUpdateBigObjects = [true, false],
        };
        byte[] file = BigTileFiles.SaveHeader(templates, cells: 2);
        int whole = file.Length;
        BitConverter.GetBytes(version).CopyTo(file, 4);

        var read = BigTileFiles.ReadHeader(file[..(whole - (version < 3 ? 2 : 0) - (version < 2 ? 2 : 0))], cells: 2);
        Assert.Equal(
            (templates.infos[0] with { maxVisibleQuality = quality }, flag), (read.infos[0], read.dontUpdateBigObjects.FirstOrDefault()));
    }

    [Fact]
    public void A_cell_without_its_tile_makes_the_file_invalid()
    {
        byte[] file = new OptimizedTileFile { cells = [0] }.Save();

        Assert.Throws<InvalidDataException>(() => OptimizedTileFile.Read(file, cellCount: 1));
        Assert.Throws<InvalidDataException>(() => OptimizedTileFile.Read(file, cellCount: 2));
    }
}
