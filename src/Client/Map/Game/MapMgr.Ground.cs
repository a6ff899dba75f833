namespace Skeln.Map;

// Pathfinding, regions and obstacles.
partial class MapMgr
{
    public static void StartInitNavigation(string navDataPath) => Map.currentMap?.StartInitNavigation(navDataPath);
    public static void WaitInitNavigation() => Map.currentMap?.WaitInitNavigation();

    /// <summary>Finds a path, which includes both ends. Empty if there is none or the navigation data hasn't been loaded yet.</summary>
    public static void FindPath(Vector3 start, Vector3 end, List<Vector3> path) => Map.currentMap?.FindPath(start, end, path);

    /// <summary>Opens or closes a region for <see cref="FindPath"/>, which marches don't use.</summary>
    public static void SetRegionState(int regionID, bool enable) => Map.currentMap?.SetRegionState(regionID, enable);

    public static bool GetRegionState(int regionID) => Map.currentMap?.GetRegionState(regionID) ?? true;
    public static int GetNavMeshRegionID(Vector3 pos) => Map.currentMap?.GetNavMeshRegionID(pos) ?? 0;
    public static List<int>? GetNavMeshRegionIDs(Vector3 center, float radius) => Map.currentMap?.GetNavMeshRegionIDs(center, radius);
    public static int GetRegionID(Vector3 pos) => Map.currentMap!.GetRegionID(pos);

    public static void GetIntersectedRegions(Vector3 center, float radius, List<int> intersectedRegionIDs) =>
        Map.currentMap?.GetIntersectedRegions(center, radius, intersectedRegionIDs);

    /// <summary>Whether a circle overlaps an area where building is blocked, or extends beyond the map.</summary>
    public static bool IsIntersectWithObstacle(float centerX, float centerZ, float radius) =>
        Map.currentMap!.IsIntersectedWithObstacles(centerX, centerZ, radius);

    public static bool IsObstacleGrid(int x, int y) => Map.currentMap?.IsObstacleGrid(x, y) ?? false;

    /// <summary>Shows or hides the blocked areas.</summary>
    public static void ShowObstacles(bool visible)
    {
        var map = Map.currentMap!.data;
        bool hasObstaclesByTile = map.localObstacleManager.templateTileDatas.Count > 0;
        if (hasObstaclesByTile)
            GetMapLayer<MapLayerFront>(MapCoreDef.MAP_LAYER_NODE_FRONT)?.ShowObstacle(visible);
        map.globalObstacleManager.IsGlobalObstaclesVisible = visible;
    }
}
