/*
 * Turns the engine's JSON settings file into read-only properties. CreateFromFile loads the bytes,
 * has JsonHelper parse them and passes the dictionary to the constructor, where the property
 * initializers read their keys one after the other. Required, Text and the Read methods differ in
 * what they do about a missing or unsuitable value. The first exception ends the construction, so
 * there is never a partly filled object. Later changes to the file have no effect on an existing
 * instance.
 */
using static Skeln.Map.JsonHelper;

namespace Skeln.Map;

/// <summary>The settings of the engine, as stored in its file. Keys without a default are required, except "camera_settings".</summary>
public sealed class MapConfig(IReadOnlyDictionary<string, object?> json, IMapResourceMgr resources, IMapTouchManager touches)
{
    /// <summary>
    /// The two services are handed through from the constructor and aren't part of the JSON data.
    /// </summary>
    public IMapResourceMgr resourceManagerImpl => resources;
    public IMapTouchManager touchManagerImpl => touches;

    /// <summary>
    /// The key must exist, but a value that isn't a text passes as "". The same holds for the other
    /// properties read with Required.
    /// </summary>
    public string runtimeMapResDirectory { get; } = Required(json, "map_dir");

    /// <summary>Must end with a slash, because file names are simply appended.</summary>
    public string configResDir { get; } = Required(json, "config_dir");

    public string intuitiveZoomConfigFilePath { get; } = Required(json, "intuitive_zoom_file");
    /// <summary>
    /// The key must exist, yet an unknown word isn't an error: it gives CreateLandNavigationMesh.
    /// "gate" gives CreateClosedAreaAndGateNavMesh.
    /// </summary>
    public NavigationCreateMode defaultNavmeshCreationMode { get; } = MapCoreDef.GetNavigationMode(Required(json, "navigation_mode"));
    /// <summary>
    /// Has its own lookup, because the same word means something else here: "island_ocean" gives
    /// obstacles, not a navigation mesh. Other words give CreateLandObstacles.
    /// </summary>
    public NavigationCreateMode defaultGlobalObstacleCreationMode { get; } =
        MapCoreDef.GetObstacleMode(Required(json, "global_obstacle_mode"));
    /// <summary>
    /// The default applies to a missing key only. A key that is present with the value null gives
    /// false, even where the default is true, as here.
    /// </summary>
    public bool useOnly15Template { get; } = ReadBoolean(json, "use_15_ground_template", true);
    public bool useTemplateOutline { get; } = ReadBoolean(json, "use_template_outline", false);
    /// <summary>
    /// Numbers may also be written as text, because Convert parses strings. A null value gives 0
    /// instead of 180, while a list or an object throws a FormatException.
    /// </summary>
    public float defaultFrontTileSize { get; } = ReadFloat(json, "front_tile_size", 180);
    public float defaultGroundTileSize { get; } = ReadFloat(json, "ground_tile_size", 180);
    public float defaultNPCRegionSize { get; } = ReadFloat(json, "npc_region_size", 180);
    public float defaultSplitFogTileSize { get; } = ReadFloat(json, "split_fog_tile_size", 180);
    public bool displayRailwayLayer { get; } = ReadBoolean(json, "display_railway_layer", false);
    public bool displayCircleBorderLayer { get; } = ReadBoolean(json, "display_circle_border_layer", false);
    public bool cameraClampBorder { get; } = ReadBoolean(json, "camera_clamp_border", false);
    public bool cameraCheckCircleBorderCollision { get; } = ReadBoolean(json, "camera_check_circle_border_collision", false);
    public float cameraBorderColliderRadius { get; } = ReadFloat(json, "camera_border_collider_radius", 3670);
    public bool showHorde { get; } = ReadBoolean(json, "show_horde", false);
    public bool useNewCameraHeightAutoUpdateAlgorithm { get; } = ReadBoolean(json, "use_new_camera_height_auto_update_algorithm", false);
    /// <summary>
    /// Stays 0 unless the file sets it, so code that divides by this size has to check it first.
    /// </summary>
    public float obstacleGridSize { get; } = ReadFloat(json, "obstacle_grid_size", 0);
    public bool showDiziFunction { get; } = ReadBoolean(json, "show_dizi_function", false);

    /// <summary>File names in the config folder, without extension. The first is initially active.</summary>
    public List<string>? cameraSettingFilePaths { get; } = ReadStringList(json, "camera_settings");

    /// <summary>
    /// On unless the file turns it off, unlike the other camera switches above, which are off by
    /// default.
    /// </summary>
    public bool enableCameraCollision { get; } = ReadBoolean(json, "enable_camera_collision", true);
    public string defaultGroundBakingShader { get; } = Required(json, "ground_baking_shader");
    public string defaultObstacleMaterial { get; } = Required(json, "obstacle_material");
    public string brushFolderPath { get; } = Required(json, "brush_folder");
    public bool useFakeTemplate { get; } = ReadBoolean(json, "use_fake_template", true);
    /// <summary>
    /// A missing key gives "unit", but a value that isn't a text gives "".
    /// </summary>
    public string intuitiveConfigUnitName { get; } = Text(json, "intuitive_zoom_unit_name", "unit");
    public string groundTileMakerDefaultRuntimeAssetFolder { get; } = Text(json, "ground_tile_maker_default_runtime_asset_folder");
    public string groundTileMakerDefaultEditorAssetFolder { get; } = Text(json, "ground_tile_maker_default_editor_asset_folder");
    /// <summary>
    /// Fractions are rounded, with halves going to the even number: 180.5 becomes 180 and 181.5
    /// becomes 182. The text "180.5" throws instead, because text must hold a whole number.
    /// </summary>
    public int groundTileMakerDefaultTileSize { get; } = ReadInt(json, "ground_tile_maker_default_tile_size", 180);
    public int groundTileMakerDefaultMaskTextureSize { get; } = ReadInt(json, "ground_tile_maker_default_mask_texture_size", 512);
    public string groundTileMakerDefaultMaskTextureName { get; } = Text(json, "ground_tile_maker_default_mask_texture_name");
    public bool groundTileMakerDefaultInitChannelData { get; } = ReadBoolean(json, "ground_tile_maker_default_init_channel_data", false);
    public bool groundTileMakerDefaultNormalizeColor { get; } = ReadBoolean(json, "ground_tile_maker_default_normalize_color", false);
    public string groundTileMakerDefaultMaterialPath { get; } = Text(json, "ground_tile_maker_default_material_path");

    /// <summary>Milliseconds per frame for queued actions.</summary>
    public int frameActionMaxExecuteTime { get; } = ReadInt(json, "frame_action_max_execute_time", 3);

    public bool doNotExportFrontLayerModelTemplates { get; } = ReadBoolean(json, "do_not_export_front_layer_model_templates", false);
    /// <summary>
    /// Like the other optional texts without a default of their own, this is "" rather than null
    /// when the key is missing, so test for "" and not for null.
    /// </summary>
    public string mapListDir { get; } = Text(json, "map_list_dir");
    public string bakedAnimDataPath { get; } = Text(json, "baked_anim_data_path");
    public string groundTileAtlasInfoDir { get; } = Text(json, "ground_tile_atlas_dir");
    public string defaultTerritoryMaterialPath { get; } = Text(json, "default_territory_material_path");
    public bool enableUpdateClipPlane { get; } = ReadBoolean(json, "enable_update_clip_plane", true);
    public bool is2DGame { get; } = ReadBoolean(json, "2d_game", false);
    public string projectName { get; } = Text(json, "project");
    public bool useMapLargeTileForDecorationLayer { get; } = ReadBoolean(json, "use_one_big_tile_for_decoration_layer", true);
    public bool wrongGroundLODOrientation { get; } = ReadBoolean(json, "wrong_ground_lod_orientation", true);
    public bool preloadGroundLayerTile { get; } = ReadBoolean(json, "preload_ground_layer_tile", false);
    /// <summary>
    /// "_MainTex" stands in for a missing key only; an empty text in the file is kept as "".
    /// </summary>
    public string defaultGroundBakingShaderTexturePropertyName { get; } = Text(
        json, "ground_baking_shader_texture_property_name", "_MainTex");
    public string pluginList { get; } = Text(json, "plugin_list");
    public bool useNewConfigFormat { get; } = ReadBoolean(json, "use_new_config_format", false);
    public bool hideWallWhenMainBuildingAtFinalPosition { get; } = ReadBoolean(
        json, "hide_wall_when_main_building_at_final_position", true);
    public bool generateRiverMaterial { get; } = ReadBoolean(json, "generate_river_material", true);
    public string rotatedUVMeshPath { get; } = Text(json, "rotated_uv_mesh_path");
    public bool supportGroundHeightChange { get; } = ReadBoolean(json, "support_ground_height_change", true);
    public bool useCameraShakeByDistance { get; } = ReadBoolean(json, "use_camera_shake_by_distance", false);
    public bool enableResizeMap { get; } = ReadBoolean(json, "enable_resize_map", false);

    /// <summary>Null if the file is missing.</summary>
    /// <exception cref="FormatException">The file isn't a JSON object, a required key is missing, or a value is invalid.</exception>
    public static MapConfig? CreateFromFile(string configFilePath, IMapResourceMgr resourceManager, IMapTouchManager touchManager)
    {
        byte[]? bytes = resourceManager.LoadTextBytes(configFilePath);
        // IMapResourceMgr demands this call after each read, even of a missing file. It comes
        // before the parsing, so an exception there can't skip it.
        resourceManager.UnloadText(configFilePath);
        // A missing file gives null, but a file with unusable content throws, so callers have to
        // handle both.
        return bytes == null ? null : new(ParseObject(bytes), resourceManager, touchManager);
    }

    /// <summary>
    /// Serves the keys that have no sensible default. The exception names the key, so that the file
    /// can be corrected.
    /// </summary>
    static string Required(IReadOnlyDictionary<string, object?> json, string key)
    {
        if (!json.TryGetValue(key, out object? value)) throw new FormatException($"The map's settings lack \"{key}\".");

        // Only the absence of the key is an error. With "map_dir": 5 or "map_dir": null the result
        // is "".
        return value as string ?? "";
    }

    /// <summary>
    /// ReadString returns null for a value that isn't a text, and this becomes "" here, not the
    /// other text. Callers thus never get null.
    /// </summary>
    static string Text(IReadOnlyDictionary<string, object?> json, string key, string other = "") => ReadString(json, key, other) ?? "";
}

/// <summary>
/// One type serves two settings: GetNavigationMode yields the navigation meshes and GetObstacleMode
/// the obstacles.
/// </summary>
public enum NavigationCreateMode
{
    /// <summary>
    /// As the first member it has the value 0, so it is also what an unset variable of this type
    /// holds.
    /// </summary>
    CreateLandNavigationMesh,
    CreateIslandAndOceanNavigationMesh,
    CreateIslandNavigationMesh,
    CreateIslandAndOceanObstacles,
    CreateLandObstacles,
    CreateClosedAreaAndGateNavMesh,
    /// <summary>
    /// Neither GetNavigationMode nor GetObstacleMode yields this member or FindPath, so the
    /// settings file can't select them.
    /// </summary>
    CreateIslandClosedAreaNavigationMesh,
    FindPath,
}
