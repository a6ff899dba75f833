using Cfg.G;
using Cfg.H;
using Skeln;

namespace cspb;

/// <summary>A building that alliances fight over. One alliance may own it while another is capturing it.</summary>
public interface IContestedBuilding
{
    OwnerInfo? owner { get; }
    UnionSimpleInfo? currOccupy { get; }
    long occupyEndTs { get; }
}

public partial class CentralCityInfo : IContestedBuilding
{
    public CUnionWarBuilding? BuildingCfg => CH<CUnionWarBuilding>.I(buildingID);
    public string? ModelPath => Models.PathOf(BuildingCfg?.Model);
    public string? IconPath => Models.PathOf(BuildingCfg?.Icon);
    public int Level => BuildingCfg?.Level ?? 0;

    /// <summary>Gold per millisecond.</summary>
    public float BaseProduce => BuildingCfg?.Yield.FirstOrDefault()?.Val ?? 0;

    /// <inheritdoc cref="BaseProduce"/>
    public float Produce => BaseProduce;

    /// <summary>In whole world units.</summary>
    public (int X, int Y) Pos => coord.Units;

    public bool SurplusIsOpen => leftOpenTime > 0;

    public float GetSpeedUp(CCityTroop cityTroop) => (float)cityTroop.speed;

    /// <param name="rank">The troop's rank, starting at 1. If it isn't in the list, the last rank with a bonus.</param>
    public CCityTroop? GetTroopInfoFromId(long id, out int rank)
    {
        int index = id < 1 ? -1 : troops.FindIndex(troop => troop?.troopID == id);
        rank = index < 0 ? Game.Config.MetaConfig.UnionWarGatherRankSpeedUp.Length : index + 1;
        return troops.ElementAtOrDefault(index);
    }
}

/// <summary>The throne or one of its towers.</summary>
public interface IThroneBuilding : IContestedBuilding
{
    CKingWarBuilding? BuildingCfg { get; }
}

public static class ThroneBuilding
{
    extension(IThroneBuilding building)
    {
        public string? ModelPath => Models.PathOf(building.BuildingCfg?.Model);
        public string? IconPath => Models.PathOf(building.BuildingCfg?.Icon);

        internal Vector3? Place => building.BuildingCfg is { } row ? new(row.CoordX, 0, row.CoordY) : null;
    }
}

public partial class ThroneCityInfo : IThroneBuilding
{
    public CKingWarBuilding? BuildingCfg => CH<CKingWarBuilding>.I(cfgID);

    /// <summary>A point near the centre of the map if the building has no row.</summary>
    public Vector3 Pos => this.Place ?? new(3500, 0, 3500);

    public bool IsHaveAllianceOccupy => owner is { ID: > 0 };
    public bool IsHaveAllianceOccupying => currOccupy is { unionID: > 0 };
    public bool IsHaveKing => king is { ID: > 0 };
    public bool IsCanChangePrepareTime => actStatus is ThroneActStatusPrepare or ThroneActStatusBattleAfter;
}

public partial class ThroneTowerInfo : IThroneBuilding
{
    public CKingWarBuilding? BuildingCfg => CH<CKingWarBuilding>.I(cfgID);
    public Vector3 Pos => this.Place ?? Vector3.Zero;
}

public partial class AltarInfo
{
    /// <summary>Logs an error if there is no row.</summary>
    public CUnionWarBuilding? BuildingCfg
    {
        get
        {
            var unit = CH<CRandomMapUnit>.I(cfgID);
            if (unit?.Building is { } building) return building;

            if (unit == null)
                D.Error("CRandomMapUnit is null! cfgID={0}", cfgID);
            else
                D.Error("CUnionWarBuilding is null! cfgID={0}", unit.BuildingId);
            return null;
        }
    }
}

/// <summary>An altar that the client creates from the table of random map units.</summary>
public sealed class ClientAltarInfo
{
    public const int MarchAltar = 2001;
    public const int StaminaAltar = 2002;
    public const int GatherAltar = 2003;
    public const int GoldAltar = 2004;
    public const int StoneAltar = 2005;

    public CRandomMapUnit? Config { get; set; }

    /// <summary>The alliance that owns it.</summary>
    public UnionSimpleInfo? union { get; set; }

    /// <summary>Logs an error if there is no row.</summary>
    public CUnionWarBuilding? BuildingCfg
    {
        get
        {
            if (Config?.Building is { } building) return building;

            if (Config == null)
                D.Error("CRandomMapUnit cfg is null");
            else
                D.Error("CUnionWarBuilding is null BuildingId={0},CRandomMapUnitId={1}", Config.BuildingId, Config.Id);
            return null;
        }
    }

    public string? ModelPath => Models.PathOf(BuildingCfg?.Model);

    public string IconPath => BuildingCfg?.Id switch
    {
        MarchAltar => "Marchingspeed-1",
        StaminaAltar => "Powerrecover-1",
        GatherAltar => "Collectrecover-1",
        GoldAltar => "Gold-1",
        StoneAltar => "Stone-1",
        _ => "",
    };
}
