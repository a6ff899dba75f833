namespace Skeln.Map;

/// <summary>Updates all clusters. Must be called once per frame.</summary>
public static class BuildingLODManagerController
{
    public static void Update(bool forceUpdate)
    {
        if (Map.currentMap is not { } map) return;

        BuildingLODManagerUpdateDataCache.Update();
        CityLODManager.UpdateAllCities(forceUpdate, map.viewport);
        ResourceBuildingLODManager.UpdateAllCities(forceUpdate, map.viewport);
    }
}
