namespace Skeln.Map;

/// <summary>Gives access to the engine's settings. They are zero, false, empty or null before the initialization.</summary>
public static class MapModule
{
    public static MapConfig? mapConfig { get; private set; }

    public static string runtimeMapResDirectory => mapConfig?.runtimeMapResDirectory ?? "";
    public static string configResDirectory => mapConfig?.configResDir ?? "";
    public static string mapListDir => mapConfig?.mapListDir ?? "";
    public static string pluginListFilePath => mapConfig?.pluginList ?? "";
    public static bool useOnly15Template => mapConfig?.useOnly15Template ?? false;
    public static float defaultFrontTileSize => mapConfig?.defaultFrontTileSize ?? 0;
    public static float defaultGroundTileSize => mapConfig?.defaultGroundTileSize ?? 0;
    public static float obstacleGridSize => mapConfig?.obstacleGridSize ?? 0;
    public static string defaultObstacleMaterial => mapConfig?.defaultObstacleMaterial ?? "";
    public static string defaultGroundBakingShader => mapConfig?.defaultGroundBakingShader ?? "";
    public static bool wrongGroundLODOrientation => mapConfig?.wrongGroundLODOrientation ?? false;
    public static bool preloadGroundLayerTile => mapConfig?.preloadGroundLayerTile ?? false;
    public static bool supportGroundHeightChange => mapConfig?.supportGroundHeightChange ?? false;
    public static bool generateRiverMaterial => mapConfig?.generateRiverMaterial ?? false;
    public static bool doNotExportFrontLayerModelTemplates => mapConfig?.doNotExportFrontLayerModelTemplates ?? false;
    public static bool hideWallWhenMainBuildingAtFinalPosition => mapConfig?.hideWallWhenMainBuildingAtFinalPosition ?? false;
    public static long frameActionMaxExecuteTime => mapConfig?.frameActionMaxExecuteTime ?? 0;

    public static List<string>? cameraSettings => mapConfig?.cameraSettingFilePaths;
    public static bool is2DGame => mapConfig?.is2DGame ?? false;
    public static bool cameraClampBorder => mapConfig?.cameraClampBorder ?? false;
    public static bool cameraCheckCircleBorderCollision => mapConfig?.cameraCheckCircleBorderCollision ?? false;
    public static float cameraBorderColliderRadius => mapConfig?.cameraBorderColliderRadius ?? 0;
    public static bool enableCameraCollision => mapConfig?.enableCameraCollision ?? false;
    public static bool enableUpdateClipPlane => mapConfig?.enableUpdateClipPlane ?? false;
    public static bool useNewCameraHeightAutoUpdateAlgorithm => mapConfig?.useNewCameraHeightAutoUpdateAlgorithm ?? false;

    public static void Init(MapConfig config)
    {
        InitEditor(config);
        MapPlugin.LoadPluginList(config.pluginList);
    }

    /// <summary>Like <see cref="Init"/>, but without the plugin layers.</summary>
    public static void InitEditor(MapConfig config)
    {
        mapConfig = config;
        MapModuleResourceMgr.SetResourceManagerImpl(config.resourceManagerImpl);
        MapTouchManager.SetTouchManagerImpl(config.touchManagerImpl);
        BakedAnimationDataManager.Init(config.bakedAnimDataPath);
    }
}
