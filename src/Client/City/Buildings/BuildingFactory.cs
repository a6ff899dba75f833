using Cfg.Helper;

namespace Logic;

/// <summary>
/// Creates the buildings that the client keeps track of: only the base hall and the wall, regardless of what else a server reports.
/// </summary>
public static class BuildingFactory
{
    public static LBuildingBase? NewBuilding(Building record)
    {
        if (CfgBuildingHelper.GetBuildingConfig(record.configID, 1)?.Type != (int)BuildingType.Normal)
            return null;

        return record.configID switch
        {
            CfgBuildingId.BaseHall => new LBuildingGuildhall(record),
            CfgBuildingId.Wall => new LBuildingWall(record),
            _ => null,
        };
    }
}
