namespace Skeln.Map.config;

public abstract class MapLayerData : NamedObject
{
    public Vector3 origin;

    /// <summary>Null for layers without levels of detail.</summary>
    public MapLayerLODConfig? config = new();

    public ModelLODGroup[] lodGroups = [];
    public bool active = true;
}

public sealed class MapLayerLODConfig
{
    public MapLayerLODConfigItem[] lodConfigs = [new()];
}

public struct MapLayerLODConfigItem()
{
    public string name = "";
    public float changeZoom;
    public float changeZoomThreshold = .1f;
    public bool hideObject;
    public int shaderLOD = 100;
    public bool useRenderTexture;
    public MapLayerLODConfigFlag flag;
    public int terrainLODTileCount;
}

/// <summary>A group of objects. If they are combined, only the leader is shown at the group's level of detail.</summary>
public sealed class ModelLODGroup : BaseObject
{
    public int lod = -1;
    public bool combineModels;
    public int leaderObjectID;
}

public sealed class LODLayerData : MapLayerData
{
    public float mapWidth, mapHeight;
}

public abstract class GridObjectLayerData : MapLayerData
{
    public float tileWidth, tileHeight;
    public int xTileCount, zTileCount;
    public GridType gridType;
}

public sealed class GridModelLayerData : GridObjectLayerData
{
    /// <summary>One entry per tile, row by row. Never used, because the objects on the tiles are read from a separate file.</summary>
    public GridModelData?[] objects = [];
}

public sealed class GridModelLayerData2 : GridObjectLayerData
{
    public bool[] tileIsNotEmpty = [];
}

/// <summary>Objects that may cover several cells. This record is only created by code; map files don't contain it.</summary>
public sealed class ComplexGridModelLayerData : GridObjectLayerData
{
    public bool exportData;
    public ObjectTagSetting[] objectTags = [];
    public ComplexGridModelData[][] objectsInLODs = [];

    /// <summary>The middle of the area that is shown; zero for the middle of the grid.</summary>
    public Vector3 localViewCenter;

    /// <summary>The size of the area that is shown; zero for the whole grid.</summary>
    public Vector2 localViewSize;
}

public abstract class MapObjectLayerData<T> : MapLayerData where T : MapObjectData
{
    public float width, height;
    public T[] objects = [];
}

public sealed class ModelLayerData : MapObjectLayerData<ModelData>;

public sealed class RiverLayerData : MapObjectLayerData<RiverData>;

public sealed class CircleBorderLayerData : MapObjectLayerData<CircleBorderData>
{
    public int combineBorderLOD;
}

public sealed class RailwayLayerData : MapObjectLayerData<RailObjectData>
{
    public int count;
    public float railWidth;
    public float railTotalLength;
    public float railTemplateLength;
    public Vector3 center;
}

public sealed class BlendTerrainLayerData : MapLayerData
{
    public float tileWidth, tileHeight;
    public int rows, cols;

    /// <summary>Row by row; null where there is no ground.</summary>
    public BlendTerrainTileData?[] tiles = [];

    /// <summary>Whether larger tiles from a separate file are shown when the camera is high.</summary>
    public bool useGeneratedLOD = true;

    public bool useTileHeight;
    public bool getGroundHeightInGame;
    public string[] usedTileTemplatePaths = [];
    public Vector3 layerPosition;
}

/// <summary>Terrain whose tiles are stored as plain numbers.</summary>
public abstract class IndexedGroundData : MapLayerData
{
    public float tileWidth, tileHeight;
    public int rows, cols;

    /// <summary>Row by row; 0 where there is no ground.</summary>
    public ushort[] tiles = [];

    /// <summary>The templates by tile number. The first entry is ignored.</summary>
    public string[] tileTemplatePaths = [];

    public bool useGeneratedLOD;
}

public sealed class SimpleBlendTerrainLayerData : IndexedGroundData
{
    public Vector3 layerPosition;
}

public sealed class TileBlockTerrainLayerData : IndexedGroundData
{
    public TileBlock[] tileBlocks = [];
    public Dictionary<int, string> singleTileTypeAtlasMaterialMappings = [];
    public Dictionary<int, Vector2[]> singleTileTypeAtlasUVMappings = [];
}

/// <summary>A rectangle of tiles of one kind that are drawn as one.</summary>
public record struct TileBlock(ushort minX, ushort minY, ushort width, ushort height, ushort singleTileType);

public sealed class SplitFogLayerData : MapLayerData
{
    public float tileWidth, tileHeight;
    public int rows, cols;
    public int[] tiles = [];
    public string[] fogTileTemplatePaths = [];
    public float fogHeight;
    public string fogLOD1TemplatePath = "";
    public string selectionMaterialPath = "";
    public string fogMaskTexPropertyName = "";
}

public sealed class CityTerritoryLayerData : MapLayerData
{
    public float tileWidth, tileHeight;
    public int xTileCount, zTileCount;

    /// <summary>For each cell, row by row, the index of its territory in <see cref="territories"/>; negative for none.</summary>
    public short[] grids = [];

    public CityTerritoryData[] territories = [];
}

public sealed class CityTerritoryData
{
    public int territoryID;
    public string assetPath = "";
    public Vector3 buildingPosition;
    public Vector3 position;
    public Rect worldBounds;
    public Color color = Color.White;
}

public sealed class RuntimeRegionLayerData : MapLayerData
{
    public float layerWidth, layerHeight;
    public RuntimeRegionData[] regions = [];
    public string borderTemplatePath = "";
}

public sealed class RuntimeRegionData
{
    public string assetPath = "";
    public string borderLineTemplatePath = "";
    public Rect worldBounds;
    public int number;
}

public sealed class RuntimeRegionColorLayerData : MapLayerData
{
    public RuntimeRegionColorSubLayerData[] layers = [];
}

public sealed class RuntimeRegionColorSubLayerData
{
    public string name = "";
    public int horizontalTileCount, verticalTileCount;
    public float tileWidth, tileHeight;
    public short[] regionIDs = [];
    public RuntimeRegionColorData[] regions = [];
}

public struct RuntimeRegionColorData
{
    public int id;
    public Color color;
}
