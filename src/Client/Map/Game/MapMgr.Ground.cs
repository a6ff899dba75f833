namespace Skeln.Map;

// Where one may walk and build.
partial class MapMgr
{
    public static void StartInitNavigation(string navDataPath) => Map.currentMap?.StartInitNavigation(navDataPath);
    public static void WaitInitNavigation() => Map.currentMap?.WaitInitNavigation();

    /// <summary>The path includes both ends. It is empty when there is no way, or the ground isn't ready yet.</summary>
    public static void FindPath(Vector3 start, Vector3 end, List<Vector3> path) => Map.currentMap?.FindPath(start, end, path);

    /// <summary>Opens or closes a land for troops, from the next way on.</summary>
    public static void SetRegionState(int regionID, bool enable) => Map.currentMap?.SetRegionState(regionID, enable);

    public static bool GetRegionState(int regionID) => Map.currentMap?.GetRegionState(regionID) ?? true;
    public static int GetNavMeshRegionID(Vector3 pos) => Map.currentMap?.GetNavMeshRegionID(pos) ?? 0;
    public static List<int>? GetNavMeshRegionIDs(Vector3 center, float radius) => Map.currentMap?.GetNavMeshRegionIDs(center, radius);
    public static int GetRegionID(Vector3 pos) => Map.currentMap!.GetRegionID(pos);

    public static void GetIntersectedRegions(Vector3 center, float radius, List<int> intersectedRegionIDs) =>
        Map.currentMap?.GetIntersectedRegions(center, radius, intersectedRegionIDs);

    /// <summary>
    /// Whether a circle touches ground where nothing may be built, or leaves the map. The server refuses the same places.
    /// </summary>
    public static bool IsIntersectWithObstacle(float centerX, float centerZ, float radius) =>
        Map.currentMap!.IsIntersectedWithObstacles(centerX, centerZ, radius);

    public static bool IsObstacleGrid(int x, int y) => Map.currentMap?.IsObstacleGrid(x, y) ?? false;

    /// <summary>Lays a veil over all blocked ground.</summary>
    public static void ShowObstacles(bool visible)
    {
        var map = Map.currentMap!.data;
        bool hasObstaclesByTile = map.localObstacleManager.templateTileDatas.Count > 0;
        if (hasObstaclesByTile)
            GetMapLayer<MapLayerFront>(MapCoreDef.MAP_LAYER_NODE_FRONT)?.ShowObstacle(visible);
        map.globalObstacleManager.IsGlobalObstaclesVisible = visible;
    }
}
