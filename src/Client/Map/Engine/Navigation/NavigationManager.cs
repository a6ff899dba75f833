namespace Skeln.Map.Nav;

using Skeln.Map.Geo;

/// <summary>
/// Finds paths when the map is shown alone; marches get theirs from the tables. The walkable ground is prepared on a background thread.
/// Until that is done, or if the file is damaged, there are no paths.
/// </summary>
public static class NavigationManager
{
    static Task<(NaviMgr Ways, NavMeshRegions Regions)?>? build;

    /// <summary>Null until the walkable ground has been prepared.</summary>
    public static NaviMgr? activeNavigationManager => BuildResult?.Ways;

    static (NaviMgr Ways, NavMeshRegions Regions)? BuildResult =>
        build is { IsCompletedSuccessfully: true } done ? done.Result : null;

    /// <summary>Starts preparing the walkable ground, unless that is in progress or done. After a failure, it can be tried again.</summary>
    public static void StartInitNavigation(string navDataPath, float mapWidth, float mapHeight)
    {
        bool isUnderWay = build is { IsCompleted: false };
        if (isUnderWay || activeNavigationManager != null) return;

        if (MapModuleResourceMgr.ReadOnce(navDataPath) is { } file)
            build = Task.Run(() => Create(navDataPath, file, Utils.F2I(mapWidth), Utils.F2I(mapHeight)));
        else
            Log.Error($"CreateFromBinary {navDataPath} failed!");
    }

    public static void WaitInitNavigation() => build?.Wait();

    public static void UninitNavigation() => build = null;

    /// <summary>Fills the list with the path, if there is one. Start and end are relative to the origin, the path isn't.</summary>
    public static void FindPath(Vector3 localStart, Vector3 localEnd, List<Vector3> path, Vector3 origin)
    {
        path.Clear();
        if (activeNavigationManager is not { } navigator) return;

        foreach (var place in navigator.Route(GeoUtils.Vector3ToCoord(localStart), GeoUtils.Vector3ToCoord(localEnd)))
            path.Add(GeoUtils.CoordToVector3(place) + origin);
    }

    public static void SetRegionState(int regionID, bool enable) => activeNavigationManager?.SetRegionState(regionID, enable);
    public static bool GetRegionState(int regionID) => activeNavigationManager?.GetRegionState(regionID) ?? true;
    public static int GetNavMeshRegionID(Vector3 pos) => BuildResult?.Regions.GetIntersectedRegionID(pos.X, pos.Z) ?? 0;

    public static List<int>? GetNavMeshRegionIDs(Vector3 center, float radius) =>
        BuildResult?.Regions.GetIntersectedRegionIDs(center.X, center.Z, radius);

    static (NaviMgr, NavMeshRegions)? Create(string path, byte[] file, int width, int height)
    {
        try
        {
            var mesh = MeshCfg.CreateMeshCfg(path, file);
            return (NaviMgr.Create(width, height, mesh), new(mesh, new(Utils.I2F(width), Utils.I2F(height))));
        }
        catch (Exception broken)
        {
            Log.Error($"CreateFromBinary {path} failed! {broken.Message}");
            return null;
        }
    }
}
