namespace Skeln.Map;

/// <summary>
/// A loaded map. Every frame, the game moves its camera, calls <see cref="Update"/>, passes the new view to the layers, and then calls
/// <see cref="LateUpdate"/> for the pending work. The ground is the plane y = 0.
/// </summary>
public sealed partial class Map
{
    const float MinMove = .0001f;

    /// <summary>The cell size of the grid that is used to find out what comes into view.</summary>
    const float CullGridSize = 80;

    readonly MapObjectManager objectManager = new();
    readonly List<MapLayerBase> mapLayers = [];
    CullManager cullManager = null!;
    Vector3 lastUpdateCameraPos;
    float lastAspect;

    public Map(string name, Vector3 origin)
    {
        this.name = name;
        this.origin = origin;
        currentMap = this;
    }

    /// <summary>Fired with the new zoom.</summary>
    public event Action<float>? ZoomChangeEvent;

    /// <summary>Fired with the name of a layer and its new level of detail.</summary>
    public event Action<string, int>? MapLayerLODChangeEvent;

    /// <summary>Fired for each new layer.</summary>
    public event Action<MapLayerBase>? MapLayerAddEvent;

    /// <summary>Fired when an object of a <see cref="ModelLayer"/> first comes into view, or is added after the layer was loaded.</summary>
    public event Action<IMapObjectData>? MapObjectAddEvent;

    /// <summary>
    /// Fired for each visible object of a <see cref="ModelLayer"/> when the layer's level changes, even if the object's own level stays the
    /// same.
    /// </summary>
    public event Action<MapObjectView>? MapObjectLODChangeEvent;

    /// <summary>
    /// Fired each time a model has been created for an object of a <see cref="ModelLayer"/>, with the layer, the object's id and the model.
    /// </summary>
    public event Action<MapLayerData, int, SceneObject?>? MapObjectLoadEvent;

    /// <summary>
    /// Fired when an object with a <see cref="MapObjectView"/> is removed from its layer, with the layer, the object's id, and its model or
    /// null.
    /// </summary>
    public event Action<MapLayerData, int, SceneObject?>? MapObjectUnloadEvent;

    public static Map? currentMap { get; set; }

    public string name { get; }
    public Vector3 origin { get; }
    public string dataFolder { get; private set; } = "";
    public MapData data { get; private set; } = null!;
    public MapView view { get; set; } = null!;
    public FrameActionManager frameActionManager { get; } = new();

    /// <summary>Creates models that can wait, as many per frame as there is time for.</summary>
    public ModelLoadingTaskManager loadingTaskManager { get; } = new();

    public GameMessageQueue messageQueue { get; } = new();
    public TransformTable? transformTable { get; private set; }

    /// <summary>
    /// Whether the map is open for editing. In that case only <see cref="SetEditorLookAtPosition"/> changes the <see cref="viewport"/>, not
    /// the camera, and new templates have all levels for which files exist, regardless of the map's file.
    /// </summary>
    public bool isEditorMap { get; set; }

    /// <summary>If false, every layer except plugins keeps its current level of detail.</summary>
    public bool enableLOD { get; set; } = true;

    /// <summary>The area in which objects are shown: the visible area plus a margin.</summary>
    public Rect viewport { get; private set; }

    /// <summary>The area of the ground that the camera sees.</summary>
    public Rect originalViewport { get; private set; }

    public float mapWidth => data.mapWidth;
    public float mapHeight => data.mapHeight;
    public Vector3 center => new(mapWidth / 2, 0, mapHeight / 2);
    public Vector3 viewCenter => data.viewCenter;

    /// <summary>Null for a map without grass.</summary>
    public DetailSprites? detailSprites { get; private set; }

    public MapCameras camera => view.camera;
    public SceneObject? root => view.root.Alive;
    public int objectCount => objectManager.Count;

    /// <summary>Returns a new negative id each time, for objects that have none in the map's file.</summary>
    public int nextCustomObjectID => data.nextCustomObjectID;

    /// <summary>The terrain, which is one of these three layers. Null if the map has none.</summary>
    public MapLayerBase? activeBlendTerrainLayer =>
        (MapLayerBase?)tileBlockTerrainLayer ?? (MapLayerBase?)simpleBlendTerrainLayer ?? blendTerrainLayer;

    public BlendTerrainLayer? blendTerrainLayer => LayerOf<BlendTerrainLayer>();
    public LODLayer? lodLayer => LayerOf<LODLayer>();
    public SimpleBlendTerrainLayer? simpleBlendTerrainLayer => LayerOf<SimpleBlendTerrainLayer>();
    public TileBlockTerrainLayer? tileBlockTerrainLayer => LayerOf<TileBlockTerrainLayer>();
    public GridModelLayer? frontLayer => LayerOf<GridModelLayer>();
    public GridModelLayer2? decorationLayer => LayerOf<GridModelLayer2>();
    public DynamicObjectLayer? dynamicObjectLayer => LayerOf<DynamicObjectLayer>();
    public SplitFogLayer? splitFogLayer => LayerOf<SplitFogLayer>();
    public RuntimeRegionLayer? regionLayer => LayerOf<RuntimeRegionLayer>();
    public RuntimeRegionColorLayer? regionColorLayer => LayerOf<RuntimeRegionColorLayer>();
    public CityTerritoryLayer? cityTerritoryLayer => LayerOf<CityTerritoryLayer>();
    public RiverLayer? riverLayer => LayerOf<RiverLayer>();
    public SplineLayer? splineLayer => LayerOf<SplineLayer>();
    public CircleBorderLayer? circleBorderLayer => LayerOf<CircleBorderLayer>();

    public void Update()
    {
        UpdateViewport();
        loadingTaskManager.Update();
        objectManager.Update();
        if (!isEditorMap) CrossfadeModel.UpdateAll(MapCameraMgr.currentCameraHeight);
        cullManager.UpdateViewport(originalViewport);
    }

    public void LateUpdate()
    {
        frameActionManager.Update();
        detailSprites?.Update();
    }

    /// <summary>Also sets <see cref="currentMap"/> to null, even if that was a different map.</summary>
    public void Unload()
    {
        // Layers and objects access the current map while they are being destroyed.
        currentMap = this;

        detailSprites?.OnDestroy();
        detailSprites = null;
        for (int i = mapLayers.Count - 1; i >= 0; i--) mapLayers[i].Unload();
        frameActionManager.OnDestroy();
        loadingTaskManager.OnDestroy();
        cullManager?.OnDestroy();
        CrossfadeModel.Clear();
        data?.OnDestroy();
        view?.OnDestroy();
        objectManager.OnDestroy();

        currentMap = null;
    }

    /// <summary>Changes the size of the map, but not of its layers.</summary>
    public void SetSize(float newWidth, float newHeight) => data.Resize(newWidth, newHeight);

    public void AddObject(BaseObject obj) => objectManager.AddObject(obj);
    public void RemoveObject(int id) => objectManager.RemoveObject(id);
    public BaseObject? FindObject(int objectID) => objectManager.FindObject(objectID);
    public void DestroyObject(int objectID) => objectManager.DestroyObject(objectID);
    public void DestroyObject(BaseObject? obj) => objectManager.DestroyObject(obj);
    public void BroadcastMessage(GameMessage msg) => messageQueue.BroadcastGameMessage(msg);

    public ModelTemplate? FindModelTemplate(string templatePath) => data.modelTemplateManager.FindModelTemplate(templatePath);
    public ModelTemplate? GetEntityModelTemplate(int objectDataID) => data.modelTemplateManager.GetEntityModelTemplate(objectDataID);

    public ModelTemplate? GetOrCreateModelTemplate(int objectDataID, string? templatePath, bool tileModelTemplate, bool preload) =>
        data.GetOrCreateModelTemplate(objectDataID, templatePath, tileModelTemplate, preload);

    /// <summary>Whether the pool contains an object of this template.</summary>
    public bool HasCachedObject(string templatePath) => view.reusableSceneObjectPool.HasCache(templatePath);

    public MapObjectView? GetMapObjectView(int id) =>
        mapLayers.Select(layer => (layer.GetLayerView() as MapObjectLayerView)?.GetObjectView(id)).FirstOrDefault(view => view != null);

    /// <summary>Returns null if the object isn't shown.</summary>
    public SceneObject? GetMapObjectSceneObject(int id) => GetMapObjectView(id)?.model?.sceneObject.Alive;

    /// <inheritdoc cref="CullManager.RegisterCircle"/>
    public long RegisterCullObject(
        float radius, float centerX, float centerZ, Action<long, object?, bool> visibilityChangeCallback, object? customParam,
        out bool isVisible) =>
        cullManager.RegisterCircle(radius, centerX, centerZ, visibilityChangeCallback, customParam, out isVisible);

    /// <inheritdoc cref="CullManager.UnregisterCullObject"/>
    public bool UnregisterCullObject(long id) => cullManager.UnregisterCullObject(id);

    public static bool IsCullObjectVisible(float radius, float centerX, float centerZ) =>
        CullManager.IsCircleVisible(radius, centerX, centerZ);

    public int AddFrameActionQueue(string debugName) => frameActionManager.AddQueue(debugName);

    public void AddFrameAction(int queueIndex, FrameAction action, bool addFirst) =>
        frameActionManager.AddAction(queueIndex, action, addFirst);

    public void AddFrameActions(int queueIndex, List<FrameAction> actions, bool addFirst) =>
        frameActionManager.AddActions(queueIndex, actions, addFirst);

    public bool RemoveFrameAction(int queueIndex, long key) => frameActionManager.RemoveAction(queueIndex, key);
    public bool RemoveFrameActionsOfType(int queueIndex, FrameActionType type) => frameActionManager.RemoveActionsOfType(queueIndex, type);
    public bool HasAction(int queueIndex, long key) => frameActionManager.HasAction(queueIndex, key);
    public FrameAction? FindAction(int queueIndex, long key) => frameActionManager.FindAction(queueIndex, key);
    public LinkedListNode<FrameAction>? FindActionPos(int queueIndex, long key) => frameActionManager.FindActionPos(queueIndex, key);
    public void PromoteFrameAction(int queueIndex, LinkedListNode<FrameAction> pos) => frameActionManager.PromoteAction(queueIndex, pos);

    public void InsertFrameAction(int queueIndex, LinkedListNode<FrameAction> pos, FrameAction action) =>
        frameActionManager.InsertFrameAction(queueIndex, pos, action);

    public void OnMapLayerLODChanged(string mapLayerName, int currentLOD) => MapLayerLODChangeEvent?.Invoke(mapLayerName, currentLOD);

    public void OnAddMapObject(IMapObjectData added) => MapObjectAddEvent?.Invoke(added);
    public void OnMapObjectLODChange(MapObjectView shown) => MapObjectLODChangeEvent?.Invoke(shown);

    public void OnMapSceneObjectLoaded(MapLayerData layerData, int objectID, SceneObject? sceneObject) =>
        MapObjectLoadEvent?.Invoke(layerData, objectID, sceneObject);

    public void OnMapSceneObjectUnloaded(MapLayerData layerData, int objectID, SceneObject? sceneObject) =>
        MapObjectUnloadEvent?.Invoke(layerData, objectID, sceneObject);

    public void LoadDetailSprites() => detailSprites = DetailSprites.Load(
        MapCoreDef.GetDetailSpriteObjectPath(dataFolder), MapCoreDef.GetDetailSpriteSpawnPointFilePath(dataFolder),
        MapModule.configResDirectory + "keep_decoration_size.asset");

    /// <summary>Whether a circle touches an obstacle or leaves the map.</summary>
    public bool IsIntersectedWithObstacles(float centerX, float centerZ, float radius) =>
        data.localObstacleManager.IsIntersectedWithObstacles(centerX, centerZ, radius)
        || data.globalObstacleManager.IsIntersectedWithObstacles(centerX, centerZ, radius);

    public void StartInitNavigation(string navDataPath) => Nav.NavigationManager.StartInitNavigation(navDataPath, mapWidth, mapHeight);
    public void WaitInitNavigation() => Nav.NavigationManager.WaitInitNavigation();

    /// <summary>
    /// Finds the path between two points, including both. It is empty if there is none, or if the navigation data isn't ready yet.
    /// </summary>
    public void FindPath(Vector3 start, Vector3 end, List<Vector3> path) =>
        Nav.NavigationManager.FindPath(start - origin, end - origin, path, origin);

    public void SetRegionState(int regionID, bool enable) => Nav.NavigationManager.SetRegionState(regionID, enable);
    public bool GetRegionState(int regionID) => Nav.NavigationManager.GetRegionState(regionID);
    public int GetNavMeshRegionID(Vector3 pos) => Nav.NavigationManager.GetNavMeshRegionID(pos);
    public List<int>? GetNavMeshRegionIDs(Vector3 center, float radius) => Nav.NavigationManager.GetNavMeshRegionIDs(center, radius);

    /// <summary>Returns the id of the region at this position, or 0 if there is none.</summary>
    public int GetRegionID(Vector3 pos) => data.gridRegionSetting?.GetRegionID(pos) ?? 0;

    /// <summary>
    /// Fills the list with the regions in the square around the circle. On a map without regions, the list stays unchanged.
    /// </summary>
    public void GetIntersectedRegions(Vector3 center, float radius, List<int> intersectedRegionIDs) =>
        data.gridRegionSetting?.GetIntersectedRegions(center, radius, intersectedRegionIDs);

    public bool IsObstacleGrid(int x, int y) => data.globalObstacleManager.IsCollidedWithObstacle(x, y);

    /// <summary>Returns 0 on a map without terrain heights.</summary>
    public float GetTerrainHeightAtPos(float x, float z) => data.useTerrainHeight ? blendTerrainLayer?.GetHeightAtPos(x, z) ?? 0 : 0;
}
