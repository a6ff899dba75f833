namespace Skeln.Map.config;

/// <summary>The contents of a map file, from which the map is built.</summary>
public sealed class GridwrightData
{
    /// <summary>The start of each section; negative if the file doesn't have it.</summary>
    public long[] sectionDataOffset = [];

    public Version version = new(2, 13);
    public EditorSetting setting = new();
    public ModelTemplates modelTemplates = new();
    public TemplateManager terrainTemplateManager = new();
    public MapLocalObstacleManager localObstacleManager = new();
    public MapGlobalObstacleManager globalObstacleManager = new();
    public CameraCollider cameraCollider = new();
    public GridRegionSetting? gridRegionSetting;
    public MapData map = new();
    public MapPluginLayerList pluginList = new();

    /// <summary>Returns the first layer whose name contains this text.</summary>
    public MapLayerData? GetMapLayerData(string name) =>
        Array.Find(map.mapLayers, layer => layer.name.Contains(name, StringComparison.Ordinal));

    public void OnDestroy() => BaseObject.Clear();
}

public sealed class MapData
{
    public float width, height;
    public float borderHeight;
    public bool isCircle;

    /// <summary>How far the view is extended on each side, so that objects don't pop up inside it.</summary>
    public float backExtendedSize;

    public float farClipOffset;
    public bool useTerrainHeight;
    public float groundTileSize = MapModule.defaultGroundTileSize;
    public float frontTileSize = MapModule.defaultFrontTileSize;
    public Bounds mapDataGenerationRange;
    public MapLayerData[] mapLayers = [];
    public MapLODConfig lodConfig = new();
    public Camera camera = new();

    /// <summary>Returns the first layer of exactly this class.</summary>
    public MapLayerData? GetMapLayer(Type type) => Array.Find(mapLayers, layer => layer.GetType() == type);
}

public sealed class EditorSetting
{
    public Vector2 cameraMoveRange = new(1, 500);
    public string dataFolder = "";
}

public sealed class Camera
{
    public Vector3 position = new(0, 50, 0);
    public Quaternion rotation = Quaternion.FromEuler(new(45, 0, 0));
    public bool orthographic;
    public float orthongonalSize;
    public float verticalFov = 51;
}

public sealed class MapLODConfig
{
    public MapLOD[] lods = [new()];
}

public struct MapLOD()
{
    public float cameraHeight;
    public bool showTerritory;
}

public sealed class MapPluginLayerList
{
    public List<string> pluginLayerNames = [];
}
