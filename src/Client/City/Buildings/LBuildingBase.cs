using Cfg.Helper;

namespace Logic;

public enum BuildingState { Invalid = -1, Normal, Building, Upgrading, Removing }

/// <summary>Data needed to draw a building of any player's city.</summary>
public sealed record BuildingDisplayInfo(
    long OwnerId, long Id, int CfgId, CBuilding? Cfg, int PosId, int Level, BuildingState Operation, CMRect PosRect)
{
    public int DisplayKey => Cfg?.DisplayKey ?? 0;
}

/// <summary>A building of the player's city as reported by the server, with the row of its type and level.</summary>
public class LBuildingBase
{
    public LBuildingBase(Building record) => UpdateInfo(record);

    public long Id { get; private set; }

    /// <summary>One of <see cref="CfgBuildingId"/>.</summary>
    public int ConfigID { get; private set; }

    public int Level { get; private set; }

    public BuildingState Operation { get; private set; }

    /// <summary>Null if the tables lack it.</summary>
    public CBuilding? BuildCfg { get; private set; }

    /// <summary>The cells that the building occupies.</summary>
    public CMRect PosRect { get; private set; }

    public string Name => BuildCfg?.Name ?? "";

    public string Describe => BuildCfg?.Description ?? "";

    public bool IsBusy => Operation == BuildingState.Upgrading;

    public bool IsMaxLevel => Level >= (BuildCfg?.MaxLvl ?? 0);

    /// <summary>True if its kind has more than one level.</summary>
    public bool IsEnabledUpgrade => CfgBuildingHelper.GetBuildingConfig(ConfigID, 2) != null;

    /// <summary>Construction time in seconds, including the player's bonus; 0 without a row.</summary>
    public long BuildCostTime => GetBuildingBuildCostTime(ConfigID, Level);

    /// <inheritdoc cref="BuildCostTime"/>
    public long UpgradeCostTime => GetBuildingBuildCostTime(ConfigID, Level + 1);

    public bool IsEnoughUnlockOrUpgradeRes => BuildCfg?.CostAsset.TrueForAll(PlayerAssetsMgr.I.EasyCheckCostRess) != false;

    /// <summary>
    /// Level of the base hall that the building requires; -1 if there is no requirement, and 0 if the building has no row.
    /// </summary>
    public int GetUnlockBaseLv()
    {
        if (BuildCfg == null) return 0;

        var baseHall = BuildCfg.Requirement?.Args.Find(need => need is { Typ: "building", Id: CfgBuildingId.BaseHall });
        return baseHall?.Val ?? -1;
    }

    public static long GetBuildingBuildCostTime(int kind, int level) =>
        CfgBuildingHelper.GetBuildingConfig(kind, level) is { } row
            ? (long)BuffMgr.I.GetAttrResult(BuffProperty.bp_building_upgrade, row.CostTime)
            : 0;

    public void UpdateInfo(Building record)
    {
        Id = record.ID;
        ConfigID = record.configID;
        Level = record.level;
        Operation = (BuildingState)record.operation;
        BuildCfg = CfgBuildingHelper.GetBuildingConfig(ConfigID, Level);
        if (BuildCfg == null) D.Error("Get buildingInfo failed!");
        if (record.position == null) D.Error("data.position is null.");
        UpdatePosition(record.position ?? new());
    }

    public void UpdatePosition(BuildingVirtualPosition place) => PosRect = RectOf(place, BuildCfg);

    /// <summary>Called at logout. Subclasses must unregister their message handlers here.</summary>
    public virtual void Destroy() { }

    internal static CMRect RectOf(BuildingVirtualPosition place, CBuilding? row) =>
        new(place.x, place.z, row?.Size.X ?? 0, row?.Size.Z ?? 0);
}

public sealed class LBuildingGuildhall(Building record) : LBuildingBase(record);
