namespace Logic;

/// <summary>The client's data and rules for one type of map entity. Exists as long as the entity cache.</summary>
public abstract class LMapEntityModule(MapUnitType type)
{
    public MapUnitType Type => type;

    /// <summary>Called once, when the map starts.</summary>
    public virtual void Init() { }

    public virtual void DeInit()
    {
        EventMgr.UnregisterEvent(this);
        MessageMgr.UnregisterMsg(this);
    }

    /// <summary>Called when an entity has been added or changed.</summary>
    public virtual void UpdateEntity(EntityInfo entity) => EventMgr.FireEvent(TEventType.EntityUpdate, entity);

    public virtual void OnUnitDetailAck(UnitDetailAck answer) { }

    /// <summary>Returns the ids of entities that can be removed after leaving the view. Removes the module's data about them.</summary>
    public virtual List<long> ProcessEntityOutOfView(List<long> ids)
    {
        var released = ids.FindAll(id => LMapEntityManager.I.GetEntityInfo(id) is { } entity && CanLeave(entity));
        released.ForEach(OnEntityRemoved);
        return released;
    }

    /// <summary>Removes the module's own data about deleted entities. Their records are still in the cache.</summary>
    public virtual void DeleteEntity(List<long> ids) => ids.ForEach(OnEntityRemoved);

    /// <summary>The radius of the occupied ground, in whole units.</summary>
    public virtual int GetOccupyRadius(EntityInfo entity) => 0;

    /// <summary>The collision radius from the table; 0 if there is none.</summary>
    public virtual float GetBlockRadius(EntityInfo entity) => 0;

    protected virtual bool CanLeave(EntityInfo entity) => true;

    /// <summary>Removes the module's own data about an entity.</summary>
    protected virtual void OnEntityRemoved(long id) { }
}

/// <summary>A building or place on the map. Its table row contains a name and a description.</summary>
public abstract class LMapEntityPlace(MapUnitType type) : LMapEntityModule(type)
{
    public string GetLcName(long id) => LocalizationMgr.Get(RowOf(id).Name ?? "");

    public string GetLcDesc(long id) => LocalizationMgr.Get(RowOf(id).Desc ?? "");

    public sealed override int GetOccupyRadius(EntityInfo entity) => RowOf(entity).Occupied / 1000;

    /// <summary>Returns the text keys of the name and description, and the occupied radius in thousandths of a unit.</summary>
    protected abstract (string? Name, string? Desc, int Occupied) RowOf(EntityInfo entity);

    (string? Name, string? Desc, int Occupied) RowOf(long id) =>
        LMapEntityManager.I.GetEntityInfo(id) is { } entity ? RowOf(entity) : default;
}
