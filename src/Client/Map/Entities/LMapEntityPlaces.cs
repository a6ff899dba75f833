namespace Logic;

/// <summary>The places that the player has saved. The client creates their entities, and keeps them regardless of the view.</summary>
public sealed class LMapEntityCoordsFav() : LMapEntityModule(MapUnitPosFav)
{
    protected override bool CanLeave(EntityInfo entity) => false;
}

/// <summary>Places where troops can gather resources.</summary>
public sealed class LMapEntityNpcGather() : LMapEntityPlace(MapUnitNpcGatherable)
{
    /// <summary>The last known troop at each place; 0 if there is none.</summary>
    readonly Dictionary<long, long> troops = [];

    public static NpcGatherInfo? GetNpcGatherInfo(long id) => LMapEntityManager.I.GetEntityInfo(id)?.NpcGather;

    public static CR8Gather? GetNpcGatherCfg(long id) => RowOf(GetNpcGatherInfo(id));

    public override void UpdateEntity(EntityInfo entity)
    {
        long before = troops.GetValueOrDefault(entity.ID);
        long now = Math.Max(0, entity.NpcGather?.troopID ?? 0);
        troops[entity.ID] = now;
        base.UpdateEntity(entity);
        if (now != before) EventMgr.FireEvent(TEventType.EntityResourceTroopChange, now, before);
    }

    protected override (string?, string?, int) RowOf(EntityInfo entity) =>
        RowOf(entity.NpcGather) is { } row ? (row.Name, row.Desc, row.RadiusOccupy) : default;

    /// <summary>Keeps a place where the player is gathering until the record of the player's troop there has arrived.</summary>
    protected override bool CanLeave(EntityInfo entity)
    {
        if (!entity.IsPlayerSelfOwned) return true;

        var troop = LMapEntityManager.I.GetEntityInfo(entity.NpcGather?.troopID ?? 0);
        return troop?.IsPlayerSelfOwned == true;
    }

    protected override void OnEntityRemoved(long id)
    {
        troops.Remove(id);
        EventMgr.FireEvent(TEventType.EntityResourceDelete, id);
    }

    static CR8Gather? RowOf(NpcGatherInfo? point) => point == null ? null : CH<CR8Gather>.I(point.npcGatherID);
}

/// <summary>The buildings that alliances fight over. Those of the player's alliance are kept even when they are out of view.</summary>
public sealed class LMapEntityAllianceWarBuilding() : LMapEntityPlace(MapUnitCentralCity)
{
    /// <summary>Returns the troop's remaining gathering time in milliseconds.</summary>
    /// <param name="produce">Gold per millisecond.</param>
    /// <param name="maxGatherTime">In milliseconds.</param>
    public static long SurplusTroopGatherTime(CCityTroop? troop, float produce, int maxGatherTime)
    {
        if (troop == null || produce <= 0) return 0;

        float gathered = (GameTime.Time - troop.gatherTime) * produce + troop.asset;
        float capacity = MathF.Min(maxGatherTime * produce, MetaConfig.GatherWeightCoeff * troop.load);
        return gathered >= capacity ? 0 : (long)((capacity - gathered) / produce);
    }

    protected override (string?, string?, int) RowOf(EntityInfo entity) =>
        entity.CentralCity?.BuildingCfg is { } row ? (row.Name, row.Desc, row.RadiusOccupy) : default;

    protected override bool CanLeave(EntityInfo entity) =>
        !entity.IsPlayerUnionOwned || LRandomMapBuilding.I.closeServerWarBuilding;

    protected override void OnEntityRemoved(long id) => EventMgr.FireEvent(TEventType.EntityResourceDelete, id);
}

/// <summary>The throne and its towers. They are kept even when they are out of view.</summary>
public abstract class LMapEntityThronePlace(MapUnitType type) : LMapEntityPlace(type)
{
    protected abstract CKingWarBuilding? BuildingOf(EntityInfo entity);

    protected override (string?, string?, int) RowOf(EntityInfo entity) =>
        BuildingOf(entity) is { } row ? (row.Name, row.Desc, row.RadiusOccupy) : default;

    protected override bool CanLeave(EntityInfo entity) => false;

    protected override void OnEntityRemoved(long id) => EventMgr.FireEvent(TEventType.EntityResourceDelete, id);
}

public sealed class LMapEntityThroneWarBuilding() : LMapEntityThronePlace(MapUnitThroneCity)
{
    protected override CKingWarBuilding? BuildingOf(EntityInfo entity) => entity.ThroneCity?.BuildingCfg;
}

public sealed class LMapEntityThroneWarTower() : LMapEntityThronePlace(MapUnitThroneTower)
{
    protected override CKingWarBuilding? BuildingOf(EntityInfo entity) => entity.ThroneTower?.BuildingCfg;
}

/// <summary>The fortresses and flags of alliances.</summary>
public abstract class LMapEntityTerritory(MapUnitType type) : LMapEntityPlace(type)
{
    protected abstract CUnionTerritory? BuildingOf(EntityInfo entity);

    protected override (string?, string?, int) RowOf(EntityInfo entity) =>
        BuildingOf(entity) is { } row ? (row.Name, row.Desc, row.Size) : default;
}

public sealed class LMapEntityAllianceFortress() : LMapEntityTerritory(MapUnitFort)
{
    public override void UpdateEntity(EntityInfo entity)
    {
        if (entity is { IsPlayerUnionOwned: true, FortressInfo: { } fort })
            LAllianceTerritoryBuilding.I.UpdateInfoByEntity(fort);
        base.UpdateEntity(entity);
    }

    protected override CUnionTerritory? BuildingOf(EntityInfo entity) => entity.FortressInfo?.Cfg;
}

public sealed class LMapEntityAllianceFlag() : LMapEntityTerritory(MapUnitFlag)
{
    public override void UpdateEntity(EntityInfo entity)
    {
        if (entity is { IsPlayerUnionOwned: true, FlagInfo: { } flag })
            LAllianceTerritoryBuilding.I.UpdateInfoByEntity(flag);
        base.UpdateEntity(entity);
    }

    protected override CUnionTerritory? BuildingOf(EntityInfo entity) => entity.FlagInfo?.Cfg;
}

/// <summary>Altars. The client creates them from a table, and the server adds which alliance owns them.</summary>
public sealed class LMapEntityAltarBuilding() : LMapEntityPlace(MapUnitAltar)
{
    const int UnknownRadius = 6000;

    public override void UpdateEntity(EntityInfo entity)
    {
        var altar = entity.Altar == null ? entity : LRandomMapBuilding.I.UpdateEntityInfoByServer(entity);
        if (altar != null && LRandomMapBuilding.I.enable) base.UpdateEntity(altar);
    }

    protected override (string?, string?, int) RowOf(EntityInfo entity)
    {
        var row = entity.ClientAltar?.BuildingCfg ?? entity.Altar?.BuildingCfg;
        return row != null ? (row.Name, row.Desc, row.RadiusOccupy) : (null, null, UnknownRadius);
    }
}
