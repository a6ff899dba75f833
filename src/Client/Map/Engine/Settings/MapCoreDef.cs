/*
 * Gathers the fixed names by which the map code finds its files, layers, queues and scene objects,
 * and joins file names to a map's folder. The path methods only build strings and don't check that
 * anything exists. They insert the slash themselves, so the folder is passed without one at its
 * end. A changed file name no longer finds data that was stored under the old name.
 */
namespace Skeln.Map;

/// <summary>The names of the map's files, layers, queues and objects.</summary>
public static partial class MapCoreDef
{
    /// <summary>
    /// Constants are copied into the assemblies that use them, so those have to be rebuilt after a
    /// change here.
    /// </summary>
    public const string MAP_LIST_FILE_PATH = "maplist.bytes";

    // Files and folders in a map's folder.
    public const string MAP_DATA_FILE_NAME = "mapData1.bytes";
    /// <summary>
    /// Contains a subfolder, so code that writes this file needs "Res" to exist below the map's
    /// folder.
    /// </summary>
    public const string MAP_LOD_DATA_FILE_NAME = "Res/terrain_lod_data.bytes";
    public const string MAP_BIG_TILE_DATA_FOLDER_NAME = "BigTiles";
    public const string MAP_TERRAIN_MESH_FOLDER_NAME = "TerrainMesh";
    /// <summary>
    /// Has the same value as MAP_SPLINE_FILE_NAME, and both have to change together to keep naming
    /// one file. GetFullExportedSplineDataFilePath uses this one.
    /// </summary>
    public const string MAP_EXPORTED_SPLINE_DATA_NAME = "Splines.bytes";
    public const string MAP_GENERATED_SPLINE_ASSETS_FOLDER_NAME = "GeneratedSplines";
    /// <summary>
    /// RuntimeRegionColorLayer reads its properties from this file. RUNTIME_REGION_COLOR_LAYER_DATA
    /// repeats the value and has to be kept equal.
    /// </summary>
    public const string MAP_REGION_COLOR_FILE_NAME = "regionColorLayerData.bytes";
    public const string MAP_SPLINE_FILE_NAME = "Splines.bytes";
    public const string MAP_NAV_MESH_DATA_FILE_NAME = "NavMesh1.bytes";
    public const string MAP_DETAIL_OBJECT_SPAWN_POINT_FILE_NAME = "DetailSpawnPoints1.bytes";
    public const string MAP_DETAIL_OBJECT_SPRITES_FILE_NAME = "DetailSprites1.bytes";
    /// <summary>
    /// Lies in the folder of the big tiles, not directly in the map's folder;
    /// GetGridModelLayerHeaderFilePath builds the whole path.
    /// </summary>
    public const string MAP_GRID_MODEL_LAYER2_HEADER_FILE_NAME = "GridModelLayer2Header.bytes";
    public const string MAP_CAMERA_LOOK_AT_AREA_FILE = "CameraLookAtArea.bytes";
    public const string MAP_OPTIMIZED_FRONT_TILE_DATA_FOLDER_NAME = "OptimizedTiles";
    /// <summary>
    /// Already includes its folder, so it is appended to the map's folder and not to the result of
    /// GetOptimizedFrontTileDataFolder.
    /// </summary>
    public const string MAP_OPTIMIZED_FRONT_TILE_DATA_FILE_PATH_NAME = MAP_OPTIMIZED_FRONT_TILE_DATA_FOLDER_NAME
        + "/OptimizedTileData.bytes";
    public const string MAP_RIVER_ASSETS_PATH_NAME = "RiverAssets";
    public const string RIVER_TEMPLATE_MANIFEST_FILE_NAME = "river_templates_manifest.bytes";
    public const string RUNTIME_REGION_COLOR_LAYER_DATA = "regionColorLayerData.bytes";

    // Layers.
    public const string MAP_LAYER_NODE_GROUND = "LayerGround";
    /// <summary>
    /// Names of layers are compared as plain text, so a new one must differ from the others in this
    /// group.
    /// </summary>
    public const string MAP_LAYER_NODE_FRONT = "LayerFront";
    public const string MAP_LAYER_NODE_DYNAMIC = "LayerDynamicObject";
    public const string MAP_LAYER_NODE_DECORATION = "LayerDecoration";
    public const string MAP_LAYER_NODE_CITY_TERRITORY = "LayerCityTerritory";
    public const string MAP_LAYER_NODE_RAILWAY = "LayerRailway";
    public const string MAP_LAYER_NODE_SPLINE = "LayerSpline";
    public const string MAP_LAYER_NODE_SPLIT_FOG = "LayerSplitFog";
    public const string MAP_LAYER_NODE_LOD = "LayerLOD";
    public const string MAP_LAYER_NODE_CIRCLE_BORDER = "LayerCircleBorder";
    public const string MAP_LAYER_NODE_TERRITORY = "LayerTerritory";
    public const string MAP_LAYER_NODE_REGION = "LayerRegion";
    public const string MAP_LAYER_NODE_REGION_COLOR = "LayerRegionColor";
    public const string MAP_LAYER_NODE_RUNTIME_RIVER = "LayerRiver";

    // Queues of work that is spread over frames.
    public const string MAP_TERRAIN_TILE_QUEUE = "terrain tile queue";
    /// <summary>
    /// The text identifies the queue, so code that adds work and code that runs it should both use
    /// the constant.
    /// </summary>
    public const string MAP_FRONT_TILE_QUEUE = "front tile queue";
    public const string MAP_FRONT_TILE_OVERLAPE_CHECK_QUEUE = "front tile overlap check queue";
    public const string MAP_UPDATE_TILE_OBJECT_QUEUE = "update tile object queue";

    public const string MAP_ROOT_NAME = "MapRoot";
    public const string MAP_CAMERA_NAME = "MapCamera";
    public const string MAP_LAYER_NAME = "MapLayer";
    public const string DUMMY_OBJECT_NAME = "_Dummy";
    /// <summary>
    /// GetGroundTileVariationName searches for this text, but the regular expressions beside it
    /// spell out "_lod" themselves. A change has to be made in both places.
    /// </summary>
    public const string MAP_TEMPLATE_LOD_PREFIX = "_lod";

    /// <summary>
    /// For the folder "maps/a" this gives "maps/a/mapData1.bytes".
    /// </summary>
    public static string GetFullMapDataFilePath(string folder) => $"{folder}/{MAP_DATA_FILE_NAME}";
    public static string GetFullGetBigTileDataFolderPath(string folder) => $"{folder}/{MAP_BIG_TILE_DATA_FOLDER_NAME}";

    /// <summary>
    /// Coordinates are written without padding: tile 3, 12 of "maps/a" is
    /// "maps/a/BigTiles/tile_3_12.bytes". Writers and readers must pass x and y in the same order.
    /// </summary>
    public static string GetBigTileDataPath(string folder, int tileX, int tileY) =>
        $"{GetFullGetBigTileDataFolderPath(folder)}/tile_{tileX}_{tileY}.bytes";

    /// <summary>
    /// A single file beside those of the separate tiles, and its name can't clash with theirs,
    /// which start with "tile_".
    /// </summary>
    public static string GetMapBigTileDataPath(string folder) => $"{GetFullGetBigTileDataFolderPath(folder)}/all_tiles.bytes";

    public static string GetGridModelLayerHeaderFilePath(string folder) =>
        $"{GetFullGetBigTileDataFolderPath(folder)}/{MAP_GRID_MODEL_LAYER2_HEADER_FILE_NAME}";

    /// <summary>
    /// Mind the capital M in the file name, which counts on file systems that distinguish case.
    /// </summary>
    public static string GetTerrainMeshPath(string folder, int x, int y) =>
        $"{folder}/{MAP_TERRAIN_MESH_FOLDER_NAME}/terrain_Mesh_{x}_{y}.asset";

    public static string GetFullExportedSplineDataFilePath(string folder) => $"{folder}/{MAP_EXPORTED_SPLINE_DATA_NAME}";
    public static string GetGeneratedSplineAssetFolderPath(string folder) => $"{folder}/{MAP_GENERATED_SPLINE_ASSETS_FOLDER_NAME}";
    public static string GetOptimizedFrontTileDataFolder(string folder) => $"{folder}/{MAP_OPTIMIZED_FRONT_TILE_DATA_FOLDER_NAME}";
    /// <summary>
    /// Gives "maps/a/OptimizedTiles/OptimizedTileData.bytes" for "maps/a", a file within
    /// GetOptimizedFrontTileDataFolder.
    /// </summary>
    public static string GetOptimizedFrontTileDataPath(string folder) => $"{folder}/{MAP_OPTIMIZED_FRONT_TILE_DATA_FILE_PATH_NAME}";
    public static string GetDetailSpriteObjectPath(string folder) => $"{folder}/{MAP_DETAIL_OBJECT_SPRITES_FILE_NAME}";
    public static string GetDetailSpriteSpawnPointFilePath(string folder) => $"{folder}/{MAP_DETAIL_OBJECT_SPAWN_POINT_FILE_NAME}";
    public static string GetNavMeshDataFilePath(string folder) => $"{folder}/{MAP_NAV_MESH_DATA_FILE_NAME}";
    public static string GetRiverAssetsFolderPath(string folder) => $"{folder}/{MAP_RIVER_ASSETS_PATH_NAME}";
    public static string GetCameraLookAtAreaDataPath(string folder) => $"{folder}/{MAP_CAMERA_LOOK_AT_AREA_FILE}";
    /// <summary>
    /// The manifest is placed directly in the given folder, not in the one that
    /// GetRiverAssetsFolderPath returns.
    /// </summary>
    public static string GetRiverTemplateManifestFilePath(string folder) => $"{folder}/{RIVER_TEMPLATE_MANIFEST_FILE_NAME}";
}
