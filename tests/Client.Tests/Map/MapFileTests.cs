using System.Reflection;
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
    /// <summary>Fields that only the game sets, and that aren't in the file.</summary>
    static readonly string[] notInFile =
    [
        "LayerData.active", "LayerData.lodGroups", "Data.name", "GridModelLayerData2.active", "GridModelLayerData2.lodGroups",
        "GridModelLayerData2.gridType", "RiverData.scale", "RiverData.rotation", "ModelTemplate.name", "MapData.mapDataGenerationRange",
        "MapData.mapLayers", "MapLOD.showTerritory", "MapLayerLODConfigItem.name", "GridwrightData.sectionDataOffset",
        "GridwrightData.version",
    ];

    static readonly JsonSerializerOptions everything = new() { IncludeFields = true };
    static readonly Quaternion turned = Quaternion.FromEuler(new(0, 30, 0));

    static readonly Skeln.Map.config.MapLayerLODConfig levels = Levels(new() { shaderLOD = 200, useRenderTexture = true });

    public static TheoryData<string> Layers => [.. LayerSamples().Select(layer => layer.GetType().Name)];

    [Theory]
    [MemberData(nameof(Layers))]
    public void A_written_layer_is_read_back_unchanged(string kind)
    {
        var layer = Placed(LayerSamples().First(sample => sample.GetType().Name == kind));

        var read = MapBinaryImporterManager.Read(MapBinaryImporterManager.Save(new() { map = { mapLayers = [layer] } }));

        Assert.Equal(Text(layer), Text(Assert.Single(read.map.mapLayers)));
        read.OnDestroy();
    }

    [Fact]
    public void A_written_map_is_read_back_unchanged()
    {
        var data = MapSample();
        var read = MapBinaryImporterManager.Read(MapBinaryImporterManager.Save(data));

        data.sectionDataOffset = read.sectionDataOffset;
        Assert.Equal(Text(data), Text(read));
        read.OnDestroy();
    }

    /// <summary>Otherwise a field could be lost in the file without failing these tests.</summary>
    [Fact]
    public void The_sample_files_set_every_field() =>
        Assert.Empty(UnsetFieldsIn(LayerSamples().Select(Placed).Append<object>(MapSample())));

    [Fact]
    public void A_truncated_file_always_throws_the_same_exception()
    {
        byte[] file = MapBinaryImporterManager.Save(MapSample());

        for (int length = 0; length < file.Length - 1; length += 7)
            Assert.Throws<InvalidDataException>(() => MapBinaryImporterManager.Read(file[..length]));
    }

    [Fact]
    public void A_file_that_claims_more_entries_than_it_holds_is_rejected()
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

    static string Text(object? record) => JsonSerializer.Serialize(record, record?.GetType() ?? typeof(object), everything);

    /// <summary>Names the fields that have their default value in all samples of their type.</summary>
    static IEnumerable<string> UnsetFieldsIn(IEnumerable<object> samples) =>
        from kind in RecordsIn(samples).GroupBy(record => record.GetType())
        let fresh = Activator.CreateInstance(kind.Key)
        from field in FieldsOf(kind.Key)
        where kind.All(record => Text(field.GetValue(record)) == Text(field.GetValue(fresh)))
        let name = $"{kind.Key.Name}.{field.Name}"
        where !Array.Exists(notInFile, name.EndsWith)
        select name;

    /// <summary>Returns a record and all records below it.</summary>
    static IEnumerable<object> RecordsIn(object? value) => value switch
    {
        null or string or Enum => [],
        IEnumerable list => list.Cast<object?>().SelectMany(RecordsIn),
        _ when value.GetType().Namespace == typeof(GridwrightData).Namespace =>
            FieldsOf(value.GetType()).SelectMany(field => RecordsIn(field.GetValue(value))).Prepend(value),
        _ => [],
    };

    static FieldInfo[] FieldsOf(Type record) => record.GetFields(BindingFlags.Instance | BindingFlags.Public);

    /// <summary>Two levels of detail, near and far. How much of each the file stores depends on the type of layer.</summary>
    static Skeln.Map.config.MapLayerLODConfig Levels(MapLayerLODConfigItem far) => new()
    {
        lodConfigs = [new() { changeZoom = 0, hideObject = true }, far with { changeZoom = 2.5f, changeZoomThreshold = .3f }],
    };

    static MapLayerData Placed(MapLayerData layer)
    {
        layer.id = 7;
        layer.name = "Schicht 7 ä";
        layer.origin = new(1, 2, 3);
        return layer;
    }

    static GridwrightData MapSample() => new()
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

    static IEnumerable<MapLayerData> LayerSamples() =>
    [
        new LODLayerData { mapWidth = 5, mapHeight = 6, config = levels },
        new GridModelLayerData
        {
            zTileCount = 1, xTileCount = 2, tileWidth = 3, tileHeight = 4, gridType = GridType.Hexagonal, config = levels,
            objects =
            [
                null,
                new()
                {
                    id = 5, position = new(1, 2, 3), scale = new(1, 2, 1), rotation = turned, isDefaultPosition = true, modelTemplateID = 9,
                },
            ],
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
            objects = [new ModelData { id = 5, position = new(1, 2, 3), scale = new(1, 2, 1), rotation = turned, modelTemplateID = 9 }],
        },
        new CircleBorderLayerData
        {
            width = 5,
            height = 6,
            config = levels,
            combineBorderLOD = 2,
            objects =
            [
                new()
                {
                    id = 5, position = new(1, 2, 3), scale = new(1, 2, 1), rotation = turned, modelTemplateID = 9,
                    isAlwaysVisibleAtHigherLODs = true,
                },
            ],
        },
        new RailwayLayerData
        {
            width = 5, height = 6, count = 2, railWidth = 3, railTotalLength = 4, railTemplateLength = 5, center = new(1, 2, 3),
            config = levels,
            objects =
            [
                new()
                {
                    id = 5, position = new(1, 2, 3), scale = new(1, 2, 1), rotation = turned, modelTemplateID = 9,
                    type = RailObjectType.Tunnel, groupID = 1, isGroupLeader = true, railIndex = 2, segmentIndex = 3,
                },
            ],
            lodGroups = [new ModelLODGroup { id = 6, lod = 2, combineModels = true, leaderObjectID = 5 }],
        },
        new RiverLayerData
        {
            width = 5,
            height = 6,
            config = levels,
            objects = [new() { id = 5, position = new(1, 2, 3), modelTemplateID = 9, hideLOD = 4 }],
        },
        new BlendTerrainLayerData
        {
            rows = 1, cols = 2, tileWidth = 3, tileHeight = 4, useGeneratedLOD = false, useTileHeight = true, getGroundHeightInGame = true,
            usedTileTemplatePaths = ["a"], layerPosition = new(1, 2, 3),
            config = Levels(new()
            {
                shaderLOD = 200, useRenderTexture = true, flag = MapLayerLODConfigFlag.UseSpecialHeightBuffer, terrainLODTileCount = 4,
            }),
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
            config = Levels(new() { shaderLOD = 200, flag = MapLayerLODConfigFlag.UseSpecialHeightBuffer, terrainLODTileCount = 4 }),
        },
        new TileBlockTerrainLayerData
        {
            rows = 1, cols = 2, tileWidth = 3, tileHeight = 4, useGeneratedLOD = true, tiles = [5, 6], tileTemplatePaths = ["a"],
            tileBlocks = [new(4, 2, 3, 1, 9)],
            config = Levels(new() { shaderLOD = 200, flag = MapLayerLODConfigFlag.UseSpecialHeightBuffer, terrainLODTileCount = 4 }),
            singleTileTypeAtlasMaterialMappings = new() { [3] = "m" }, singleTileTypeAtlasUVMappings = new() { [3] = [new(1, 2)] },
        },
        new SplitFogLayerData
        {
            rows = 1,
            cols = 2,
            tileWidth = 3,
            tileHeight = 4,
            tiles = [1, 2],
            fogTileTemplatePaths = ["f"],
            fogHeight = 3,
            fogLOD1TemplatePath = "l",
            selectionMaterialPath = "s",
            fogMaskTexPropertyName = "p",
            config = Levels(new() { shaderLOD = 200, flag = MapLayerLODConfigFlag.UseSpecialHeightBuffer }),
        },
        new CityTerritoryLayerData
        {
            zTileCount = 1, xTileCount = 2, tileWidth = 3, tileHeight = 4, grids = [1, 2], config = Levels(new()),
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
            regions = [new() { assetPath = "a", borderLineTemplatePath = "l", worldBounds = new(1, 2, 3, 4), number = 5 }],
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
