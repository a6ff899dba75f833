using Cfg.Helper;

namespace Logic;

/// <summary>Makes the buildings that the client follows: only the base hall and the wall, whatever else a server may report.</summary>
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
