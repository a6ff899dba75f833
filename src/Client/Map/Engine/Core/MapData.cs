/*
 * Holds the live state that the layers of one map share: its sizes, tile settings, template and
 * obstacle managers and the centre of the view. The constructor takes the plain values from the
 * map file's records and builds the obstacle managers with the same map area. The methods for
 * model templates pass their work on to one shared manager. Ids for custom objects come from a
 * single counter that runs downwards from zero.
 */
using Skeln.Map.config;

namespace Skeln.Map;

/// <summary>The properties of a whole map, and the data that all its layers share.</summary>
public sealed class MapData
{
    /// <summary>
    /// The id handed out last, or 0 before the first. Single and reserved ids both count down from
    /// here, so they don't collide unless the setter moves the counter back up.
    /// </summary>
    int customID;

    public MapData(GridwrightData file, MapLODManager lodManager, Vector3 viewCenter)
    {
        var map = file.map;
        this.lodManager = lodManager;
        this.viewCenter = viewCenter;
        mapWidth = map.width;
        mapHeight = map.height;
        borderHeight = map.borderHeight;
        isCircleMap = map.isCircle;
        backExtendedSize = map.backExtendedSize;
        farClipOffset = map.farClipOffset;
        useTerrainHeight = map.useTerrainHeight;
        groundTileSize = map.groundTileSize;
        frontTileSize = map.frontTileSize;
        // A range of zero size counts as not given. The whole map is used then, from the origin to
        // (mapWidth, 0, mapHeight), so both sizes must be assigned before this.
        mapDataGenerationRange = map.mapDataGenerationRange.Size != default
            ? map.mapDataGenerationRange
            : Bounds.Between(default, new(mapWidth, 0, mapHeight));
        version = file.version;
        pluginLayerNames = file.pluginList.pluginLayerNames;

        var area = new MapArea(mapWidth, mapHeight, isCircleMap);
        var local = file.localObstacleManager;
        // ToDictionary throws if two obstacle meshes have the same id, so the ids must be unique
        // within a file.
        localObstacleManager = new(
            area, local.regionWidth, local.regionHeight, local.tiles,
            local.obstacles.ToDictionary(mesh => mesh.id, mesh => (mesh.vertices, mesh.triangleIndices)));

        var global = file.globalObstacleManager;
        globalObstacleManager = new(
            area, global.obstacleMaterialPath, global.obstacleVertices, global.obstacleIndices, global.gridObstacles, global.gridSize);

        // Both optional parts stay null if the file has no region setting or its collider has no
        // vertices, so users have to check.
        if (file.gridRegionSetting is { } regions) gridRegionSetting = new(regions);
        if (file.cameraCollider.vertices.Length > 0)
            cameraCollider = new(file.cameraCollider.vertices, file.cameraCollider.indices);
    }

    public float mapWidth { get; private set; }
    public float mapHeight { get; private set; }
    public float borderHeight { get; set; }
    public bool isCircleMap { get; set; }

    /// <summary>The margin around the visible area in which objects are shown as well.</summary>
    public float backExtendedSize { get; set; }

    public float farClipOffset { get; set; }
    public bool useTerrainHeight { get; }
    public float groundTileSize { get; set; }
    public float frontTileSize { get; set; }
    public Bounds mapDataGenerationRange { get; set; }
    public Version version { get; }
    public List<string> pluginLayerNames { get; }

    public Vector3 viewCenter { get; private set; }

    /// <summary>-1 until it is set.</summary>
    public float zoom { get; set; } = -1;

    public MapLODManager lodManager { get; }
    public ModelTemplateManager modelTemplateManager { get; } = new();
    public TerrainTemplateManager terrainTemplateManager { get; } = new(MapModule.useOnly15Template);
    /// <summary>
    /// Fog always uses this mode, whereas the terrain above follows the module's option.
    /// </summary>
    public TerrainTemplateManager splitFogTemplateManager { get; } = new(onlyUse15Template: true);
    public MapLocalObstacleManager localObstacleManager { get; }
    public MapGlobalObstacleManager globalObstacleManager { get; }
    public GridRegionSetting? gridRegionSetting { get; }
    public MapCameraCollider? cameraCollider { get; }

    /// <summary>The area that limits the centre of the view; null if there is none.</summary>
    public CameraClampInRegion? lookAtAreaClamp { get; set; }

    /// <summary>Returns a new id each time: -1, -2, and so on.</summary>
    public int nextCustomObjectID
    {
        get => --customID;
        // The value itself isn't handed out: after setting -10, the next id is -11.
        set => customID = value;
    }

    /// <summary>Reserves this many consecutive new ids.</summary>
    /// <returns>The first id. Each of the others is one less than the previous one.</returns>
    public int ReserveCustomObjectIDs(int count)
    {
        // With the counter at 0 and a count of 3, this returns -1, reserves -1 to -3 and leaves -4
        // as the next id.
        int first = customID - 1;
        customID -= count;
        return first;
    }

    /// <summary>
    /// Drops the vertical part, so the centre keeps its height: an offset of (3, 5, -2) moves it by
    /// (3, 0, -2).
    /// </summary>
    public void MoveViewport(Vector3 offset) => viewCenter += offset with { Y = 0 };

    /// <summary>
    /// Changes the two sizes only. The generation range and the area given to the obstacle managers
    /// stay as the constructor made them.
    /// </summary>
    public void Resize(float newWidth, float newHeight)
    {
        mapWidth = newWidth;
        mapHeight = newHeight;
    }

    /// <summary>Adds a template and the children of each of its levels.</summary>
    public void AddModelTemplate(ModelTemplate temp)
    {
        modelTemplateManager.AddModelTemplate(temp);
        for (int lod = 0; lod < temp.lodCount; lod++)
        {
            // Goes one step down: children of children aren't visited. A child that occurs at
            // several levels is passed on once for each.
            foreach (var child in temp.GetChildrenModelTemplates(lod))
                modelTemplateManager.AddModelTemplate(child);
        }
    }

    public ModelTemplate? GetOrCreateModelTemplate(int objectDataID, string? templatePath, bool tileModelTemplate, bool preload) =>
        modelTemplateManager.GetOrCreateModelTemplate(objectDataID, templatePath, tileModelTemplate, preload);

    public void SetObjectUsedModelTemplate(int objectDataID, ModelTemplate? modelTemplate) =>
        modelTemplateManager.SetObjectUsedModelTemplate(objectDataID, modelTemplate);

    public void OnDestroy()
    {
        modelTemplateManager.OnDestroy();
        localObstacleManager.OnDestroy();
        globalObstacleManager.OnDestroy();
        cameraCollider?.OnDestroy();
    }
}
