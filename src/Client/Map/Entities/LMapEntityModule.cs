namespace Logic;

/// <summary>What the client knows of one kind of thing on the map. It lives as long as the entity cache.</summary>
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

    /// <summary>Called when the cache has got a new record or a changed one.</summary>
    public virtual void UpdateEntity(EntityInfo entity) => EventMgr.FireEvent(TEventType.EntityUpdate, entity);

    public virtual void OnUnitDetailAck(UnitDetailAck answer) { }

    /// <summary>Called for things that are out of view. Gives the ids of those that may be forgotten.</summary>
    public virtual List<long> ProcessEntityOutOfView(List<long> ids)
    {
        var released = ids.FindAll(id => LMapEntityManager.I.GetEntityInfo(id) is { } entity && MayLeave(entity));
        released.ForEach(Forget);
        return released;
    }

    /// <summary>Called when the server has removed things.</summary>
    public virtual void DeleteEntity(List<long> ids) => ids.ForEach(Forget);

    /// <summary>The radius in which nothing else may stand, in whole units.</summary>
    public virtual int GetOccupyRadius(EntityInfo entity) => 0;

    /// <summary>The radius that marches go around.</summary>
    public virtual float GetBlockRadius(EntityInfo entity) => 0;

    protected virtual bool MayLeave(EntityInfo entity) => true;

    /// <summary>Drops what the module itself has noted of an entity.</summary>
    protected virtual void Forget(long id) { }
}

/// <summary>Something that stands on the map for all, with a name and a description in its row.</summary>
public abstract class LMapEntityPlace(MapUnitType type) : LMapEntityModule(type)
{
    public string GetLcName(long id) => LocalizationMgr.Get(RowOf(id).Name ?? "");

    public string GetLcDesc(long id) => LocalizationMgr.Get(RowOf(id).Desc ?? "");

    public sealed override int GetOccupyRadius(EntityInfo entity) => RowOf(entity).Occupied / 1000;

    /// <summary>What its row says: the text keys of its name and its description, and the radius that it takes, in thousandths.</summary>
    protected abstract (string? Name, string? Desc, int Occupied) RowOf(EntityInfo entity);

    (string? Name, string? Desc, int Occupied) RowOf(long id) =>
        LMapEntityManager.I.GetEntityInfo(id) is { } entity ? RowOf(entity) : default;
}
