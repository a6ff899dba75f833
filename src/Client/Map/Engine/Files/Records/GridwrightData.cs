namespace Skeln.Map.config;

/// <summary>A world map as its file describes it. It lives until the map has been built from it.</summary>
public sealed class GridwrightData
{
    /// <summary>Where each section begins; below 0 for one that the file doesn't have.</summary>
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

    /// <summary>The first layer whose name holds that text.</summary>
    public MapLayerData? GetMapLayerData(string name) =>
        Array.Find(map.mapLayers, layer => layer.name.Contains(name, StringComparison.Ordinal));

    public void OnDestroy() => BaseObject.Clear();
}

public sealed class MapData
{
    public float width, height;
    public float borderHeight;
    public bool isCircle;

    /// <summary>How far the view is widened on each side, so that nothing pops up in it.</summary>
    public float backExtendedSize;

    public float farClipOffset;
    public bool useTerrainHeight;
    public float groundTileSize = MapModule.defaultGroundTileSize;
    public float frontTileSize = MapModule.defaultFrontTileSize;
    public Bounds mapDataGenerationRange;
    public MapLayerData[] mapLayers = [];
    public MapLODConfig lodConfig = new();
    public Camera camera = new();

    /// <summary>The first layer of exactly that class.</summary>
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
