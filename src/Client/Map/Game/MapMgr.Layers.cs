namespace Skeln.Map;

// The layers that the map is made of: which there are, and what is asked of each.
partial class MapMgr
{
    /// <summary>The layers that a map can have, in the order of their updates.</summary>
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

    public static T? GetMapLayer<T>(string layerName) where T : MapLayer => layerMap.GetValueOrDefault(layerName) as T;
    public static void SetLayerVisible(string mapLayerName, bool visible) =>
        layerMap.GetValueOrDefault(mapLayerName)?.LayerEnable = visible;
    public static bool IsLayerVisible(string mapLayerName) => layerMap.GetValueOrDefault(mapLayerName)?.LayerEnable ?? false;

    /// <summary>A layer without levels gives the whole part of the zoom.</summary>
    public static int GetMapLayerCurrentLOD(string layerName) => layerMap.GetValueOrDefault(layerName)?.GetCurrentLOD() switch
    {
        null => 0,
        -1 => (int)GetZoom(),
        { } lod => lod,
    };

    public static int GetLODFromCameraHeight(float cameraHeight) =>
        GetMapLayer<MapLayerLOD>(MapCoreDef.MAP_LAYER_NODE_LOD)?.GetLODFromCameraHeight(cameraHeight) ?? 0;

    public static void EnableGroundLayerLODSwitchTransition(bool enable) => Ground?.EnableLODSwitchTransition(enable);

    public static void LODSwitchCameraToHeight(Vector3 viewCenter, float targetCameraHeight) =>
        Ground?.LODSwitchCameraToHeight(targetCameraHeight, viewCenter);

    /// <summary>Sets who accompanies the change to the parchment and back.</summary>
    public static void SetGroundLayerLODSwitchTransitionHandler(IGroundLayerLODSwitchTransitionHandler? handler) =>
        Ground?.SetLODSwitchTransitionHandler(handler);

    public static void ReplaceTemplate(string oldTemplatePath, string newTemplatePath) =>
        Map.currentMap?.ReplaceModelTemplateTemplate(oldTemplatePath, newTemplatePath);

    /// <summary>Called when something stands in that circle, so that what grows there makes room.</summary>
    public static void OnShowNPC(long npcId, Vector3 center, float radius)
    {
        foreach (var layer in layerMap.Values) layer.OnShowNPC(npcId, center, radius);
        Map.currentMap?.detailSprites?.OnShowNPC(npcId, center.X, center.Z, radius);
    }

    /// <summary>Called when that thing has gone, so that what grew there comes back.</summary>
    public static void OnHideNPC(long npcId)
    {
        foreach (var layer in layerMap.Values) layer.OnHideNPC(npcId);
        Map.currentMap?.detailSprites?.OnHideNPC(npcId);
    }

    static MapLayerGround? Ground => GetMapLayer<MapLayerGround>(MapCoreDef.MAP_LAYER_NODE_GROUND);

    /// <summary>Makes the layers that aren't there yet, and lets all take up the new map.</summary>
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
}
