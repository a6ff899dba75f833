using Skeln.Map;
using Skeln.Map.config;

namespace Testing;

/// <summary>
/// Tests the two layers of large tiles on a map of 2 x 1 tiles, each 300 wide. The level of detail changes at height 300.
/// </summary>
public class TileLayerTests
{
    const string Red = "CB3A2D", Gold = "F0B73E", Green = "5F9E4B", Water = "55808F";

    [Fact]
    public void Each_lod_has_its_own_objects_and_large_ones_change_at_once() => Run(
    [
        [new(150, 300, Small(Red), TileObjectType.StaticObject), new(200, 300, Small(Gold), TileObjectType.BigObject)],
        [new(175, 300, Small(Green), TileObjectType.BigObject)],
    ], [], map =>
    {
        map.GoTo(200, 310, 200);
        Assert.Equal([Red, Gold, Water], ColorsAt(160, 210, 185));

        // With one step per frame, the stone is removed after the large objects have changed.
        map.Map.frameActionManager.maxExecuteTimePerFrame = 0;
        MapCameraMgr.MoveCameraToTargetInstantly(map.Map.CalculateCameraPositionFromLookAtPosition(200, 310, 400, 0));
        map.Game.Frames(2);
        Assert.Equal([Red, Water, Green], ColorsAt(160, 210, 185));

        map.GoTo(200, 310, 400);
        Assert.Equal([Water, Water, Green], ColorsAt(160, 210, 185));
    });

    [Fact]
    public void An_object_wider_than_the_cells_in_view_still_appears_and_disappears() => Run(
        [[new(0, 200, Wide(Red), TileObjectType.StaticObject), new(250, 390, Small(Gold), TileObjectType.AlwaysVisible)], []], [], map =>
        {
            map.GoTo(60, 210, 60);
            Assert.Equal(Red, SampleMap.ColorAt(60, 210));
            Assert.Equal(2, Shown(map.Map.frontLayer!));

            map.GoTo(60, 500, 60);
            Assert.Equal(1, Shown(map.Map.frontLayer!));
            map.GoTo(60, 210, 60);
            Assert.Equal(2, Shown(map.Map.frontLayer!));
        });

    [Fact]
    public void Only_decorations_make_room_for_a_settler_and_return_when_they_move() => Run(
        [[new(150, 300, Small(Red), TileObjectType.NoneScaleDecorationObject), new(200, 300, Small(Gold),
            TileObjectType.NoneScaleDecorationObject), new(175, 300, Small(Green), TileObjectType.StaticObject)], []],
        [], map =>
        {
            map.GoTo(200, 310, 200);
            var front = map.Map.frontLayer!;
            front.OnShowNPC(7, new(160, 0, 310), 20);
            map.Game.Frames(2);
            Assert.Equal([Water, Gold, Green], ColorsAt(160, 210, 185));

            front.OnShowNPC(7, new(210, 0, 310), 8);
            map.Game.Frames(2);
            Assert.Equal([Water, Water, Green], ColorsAt(160, 210, 185));

            // The objects at its first place are back at the next visit.
            GoAwayAndBack(map);
            Assert.Equal([Red, Water, Green], ColorsAt(160, 210, 185));
            front.OnHideNPC(7);
            GoAwayAndBack(map);
            Assert.Equal([Red, Gold, Green], ColorsAt(160, 210, 185));
        });

    [Fact]
    public void The_objects_of_a_visible_tile_can_be_replaced() => Run(
        [[new(150, 300, Small(Red), TileObjectType.StaticObject), new(100, 300, Wide(Red), TileObjectType.StaticObject)], []], [], map =>
        {
            map.GoTo(200, 310, 200);
            var layer = map.Map.frontLayer!;
            var tiles = layer.layerData!;
            layer.OnShowNPC(7, new(210, 0, 310), 8);
            map.Game.Frames(2);

            // A character that stands there keeps the spot clear.
            var garden = TileWith(new(150, 300, Small(Green), TileObjectType.StaticObject),
                new(200, 300, Small(Gold), TileObjectType.NoneScaleDecorationObject));
            tiles.AddObjectDataInternal(garden, 0, 0);
            tiles.AddObjectDataInternal(garden, 2, 0);
            map.Game.Frames(2);
            Assert.Equal([Green, Water, Water], ColorsAt(160, 210, 110));

            // Removes the tile again while its objects are still being added, one per frame.
            map.Map.frameActionManager.maxExecuteTimePerFrame = 0;
            for (int steps = 0; steps < 6; steps++)
            {
                tiles.AddObjectDataInternal(garden, 0, 0);
                map.Game.Frames(steps);
                tiles.RemoveObjectDataInternal(0, 0);
                map.Game.Frames(8);
                Assert.Equal((0, Water), (Shown(layer), SampleMap.ColorAt(160, 310)));
            }
        });

    [Fact]
    public void Obstacles_can_be_displayed_on_the_visible_tiles() => Run([[], []], [], map =>
    {
        map.GoTo(200, 310, 200);
        var front = map.Map.frontLayer!;
        Assert.Equal(Water, SampleMap.ColorAt(200, 310));

        MapMgr.ShowObstacles(true);
        map.Game.Frames();
        Assert.NotEqual(Water, SampleMap.ColorAt(200, 310));
        MapMgr.ShowObstacles(false);
        map.Game.Frames();
        Assert.Equal(Water, SampleMap.ColorAt(200, 310));

        Assert.True(front.layerData!.IsBoundsTile(0, 0));
        Assert.Equal(0, front.layerData.GetSubRegionIndex(10, 10));
        Assert.Equal(3, front.layerData.GetSubRegionIndex(200, 400));
    }, obstacles: [new(150, 0, 300), new(150, 0, 330), new(250, 0, 330), new(250, 0, 300)]);

    /// <summary>The wall reaches over both tiles, so it belongs to each of them. One tile also has a stone of its own.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // each tile in its own file
    public void An_object_across_two_tiles_is_shown_once_until_both_are_out_of_view(bool singleFiles) => Run([[], []],
    [
        [new(new(290, 300, Small(Red), TileObjectType.StaticObject), viewID: 1)],
        [new(new(-10, 300, Small(Red), TileObjectType.StaticObject), viewID: 1), new(
            new(30, 300, Small(Gold), TileObjectType.StaticObject), viewID: 2)],
    ], map =>
    {
        map.GoTo(300, 310, 200);
        var wall = map.Map.decorationLayer!;
        Assert.Equal([Red, Gold], ColorsAt(300, 340));
        Assert.Equal(2, Shown(wall));

        List<ComplexGridBigTileData> tiles = [];
        wall.layerData!.GetObjectsInBounds(Bounds.Between(new(310, 0, 10), new(900, 0, 20)), tiles);
        Assert.Equal([2], tiles.Select(tile => tile.CountOf(0)));

        map.GoTo(60, 550, 60);
        Assert.Equal(0, Shown(wall));
        int free = wall.layerView!.pooledCount;
        map.GoTo(300, 310, 200);
        Assert.Equal((2, free - 2), (Shown(wall), wall.layerView.pooledCount));

        // Removing a layer also cancels its pending work.
        Assert.True(map.Map.RemoveMapLayerByID(wall.id));
        map.Game.Frames(3);
        Assert.Equal(Water, SampleMap.ColorAt(300, 310));
    }, singleFiles);

    static short Small(string color) => (short)Array.IndexOf(colors, color);
    static short Wide(string color) => (short)(colors.Length + Small(color));

    static readonly string[] colors = [Red, Gold, Green];

    static TemplateInitInfo[] Templates =>
    [
        .. colors.Select(color => new TemplateInitInfo(SampleMap.Sheet(color, 20, 20), 0, 0, 20, 20, Quaternion.Identity, Vector3.One, 0)),
        .. colors.Select(color =>
            new TemplateInitInfo(SampleMap.Sheet(color, 120, 20), 0, 0, 120, 20, Quaternion.Identity, Vector3.One, 0)),
    ];

    static string[] ColorsAt(params float[] places) => [.. places.Select(x => SampleMap.ColorAt(x, 310))];
    static int Shown(MapLayerBase layer) => layer.sceneObject!.Children.Sum(node => node.Children.Count(shown => shown.Active));

    static OptimizedTileData TileWith(params ChildTemplateTransform2[] places)
    {
        var tile = new OptimizedTileData(0);
        tile.objectsOfEachLOD.Add(new("", places));
        return tile;
    }

    static void GoAwayAndBack(WorldMap map)
    {
        map.GoTo(60, 550, 30);
        map.GoTo(200, 310, 200);
    }

    /// <param name="front">The objects on the left tile of the front layer, for each level.</param>
    /// <param name="decoration">The objects on the two tiles of the decoration layer.</param>
    /// <param name="obstacles">A square on each tile on which nothing can be built.</param>
    static void Run(
        ChildTemplateTransform2[][] front, BigTileChildTemplateData[][] decoration, Action<WorldMap> test, bool singleFiles = false,
        Vector3[]? obstacles = null) => SampleMap.Run(data =>
    {
        // Tiles get negative numbers while the map is loaded.
        if (obstacles != null)
        {
            data.localObstacleManager = new()
            {
                regionWidth = 300, regionHeight = 600, tiles = [.. Enumerable.Range(-100, 100)],
                obstacles = [.. Enumerable.Range(-100, 100)
                    .Select(id => new MapTemplateObstacle { id = id, vertices = obstacles, triangleIndices = [0, 1, 2, 0, 2, 3] })],
            };
        }

        var levels = new Skeln.Map.config.MapLayerLODConfig
        {
            lodConfigs = [new() { changeZoom = 0, changeZoomThreshold = 0 }, new() { changeZoom = .42f, changeZoomThreshold = 0 }],
        };
        data.map.mapLayers =
        [
            .. data.map.mapLayers,
            new Skeln.Map.config.GridModelLayerData
            {
                id = 5, name = MapCoreDef.MAP_LAYER_NODE_FRONT, xTileCount = 2, zTileCount = 1, tileWidth = 300, tileHeight = 600,
                objects = [null, null], config = levels,
            },
        ];
        var tile = new OptimizedTileData(0);
        tile.objectsOfEachLOD.AddRange(front.Select(places => new OptimizedTileData.LOD("", places)));
        SampleMap.Files[MapCoreDef.MAP_OPTIMIZED_FRONT_TILE_DATA_FILE_PATH_NAME] =
            new OptimizedTileFile { templates = { infos = Templates }, tiles = [tile], cells = [0, -1] }.Save();
        if (decoration.Length == 0) return;

        data.map.mapLayers =
        [
            .. data.map.mapLayers,
            new GridModelLayerData2
            {
                id = 6,
                name = MapCoreDef.MAP_LAYER_NODE_DECORATION,
                xTileCount = 2,
                zTileCount = 1,
                tileWidth = 300,
                tileHeight = 600,
                tileIsNotEmpty = [true, true],
            },
        ];
        SampleMap.Files[$"{MapCoreDef.MAP_BIG_TILE_DATA_FOLDER_NAME}/{MapCoreDef.MAP_GRID_MODEL_LAYER2_HEADER_FILE_NAME}"] =
            BigTileFiles.SaveHeader(new() { infos = Templates }, cells: 2);
        var tiles = decoration.Select((places, x) => (x, Tile: TileOf(places)))
            .ToDictionary(entry => new Vector2Int(entry.x, 0), entry => entry.Tile);
        if (!singleFiles)
        {
            SampleMap.Files[$"{MapCoreDef.MAP_BIG_TILE_DATA_FOLDER_NAME}/all_tiles.bytes"] = BigTileFiles.SaveAll(tiles);
        }
        else
        {
            foreach (var (cell, known) in tiles)
                SampleMap.Files[$"{MapCoreDef.MAP_BIG_TILE_DATA_FOLDER_NAME}/tile_{cell.X}_{cell.Y}.bytes"] = BigTileFiles.SaveOne(known);
        }
    }, test);

    static ComplexGridBigTileData TileOf(BigTileChildTemplateData[] places)
    {
        var tile = new ComplexGridBigTileData();
        tile.objectsOfEachLOD.Add(places);
        return tile;
    }
}
