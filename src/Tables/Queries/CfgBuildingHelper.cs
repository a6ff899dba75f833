using Logic;

namespace Cfg.Helper;

/// <summary>Finds rows of buildings by type and level.</summary>
public static class CfgBuildingHelper
{
    const int LevelsPerKind = 100;

    public static int GetBuildingID(int buildingId, int level) => buildingId * LevelsPerKind + level;

    /// <summary>Returns the building type of a row id.</summary>
    public static int GetBuildingType(int buildingID) => buildingID / LevelsPerKind;

    public static CBuilding? GetBuildingConfig(int buildingId, int level) => CH<CBuilding>.I(GetBuildingID(buildingId, level));

    /// <summary>Returns the size in cells of the city grid. The row must exist.</summary>
    public static (int X, int Z) GetBuildingSize(int buildingId, int level)
    {
        var size = TableSet.Current.Get<CBuilding>(GetBuildingID(buildingId, level)).Size;
        return (size.X, size.Z);
    }

    /// <summary>Returns the first row of each building type.</summary>
    public static Dictionary<int, CBuilding> GetAllBuildings() =>
        CH<CBuilding>.RawList().DistinctBy(row => row.BuildingId).ToDictionary(row => row.BuildingId);

    public static List<int> GetAllBuildingIds() => [.. GetAllBuildings().Keys];

    public static BuildingBuildCategory BuildingBuildCategoryFromString(string category) => category switch
    {
        "military" => BuildingBuildCategory.Military,
        "economy" => BuildingBuildCategory.Economy,
        "decoration" => BuildingBuildCategory.Decoration,
        _ => BuildingBuildCategory.Unknown,
    };

    public static int GetBuildingCollisionClass(int buildingConfigId) => GetBuildingConfig(buildingConfigId, 1)?.CollisionClass ?? 1;

    public static int GetBuildingPathFindingClass(int buildingConfigId) => GetBuildingConfig(buildingConfigId, 1)?.PathFindingClass ?? 1;
}
