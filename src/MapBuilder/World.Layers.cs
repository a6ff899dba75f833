using Skeln.Map;
using Skeln.Map.config;
using BlendTerrainLayerData = Skeln.Map.config.BlendTerrainLayerData;
using BlendTerrainTileData = Skeln.Map.config.BlendTerrainTileData;
using CircleBorderData = Skeln.Map.config.CircleBorderData;
using CircleBorderLayerData = Skeln.Map.config.CircleBorderLayerData;
using GridModelLayerData = Skeln.Map.config.GridModelLayerData;
using LODLayerData = Skeln.Map.config.LODLayerData;
using MapLayerLODConfig = Skeln.Map.config.MapLayerLODConfig;
using RiverData = Skeln.Map.config.RiverData;

namespace MapBuilder;

// The map's layers, in the order of their ids.
sealed partial class World
{
    /// <summary>Half-way from the last level of the land to the parchment.</summary>
    static float NearParchment => levels.Length - 1.5f;

    /// <summary>For objects that the parchment doesn't show.</summary>
    static MapLayerLODConfig LandLevels => new() { lodConfigs = [Level(0), Level(NearParchment) with { hideObject = true }] };

    static BlendTerrainLayerData Ground() => new()
    {
        id = 1,
        name = MapCoreDef.MAP_LAYER_NODE_GROUND,
        rows = TilesPerSide,
        cols = TilesPerSide,
        tileWidth = TileSize,
        tileHeight = TileSize,
        tiles = [.. Enumerable.Range(0, TilesPerSide * TilesPerSide)
            .Select(i => new BlendTerrainTileData { id = 100 + i, type = GroundKind, index = TerrainTemplateGroup.WholeTile })],
        config = new() { lodConfigs = [Level(0), LastLevel()] },
    };

    static LODLayerData Levels() => new()
    {
        id = 2,
        name = MapCoreDef.MAP_LAYER_NODE_LOD,
        mapWidth = Size,
        mapHeight = Size,
        config = new() { lodConfigs = [.. Enumerable.Range(0, levels.Length).Select(i => Level(i))] },
    };

    static RiverLayerData Rivers(List<PlacedLine> placed) => new()
    {
        id = 3,
        name = MapCoreDef.MAP_LAYER_NODE_RUNTIME_RIVER,
        width = Size,
        height = Size,
        config = LandLevels,
        objects = [.. placed
            .Select(line => new RiverData { id = line.Id, position = line.Position, modelTemplateID = line.Template.id })],
    };

    static CircleBorderLayerData Borders(List<PlacedLine> placed) => new()
    {
        id = 4,
        name = MapCoreDef.MAP_LAYER_NODE_CIRCLE_BORDER,
        width = Size,
        height = Size,
        config = LandLevels,
        combineBorderLOD = 1,
        objects = [.. placed
            .Select(line => new CircleBorderData { id = line.Id, position = line.Position, modelTemplateID = line.Template.id })],
    };

    /// <summary>The objects of <see cref="Scenery(string)"/>, with one level each for a low camera, a high one and the parchment.</summary>
    static GridModelLayerData Front() => new()
    {
        id = 5,
        name = MapCoreDef.MAP_LAYER_NODE_FRONT,
        xTileCount = TilesPerSide,
        zTileCount = TilesPerSide,
        tileWidth = TileSize,
        tileHeight = TileSize,
        objects = new GridModelData?[TilesPerSide * TilesPerSide],
        config = new() { lodConfigs = [Level(0), Level(FarSceneryLevel), Level(NearParchment)] },
    };

    static MapLayerLODConfigItem Level(float zoom) => new() { changeZoom = zoom, changeZoomThreshold = 0 };

    /// <summary>
    /// The level that shows the ground as a single tile. When the camera rises, it starts at <see cref="LastLandHeight"/>. When the camera
    /// comes down from the parchment, the level must end immediately, so its threshold extends up to there.
    /// </summary>
    static MapLayerLODConfigItem LastLevel()
    {
        int last = levels.Length - 2;
        float zoom = last + (LastLandHeight - levels[last]) / (levels[^1] - levels[last]);
        return new()
        {
            changeZoom = zoom,
            changeZoomThreshold = levels.Length - 1 - zoom,
            flag = MapLayerLODConfigFlag.UseSpecialHeightBuffer,
        };
    }
}
