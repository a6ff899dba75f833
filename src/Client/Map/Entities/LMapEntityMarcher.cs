namespace Logic;

/// <summary>What players send out. Tells who sets out, fights and leaves the map.</summary>
public abstract class LMapEntityMarcher(MapUnitType type) : LMapEntityModule(type)
{
    readonly OrderedDictionary<long, EntityInfo> marchers = [];

    protected IReadOnlyDictionary<long, EntityInfo> Marchers => marchers;

    public override void DeleteEntity(List<long> ids)
    {
        base.DeleteEntity(ids);
        EventMgr.FireEvent(TEventType.TroopDelete, ids);
    }

    /// <summary>Takes a record, and tells of somebody new.</summary>
    /// <returns>The record before; null for somebody new.</returns>
    protected EntityInfo? Keep(EntityInfo entity)
    {
        var before = marchers.GetValueOrDefault(entity.ID);
        marchers[entity.ID] = entity;
        if (before == null) EventMgr.FireEvent(TEventType.TroopCreated, entity.ID);
        return before;
    }

    /// <summary>Tells that a fight has begun or ended. Once it is over, only the record before still says against whom it was.</summary>
    protected static void TellOfFight(EntityInfo troop, EntityInfo? before)
    {
        bool isInBattle = troop.IsInBattle();
        bool wasInBattle = before?.IsInBattle() == true;
        if (isInBattle && !wasInBattle)
            EventMgr.FireEvent(TEventType.EntityEnterBattle, troop.ID, troop.TargetId());
        if (!isInBattle && wasInBattle)
            EventMgr.FireEvent(TEventType.EntityExitBattle, troop.ID, before!.TargetId());
    }

    protected override void Forget(long id) => marchers.Remove(id);
}
