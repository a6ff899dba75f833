using Cfg.G;
using Cfg.H;

namespace cspb;

/// <summary>A fortress or a flag: two messages with the same fields.</summary>
public interface ITerritoryBuilding
{
    int cfgID { get; }
    Rectangle land { get; }
    long id { get; }
    Coord coord { get; }
    long leaderID { get; }
    UnifyPlayerHead head { get; }
    FortState state { get; set; }
    double speed { get; }
    double progress { get; }
    long endTs { get; }
    long lastTs { get; }
    long buildTs { get; }
    int armor { get; }
    List<long> troops { get; }
}

public static class TerritoryBuilding
{
    extension(ITerritoryBuilding building)
    {
        public CUnionTerritory? Cfg => CH<CUnionTerritory>.I(building.cfgID);

        /// <summary>Whether the building isn't finished and nobody is working on it.</summary>
        public bool IsPlanned => building is { state: FortStateNormal, buildTs: 0 };

        /// <summary>The fraction of its durability that remained at the time in <see cref="ITerritoryBuilding.lastTs"/>.</summary>
        public float ArmorVal => building.Cfg is { Durability: > 0 } row ? (float)building.armor / row.Durability : 0;

        public string? ModelPath => Models.PathOf(building.Cfg?.MapAsset);
        public bool ShowFireEffect => building.state == FortStateBeAttacking;
        public bool ShowRepairingEffect => building.state == FortStateRepairing;
        public bool ShowBuildEffect => building.state == FortStateBuilding;
        public bool CanAttack => !building.IsPlanned;
    }
}

public partial class FortInfo : ITerritoryBuilding;

public partial class FlagInfo : ITerritoryBuilding;

/// <summary>A wrapper for an entity's current fortress or flag. Until it has one, all values are those of an empty record.</summary>
public sealed class BuildingInfoWrap : ITerritoryBuilding
{
    ITerritoryBuilding? wrapped;

    public FortInfo? FortInfo => wrapped as FortInfo;
    public FlagInfo? FlagInfo => wrapped as FlagInfo;
    public Vector3 pos => coord?.WorldPosition ?? Vector3.Zero;

    /// <summary>Unlike the records themselves, the wrapper always allows an attack.</summary>
    public bool CanAttack => true;

    public FortState state { get => Shown.state; set => Shown.state = value; }
    public int cfgID => Shown.cfgID;
    public Rectangle land => Shown.land;
    public long id => Shown.id;
    public Coord coord => Shown.coord;
    public long leaderID => Shown.leaderID;
    public UnifyPlayerHead head => Shown.head;
    public double speed => Shown.speed;
    public double progress => Shown.progress;
    public long endTs => Shown.endTs;
    public long lastTs => Shown.lastTs;
    public long buildTs => Shown.buildTs;
    public int armor => Shown.armor;
    public List<long> troops => Shown.troops;

    ITerritoryBuilding Shown => wrapped ?? new FortInfo();

    /// <summary>Null has no effect.</summary>
    public void SetData(ITerritoryBuilding? building) => wrapped = building ?? wrapped;
}
