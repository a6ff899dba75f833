namespace Logic;

/// <summary>Base class for troops of players. Fires events when one appears, fights or leaves the map.</summary>
public abstract class LMapEntityMarcher(MapUnitType type) : LMapEntityModule(type)
{
    readonly OrderedDictionary<long, EntityInfo> marchers = [];

    protected IReadOnlyDictionary<long, EntityInfo> Marchers => marchers;

    public override void DeleteEntity(List<long> ids)
    {
        base.DeleteEntity(ids);
        EventMgr.FireEvent(TEventType.TroopDelete, ids);
    }

    /// <summary>Stores the record, and fires an event if there was none for this troop.</summary>
    /// <returns>The previous record; null if there was none.</returns>
    protected EntityInfo? Keep(EntityInfo entity)
    {
        var before = marchers.GetValueOrDefault(entity.ID);
        marchers[entity.ID] = entity;
        if (before == null) EventMgr.FireEvent(TEventType.TroopCreated, entity.ID);
        return before;
    }

    /// <summary>Fires an event when a fight has begun or ended. At the end, only the previous record still contains the opponent.</summary>
    protected static void NotifyFight(EntityInfo troop, EntityInfo? before)
    {
        bool isInBattle = troop.IsInBattle();
        bool wasInBattle = before?.IsInBattle() == true;
        if (isInBattle && !wasInBattle)
            EventMgr.FireEvent(TEventType.EntityEnterBattle, troop.ID, troop.TargetId());
        if (!isInBattle && wasInBattle)
            EventMgr.FireEvent(TEventType.EntityExitBattle, troop.ID, before!.TargetId());
    }

    protected override void OnEntityRemoved(long id) => marchers.Remove(id);
}
