/*
 * Keeps the list of known maps and the maps that are loaded, both for the whole program. LoadMap
 * reads the list when it is first needed, finds the entry for the name, imports the map file and
 * lets Build create the layers. Only a map that was built completely is registered, announced and
 * given its camera settings. SetCurrentMap then switches between registered maps, and the unload
 * methods remove them.
 */
using Skeln.Map.config;

namespace Skeln.Map;

/// <summary>Loads and unloads maps by their names in the map list.</summary>
public static class MapManager
{
    /// <summary>
    /// Holds factories instead of layers, so that each map gets instances of its own. The terrain
    /// layers aren't here because LayerFor picks them by the type of their record.
    /// </summary>
    static readonly Dictionary<string, Func<MapLayerBase>> layerList = new()
    {
        [MapCoreDef.MAP_LAYER_NODE_LOD] = () => new LODLayer(),
        [MapCoreDef.MAP_LAYER_NODE_FRONT] = () => new GridModelLayer(),
        [MapCoreDef.MAP_LAYER_NODE_DECORATION] = () => new GridModelLayer2(),
        [MapCoreDef.MAP_LAYER_NODE_DYNAMIC] = () => new DynamicObjectLayer(),
        [MapCoreDef.MAP_LAYER_NODE_RUNTIME_RIVER] = () => new RiverLayer(),
        [MapCoreDef.MAP_LAYER_NODE_CIRCLE_BORDER] = () => new CircleBorderLayer(),
        [MapCoreDef.MAP_LAYER_NODE_RAILWAY] = () => new RailwayLayer(),
        [MapCoreDef.MAP_LAYER_NODE_SPLIT_FOG] = () => new SplitFogLayer(),
        [MapCoreDef.MAP_LAYER_NODE_REGION] = () => new RuntimeRegionLayer(),
        [MapCoreDef.MAP_LAYER_NODE_REGION_COLOR] = () => new RuntimeRegionColorLayer(),
        [MapCoreDef.MAP_LAYER_NODE_CITY_TERRITORY] = () => new CityTerritoryLayer(),
    };

    /// <summary>
    /// The maps that were built without an error, by their names in the map list.
    /// </summary>
    static readonly Dictionary<string, Map> maps = [];
    /// <summary>
    /// An empty list stands for "not read yet" and makes LoadMap read the file.
    /// </summary>
    static MapSettings mapSettings = new([], null);

    /// <summary>Fired when a map and all its layers have been loaded.</summary>
    public static event Action? loadMapEvent;

    /// <summary>
    /// Fired by UnloadMap while the map is still registered, so handlers can find it. UnloadAllMaps
    /// and a failed load don't fire it.
    /// </summary>
    public static event Action? unloadMapEvent;

    /// <summary>
    /// Returns the map with this name or, without a name, the active map of the list, and loads it if necessary. Logs an error and returns
    /// null if that fails.
    /// </summary>
    /// <exception cref="FormatException">The map list is damaged.</exception>
    public static Map? LoadMap(string? mapName)
    {
        // Runs outside the try block below, so the exception for a damaged list reaches the caller
        // instead of being logged.
        if (mapSettings.maps.Count == 0)
            LoadSetting($"{MapModule.mapListDir}/{MapCoreDef.MAP_LIST_FILE_PATH}");

        string? name = string.IsNullOrEmpty(mapName) ? mapSettings.activeMapName : mapName;
        if (string.IsNullOrEmpty(name))
        {
            Log.Error("LoadMap failed! Invalid map name");
            return null;
        }

        // A map that is already loaded is returned as it is: no event is fired and the camera
        // settings aren't applied again.
        if (FindMap(name) is { } loaded) return loaded;

        if (GetSetting(name) is not { } setting)
        {
            Log.Error($"LoadMap failed! The map list has no map \"{name}\".");
            return null;
        }

        if (MapBinaryImporterManager.Load(MapCoreDef.GetFullMapDataFilePath(setting.dataFileFolder)) is not { } records)
            return null;

        var map = new Map(name, setting.origin);
        try
        {
            Build(map, records, setting);
        }
        catch (Exception broken)
        {
            Log.Error($"Load Map Failed: {setting.dataFileFolder}: {broken.Message}");
            // The error may have come after some layers were loaded, so Unload has to cope with a
            // half-built map. The map isn't registered yet and needs no removal.
            map.Unload();
            return null;
        }
        finally
        {
            // The records serve only to build the map, so they are released after success and
            // failure alike.
            records.OnDestroy();
        }

        // Registered before the event, so that handlers can find the map by name. The camera
        // settings follow only after the handlers have run.
        maps[name] = map;
        loadMapEvent?.Invoke();
        ApplyMapSetting(setting);
        return map;
    }

    /// <summary>Does nothing if the map isn't loaded. Otherwise, there is no current map afterwards, even if it was another one.</summary>
    public static void UnloadMap(string mapName)
    {
        if (FindMap(mapName) is not { } map) return;

        unloadMapEvent?.Invoke();
        map.Unload();
        maps.Remove(mapName);
    }

    /// <summary>
    /// The map list is kept, so a later LoadMap doesn't read it again.
    /// </summary>
    public static void UnloadAllMaps()
    {
        foreach (var map in maps.Values) map.Unload();
        maps.Clear();
        Map.currentMap = null;
    }

    public static Map? FindMap(string mapName) => maps.GetValueOrDefault(mapName);

    /// <summary>
    /// Returns the zero vector for an unknown name, and also before LoadMap has read the list,
    /// because this doesn't read it.
    /// </summary>
    public static Vector3 GetMapOrigin(string mapName) => GetSetting(mapName)?.origin ?? default;

    public static void SetMapActive(string mapName, bool active) => FindMap(mapName)?.SetActive(active);

    /// <summary>Switches to another loaded map.</summary>
    public static void SetCurrentMap(string mapName, Vector3 cameraPosition)
    {
        // A loaded map has an entry, since LoadMap takes its name from the list and the list is
        // replaced only while it is empty.
        if (FindMap(mapName) is not { } map || GetSetting(mapName) is not { } setting) return;

        Map.currentMap = map;
        map.SetActive(true);
        ApplyMapSetting(setting);
        // Comes last, when the new map's camera setting and clamp flags are in place.
        MapCameraMgr.MoveCameraToTargetInstantly(cameraPosition);
    }

    static void Build(Map map, GridwrightData records, MapSetting setting)
    {
        // Must come first: the map was created with just a name and an origin, and the plugin
        // names read from its data below come from these records.
        map.Load(records, MapCameraMgr.MapCamera!, viewCenter: default, viewport: default);
        // Layers load in the order of the file. A record with an unknown name is skipped without a
        // message.
        foreach (var record in records.map.mapLayers) LayerFor(record)?.Load(record, setting);
        // Added to every map and not listed in the file, hence no record.
        new SplineLayer().Load(null, setting);
        map.LoadDetailSprites();
        // Names without a usable plugin class give null and are skipped.
        foreach (string name in map.data.pluginLayerNames) MapPlugin.CreatePluginLayer(name)?.LoadGameData();

        map.data.lookAtAreaClamp = CameraClampInRegion.Load(MapCoreDef.GetCameraLookAtAreaDataPath(map.dataFolder));
    }

    /// <summary>Returns null for an unknown name.</summary>
    static MapLayerBase? LayerFor(config.MapLayerData record) => record switch
    {
        // Three types of terrain share the same name.
        config.BlendTerrainLayerData => new BlendTerrainLayer(),
        config.SimpleBlendTerrainLayerData => new SimpleBlendTerrainLayer(),
        config.TileBlockTerrainLayerData => new TileBlockTerrainLayer(),
        _ => layerList.GetValueOrDefault(record.name)?.Invoke(),
    };

    static void ApplyMapSetting(MapSetting setting)
    {
        MapCameraMgr.SetActiveCameraSetting(setting.defaultCameraSetting);
        MapCameraMgr.clampBorder = setting.clampBorder;
        MapCameraMgr.enableUpdateClipPlane = setting.updateClipPlane;
    }

    static void LoadSetting(string filePath)
    {
        // Without the file the list stays empty, so LoadMap logs an error and returns null.
        if (MapModuleResourceMgr.ReadOnce(filePath) is not { } file) return;

        var list = JsonHelper.ParseObject(file);
        if (list.GetValueOrDefault("maps") is not List<object?> maps)
            throw new FormatException($"{filePath} lacks the list \"maps\".");

        // All entries are converted before the list is replaced, so an entry that throws leaves
        // the old list in place.
        List<MapSetting> settings = [.. maps.Cast<Dictionary<string, object?>>().Select(MapSetting.From)];
        mapSettings = new(settings, JsonHelper.ReadString(list, "active_map", null));
    }

    /// <summary>
    /// If two entries share a name, the first one wins. Upper and lower case differ.
    /// </summary>
    static MapSetting? GetSetting(string mapName) => mapSettings.maps.Find(map => map.mapName == mapName);

    sealed record MapSettings(List<MapSetting> maps, string? activeMapName);

    /// <summary>An entry of the map list.</summary>
    public sealed record MapSetting(
        string mapName, string dataFileFolder, Vector3 origin, string defaultCameraSetting, bool loadAtStartup, bool clampBorder,
        bool updateClipPlane)
    {
        /// <summary>
        /// The last argument of each call is the fallback. For the two camera flags it is the
        /// module's value at the moment the list is read.
        /// </summary>
        public static MapSetting From(Dictionary<string, object?> json) => new(
            JsonHelper.ReadString(json, "name", "") ?? "",
            JsonHelper.ReadString(json, "file_folder", "") ?? "",
            JsonHelper.ReadVector3(json, "origin", default),
            JsonHelper.ReadString(json, "default_camera_setting", "") ?? "",
            JsonHelper.ReadBoolean(json, "load_at_startup", true),
            JsonHelper.ReadBoolean(json, "camera_clamp_border", MapModule.cameraClampBorder),
            JsonHelper.ReadBoolean(json, "enable_update_clip_plane", MapModule.enableUpdateClipPlane));
    }
}
