namespace Skeln.Map;

/// <summary>
/// The game's interface to the world map. Loads and updates the map and its layers, and passes the camera's view on to them.
/// </summary>
public static partial class MapMgr
{
    /// <summary>Width of the whole world, in units. A server may only use the middle of it.</summary>
    internal const int WorldSize = 7200;

    /// <summary>The layers other than plugins, in the order of their updates.</summary>
    static readonly (string Name, Func<string, SceneObject, MapLayer> Create)[] layerList =
    [
        (MapCoreDef.MAP_LAYER_NODE_GROUND, (name, root) => new MapLayerGround(name, root)),
        (MapCoreDef.MAP_LAYER_NODE_LOD, (name, root) => new MapLayerLOD(name, root)),
        (MapCoreDef.MAP_LAYER_NODE_FRONT, (name, root) => new MapLayerFront(name, root)),
        (MapCoreDef.MAP_LAYER_NODE_DECORATION, (name, root) => new MapLayerDecoration(name, root)),
        (MapCoreDef.MAP_LAYER_NODE_DYNAMIC, (name, root) => new MapLayerDynamicObject(name, root)),
        (MapCoreDef.MAP_LAYER_NODE_RUNTIME_RIVER, (name, root) => new MapLayerRiver(name, root)),
        (MapCoreDef.MAP_LAYER_NODE_SPLINE, (name, root) => new MapLayerSpline(name, root)),
        (MapCoreDef.MAP_LAYER_NODE_CIRCLE_BORDER, (name, root) => new MapLayerCircleBorder(name, root)),
        (MapCoreDef.MAP_LAYER_NODE_TERRITORY, (name, root) => new MapLayerTerritory(name, root)),
        ("LayerCloud", (name, root) => new MapLayerCloud(name, root)),
    ];

    static readonly OrderedDictionary<string, MapLayer> layerMap = [];
    static Action<Vector2>? mapSizeAction;

    /// <summary>Fired with the new zoom. Can be subscribed to before a map has been loaded.</summary>
    public static event Action<float>? ZoomChangeEvent;

    /// <summary>Fired with the map's new level of detail and the camera height.</summary>
    public static event Action<int, float>? MapLODChangeEvent;

    /// <summary>Fired with the name of a layer and its new level of detail.</summary>
    public static event Action<string, int>? MapLayerLODChangeEvent;

    /// <inheritdoc cref="Map.MapObjectLoadEvent"/>
    public static event Action<MapLayerData, int, SceneObject?>? MapObjectLoadEvent;

    /// <summary>Parent of the camera and the layers. It isn't destroyed when the scene changes.</summary>
    public static SceneObject? MapRoot { get; private set; }

    /// <summary>Width of the square in the middle of the world that the game uses. Must be set before calling <see cref="Init"/>.</summary>
    public static int MapSize { get; set; } = WorldSize;

    /// <summary>Start and end of that square, on both axes.</summary>
    public static int MinSize { get; private set; }

    /// <inheritdoc cref="MinSize"/>
    public static int MaxSize { get; private set; }

    public static void Init()
    {
        if (MapConfig.CreateFromFile(MapDef.MAP_CONFIG_RES, new MapResourceMgrImpl(), new MapTouchManagerProxy()) is not { } config)
        {
            Log.Error($"There is no world map: {MapDef.MAP_CONFIG_RES} is missing.");
            return;
        }

        MapModule.Init(config);
        CreateMapRootObject();
        MapCameraMgr.Init(MapRoot!.Child(MapCoreDef.MAP_CAMERA_NAME));
        MinSize = WorldSize / 2 - MapSize / 2;
        MaxSize = WorldSize / 2 + MapSize / 2;
        MapCameraMgr.SetCameraMoveLookAtRange(MinSize, MinSize, MaxSize, MaxSize);
        RawMapMgr.Init();
        EventMgr.RegisterEvent(TEventType.MapZoomReleased, () => MapCameraMgr.EnableCameraZoom(true), nameof(MapMgr));
    }

    public static void DeInit()
    {
        MapRoot.Alive?.Destroy();
        MapRoot = null;
        MapCameraMgr.Uninit();
        EventMgr.UnregisterEvent(nameof(MapMgr));
    }

    /// <returns>False if the map can't be loaded, or if there is no camera.</returns>
    public static bool LoadMap(string mapName, float initX, float initY)
    {
        if (MapCameraRoot == null || MapManager.LoadMap(mapName) is not { } map) return false;

        LoadLayers(map);
        float height = MapCameraRoot.Transform.Position.Y;
        SetLookAtPosition(initX, initY, height);
        SetZoom(map.CalculateCameraZoom(height));
        TouchManager.RegisterTouch();
        SubscribeToMap(map);
        NotifyMapSize(map);
        foreach (var layer in layerMap.Values) layer.OnCurrentMapChange();
        return true;
    }

    public static void UnloadMap()
    {
        foreach (var layer in layerMap.Values) layer.Unload();
        layerMap.Clear();
        if (Map.currentMap is { } map) MapManager.UnloadMap(map.name);
        TouchManager.UnRegisterTouch();
    }

    public static void UnloadAllMaps()
    {
        UnloadMap();
        MapManager.UnloadAllMaps();
    }

    /// <summary>Switches to another map immediately. The previous one is either deactivated or unloaded.</summary>
    public static void LoadAssociateMap(string mapName, bool keepCurrentMap, Vector3 newCameraPos)
    {
        string? before = Map.currentMap?.name;
        if (before != null && !keepCurrentMap) MapManager.UnloadMap(before);
        if (MapManager.LoadMap(mapName) == null) return;

        MapManager.SetCurrentMap(mapName, newCameraPos);
        if (before != null && keepCurrentMap) MapManager.SetMapActive(before, false);
        foreach (var layer in layerMap.Values) layer.OnCurrentMapChange();
    }

    public static void UnloadAssociateMap(string mapName) => MapManager.UnloadMap(mapName);

    public static bool IsLoaded() => Map.currentMap != null;

    /// <summary>Runs every frame while the map is shown. Updates the camera before the layers, so that they use the current view.</summary>
    public static void LateUpdate()
    {
        if (Map.currentMap is not { } map) return;

        RawMapMgr.Update();
        MapCameraMgr.Update();

        // Resizing the window changes the view, even if the camera hasn't moved.
        var before = map.viewport;
        map.Update();
        bool seesOther = map.viewport != before;
        for (int i = 0; i < layerMap.Count; i++)
        {
            var layer = layerMap.GetAt(i).Value;
            layer.DirtyFlag |= seesOther;
            layer.Update();
        }

        map.LateUpdate();
    }

    public static void SetActive(bool v) => MapRoot.Alive?.Active = v;

    public static void SetCameraEnable(bool enable) => MapCameraMgr.MapCamera?.enabled = enable;

    public static void SetLookAtPosition(float posX, float posY, float cameraHeight)
    {
        var center = new Vector3(posX, 0, posY);
        Map.currentMap?.SetLookAtPosition(center);
        foreach (var layer in layerMap.Values) layer.SetLookAtPosition(center);
        if (MapCameraMgr.MapCamera is { } cameras)
            MapCameraRoot!.Transform.Position = cameras.PositionFor(center, cameraHeight);
    }

    public static void SetZoom(float zoomValue)
    {
        if (Map.currentMap is not { } map || MathF.Abs(zoomValue - map.GetZoom()) <= .0001f) return;

        map.SetZoom(zoomValue);
        foreach (var layer in layerMap.Values) layer.SetZoom(zoomValue);
    }

    /// <summary>Returns the map's width and depth. Before a map has been loaded, returns 0 and delays the callback until then.</summary>
    public static Vector2 GetMapSize(Action<Vector2>? callback = null)
    {
        if (Map.currentMap is not { } map)
        {
            mapSizeAction += callback;
            return default;
        }

        var size = new Vector2(map.mapWidth, map.mapHeight);
        callback?.Invoke(size);
        return size;
    }

    /// <summary>Creates the missing layers, and initialises all of them for the new map.</summary>
    static void LoadLayers(Map map)
    {
        var root = MapRoot!.Child(MapCoreDef.MAP_LAYER_NAME);
        foreach (var (name, create) in layerList)
            if (!layerMap.ContainsKey(name)) layerMap[name] = create(name, root);
        foreach (string name in map.data.pluginLayerNames) AddPluginLayer(name, root);

        foreach (var layer in layerMap.Values)
            if (!layer.Load()) Log.Error($"地图Layer加载失败, type = {layer.GetType().Name}");

        root.Active = true;
    }

    static void AddPluginLayer(string name, SceneObject layers)
    {
        if (layerMap.ContainsKey(name)) return;

        if (MapPlugin.GetPluginProxyLayerType(name) is { } type && type.IsSubclassOf(typeof(MapLayer)))
            layerMap[name] = (MapLayer)Activator.CreateInstance(type, name, layers)!;
        else
            Log.Error("Invalid plugin proxy layer type for " + name);
    }

    static void CreateMapRootObject()
    {
        if (MapRoot != null) return;

        MapRoot = ResourceMgr.LoadSceneObject(MapDef.MAP_ROOT_RES)!;
        MapRoot.Name = MapCoreDef.MAP_ROOT_NAME;
        MapRoot.KeepOnLoad();
        MapRoot.Transform.LocalPosition = default;
    }

    static void SubscribeToMap(Map map)
    {
        map.ZoomChangeEvent += zoom =>
        {
            ZoomChangeEvent?.Invoke(zoom);
            EventMgr.FireEvent(TEventType.MapZoomed, zoom);
        };
        map.MapLayerLODChangeEvent += (layer, lod) => MapLayerLODChangeEvent?.Invoke(layer, lod);
        map.MapObjectLoadEvent += (layer, id, shown) => MapObjectLoadEvent?.Invoke(layer, id, shown);
        GetMapLayer<MapLayerLOD>(MapCoreDef.MAP_LAYER_NODE_LOD)!.OnLODChanged += (lod, height) => MapLODChangeEvent?.Invoke(lod, height);
    }

    static void NotifyMapSize(Map map)
    {
        mapSizeAction?.Invoke(new(map.mapWidth, map.mapHeight));
        mapSizeAction = null;
    }
}
