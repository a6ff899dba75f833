namespace Skeln.Map;

/// <summary>Paths and constants of the world map.</summary>
public static class MapDef
{
    public const string MAP_RES_FOLDER = "Assets/Res/map/";
    public const string MAP_CONFIG_RES = MAP_RES_FOLDER + "MapData/mapconfig.bytes";
    public const string MAP_ROOT_RES = MAP_RES_FOLDER + "MapRoot.template";

    /// <summary>A drifting cloud, or its shadow.</summary>
    public const string MAP_CLOUD_RES = MAP_RES_FOLDER + "cloud/cloud_a.template";

    public const int LAYER_SORTING_CLOUD = 1300;

    /// <summary>The map's last level of detail, which shows the parchment.</summary>
    public const int ParchmentLod = 10;

    /// <summary>The parchment: the whole world, shown when the camera is above the highest level of the land.</summary>
    public const string MAP_PAPER_RES = MAP_RES_FOLDER + "PaperLOD/map.template";
}
