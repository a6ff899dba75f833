using System.Text.Json;
using Skeln.Map;
using Skeln.Map.config;
using BlendTerrainLayerData = Skeln.Map.config.BlendTerrainLayerData;
using BlendTerrainTileData = Skeln.Map.config.BlendTerrainTileData;
using CircleBorderLayerData = Skeln.Map.config.CircleBorderLayerData;
using GridModelLayerData = Skeln.Map.config.GridModelLayerData;
using LODLayerData = Skeln.Map.config.LODLayerData;
using MapLayerData = Skeln.Map.config.MapLayerData;
using ModelData = Skeln.Map.config.ModelData;
using ModelLODGroup = Skeln.Map.config.ModelLODGroup;
using ModelTemplate = Skeln.Map.config.ModelTemplate;
using RuntimeRegionColorLayerData = Skeln.Map.config.RuntimeRegionColorLayerData;
using SplitFogLayerData = Skeln.Map.config.SplitFogLayerData;

namespace Client.Tests;

public class MapFileTests
{
    static readonly JsonSerializerOptions everything = new() { IncludeFields = true };
    static readonly Quaternion turned = Quaternion.FromEuler(new(0, 30, 0));

    static readonly Skeln.Map.config.MapLayerLODConfig levels = new()
    {
        lodConfigs = [new() { changeZoom = 0, hideObject = true }, new() { changeZoom = 2.5f, changeZoomThreshold = .3f }],
    };

    public static TheoryData<string> Layers => [.. LayerSamples().Select(layer => layer.GetType().Name)];

    [Theory]
    [MemberData(nameof(Layers))]
    public void What_is_written_of_a_layer_is_read_back_the_same(string kind)
    {
        var layer = LayerSamples().First(sample => sample.GetType().Name == kind);
        layer.id = 7;
        layer.name = "Schicht 7 ä";
        layer.origin = new(1, 2, 3);

        var read = MapBinaryImporterManager.Read(MapBinaryImporterManager.Save(new() { map = { mapLayers = [layer] } }));

        Assert.Equal(Text(layer), Text(Assert.Single(read.map.mapLayers)));
        read.OnDestroy();
    }

    [Fact]
    public void What_is_written_of_a_map_is_read_back_the_same()
    {
        var data = new GridwrightData
        {
            setting = { cameraMoveRange = new(3, 4), dataFolder = "somewhere" },
            map =
            {
                width = 10, height = 20, borderHeight = 3, isCircle = true, backExtendedSize = 4, farClipOffset = 5,
                useTerrainHeight = true,
                groundTileSize = 6, frontTileSize = 7, lodConfig = { lods = [new() { cameraHeight = 12 }, new() { cameraHeight = 70 }] },
                camera = { position = new(1, 2, 3), rotation = turned, orthographic = true, orthongonalSize = 9, verticalFov = 33 },
            },
            modelTemplates =
            {
                stringTables = ["a", "b"],
                transformTable = new() { scalings = [new(1, 2, 3)], rotations = [turned] },
                modelTemplates =
                [
                    new ModelTemplate
                    {
                        id = 3,
                        templatePath = "a",
                        bounds = new(new(1, 2, 3), new(4, 6, 8)),
                        preload = true,
                        lodInfo = { existedLODs = [0, 1], lodTemplatePathIndices = [0, 1] },
                    },
                    new ModelTemplate
                    {
                        id = 4, templatePath = "tile", isTileModelTemplate = true,
                        childrenTemplates =
                        [
                            new()
                            {
                                childrenTemplatePathIndices = [1], childrenTemplateTileObjectType = [3],
                                childrenTemplateBounds = [new(1, 2, 3, 4)],
                                childrenTemplatePosition = [new(5, 6, 7)], childrenTemplateScalingIndex = [0],
                                childrenTemplateRotationIndex = [0],
                            },
                        ],
                    },
                ],
            },
            terrainTemplateManager =
                { groups = [new() { id = 5, templatePaths = [new(), new() { templatePath = "x", subGroupTemplatePaths = ["x", "y"] }] }] },
            localObstacleManager =
            {
                regionWidth = 5,
                regionHeight = 6,
                tiles = [1, 2],
                obstacleMaterialPath = "m",
                obstacles = [new() { id = 8, vertices = [new(1, 0, 1)], triangleIndices = [0, 0, 0] }],
            },
            globalObstacleManager =
            {
                obstacleVertices = [new(1, 2, 3)],
                obstacleIndices = [0],
                obstacleMaterialPath = "g",
                gridObstacles = [1, 2, 3],
                gridSize = 15,
            },
            cameraCollider = { vertices = [new(1, 2, 3)], indices = [0, 0, 0] },
            gridRegionSetting = new()
            {
                gridWidth = 1,
                gridHeight = 2,
                horizontalGridCount = 2,
                verticalGridCount = 1,
                gridData = [4, 5],
                templates = [new() { color = new(1, 0, .2f), type = 3 }],
            },
            pluginList = { pluginLayerNames = ["One", "Two"] },
        };

        byte[] file = MapBinaryImporterManager.Save(data);
        var read = MapBinaryImporterManager.Read(file);

        data.sectionDataOffset = read.sectionDataOffset;
        Assert.Equal(Text(data), Text(read));
        read.OnDestroy();

        // Wherever it breaks off, it says so in one way.
        for (int length = 0; length < file.Length - 1; length += 7)
            Assert.Throws<InvalidDataException>(() => MapBinaryImporterManager.Read(file[..length]));
    }

    [Fact]
    public void No_file_gets_room_for_more_than_it_holds()
    {
        byte[] file = MapStream.Write(stream =>
        {
            int count = int.MaxValue;
            stream.Value(ref count);
        });
        int[] numbers = [];
        string[] texts = [];

        Assert.Throws<InvalidDataException>(() => MapStream.Read(file).Values(ref numbers));
        Assert.Throws<InvalidDataException>(() => MapStream.Read(file).Texts(ref texts));
    }

    static string Text(object record) => JsonSerializer.Serialize(record, record.GetType(), everything);

    static IEnumerable<MapLayerData> LayerSamples() =>
    [
        new LODLayerData { mapWidth = 5, mapHeight = 6, config = levels },
        new GridModelLayerData
        {
            zTileCount = 1, xTileCount = 2, tileWidth = 3, tileHeight = 4, gridType = GridType.Hexagonal, config = levels,
            objects = [null, new() { id = 5, position = new(1, 2, 3), rotation = turned, isDefaultPosition = true, modelTemplateID = 9 }],
        },
        new GridModelLayerData2
        {
            zTileCount = 1,
            xTileCount = 2,
            tileWidth = 3,
            tileHeight = 4,
            tileIsNotEmpty = [true, false],
            config = levels,
        },
        new ModelLayerData
        {
            width = 5,
            height = 6,
            config = levels,
            objects = [new ModelData { id = 5, scale = new(1, 2, 1), modelTemplateID = 9 }],
        },
        new CircleBorderLayerData
        {
            width = 5,
            config = levels,
            combineBorderLOD = 2,
            objects = [new() { id = 5, isAlwaysVisibleAtHigherLODs = true }],
        },
        new RailwayLayerData
        {
            count = 2, railWidth = 3, railTotalLength = 4, railTemplateLength = 5, center = new(1, 2, 3), config = levels,
            objects = [new() { id = 5, type = RailObjectType.Tunnel, groupID = 1, isGroupLeader = true, railIndex = 2, segmentIndex = 3 }],
            lodGroups = [new ModelLODGroup { id = 6, lod = 2, combineModels = true, leaderObjectID = 5 }],
        },
        new RiverLayerData
        {
            height = 6,
            config = levels,
            objects = [new() { id = 5, position = new(1, 2, 3), modelTemplateID = 9, hideLOD = 4 }],
        },
        new BlendTerrainLayerData
        {
            rows = 1, cols = 2, tileWidth = 3, tileHeight = 4, useGeneratedLOD = false, useTileHeight = true, getGroundHeightInGame = true,
            usedTileTemplatePaths = ["a"], layerPosition = new(1, 2, 3), config = levels,
            tiles =
            [
                null, new BlendTerrainTileData { id = 5, templateID = 1, type = 2, index = 15, subTypeIndex = 3, heights = [1, 2, 3, 4] },
            ],
        },
        new SimpleBlendTerrainLayerData
        {
            rows = 1,
            cols = 2,
            tileWidth = 3,
            tileHeight = 4,
            tiles = [5, 6],
            tileTemplatePaths = ["a"],
            useGeneratedLOD = true,
            layerPosition = new(1, 2, 3),
            config = levels,
        },
        new TileBlockTerrainLayerData
        {
            rows = 1, cols = 2, tiles = [5, 6], tileTemplatePaths = ["a"], tileBlocks = [new(4, 2, 3, 1, 9)], config = levels,
            singleTileTypeAtlasMaterialMappings = new() { [3] = "m" }, singleTileTypeAtlasUVMappings = new() { [3] = [new(1, 2)] },
        },
        new SplitFogLayerData
        {
            rows = 1,
            cols = 2,
            tiles = [1, 2],
            fogTileTemplatePaths = ["f"],
            fogHeight = 3,
            fogLOD1TemplatePath = "l",
            selectionMaterialPath = "s",
            fogMaskTexPropertyName = "p",
            config = levels,
        },
        new CityTerritoryLayerData
        {
            zTileCount = 1, xTileCount = 2, grids = [1, 2], config = levels,
            territories = [new()
            {
                territoryID = 4,
                assetPath = "a",
                buildingPosition = new(1, 2, 3),
                position = new(4, 5, 6),
                worldBounds = new(1, 2, 3, 4),
                color = new(.5f, .25f, 0),
            }],
        },
        new RuntimeRegionLayerData
        {
            config = null,
            layerWidth = 5,
            layerHeight = 6,
            borderTemplatePath = "b",
            regions = [new() { assetPath = "a", worldBounds = new(1, 2, 3, 4), number = 5 }],
        },
        new RuntimeRegionColorLayerData
        {
            config = null,
            layers = [new()
            {
                name = "n",
                horizontalTileCount = 1,
                verticalTileCount = 2,
                tileWidth = 3,
                tileHeight = 4,
                regionIDs = [5, 6],
                regions = [new() { id = 7, color = new(1, 0, .2f) }],
            }],
        },
    ];
}
