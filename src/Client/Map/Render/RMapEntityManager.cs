using System.Diagnostics;
using Skeln.Map;

namespace Render;

/// <summary>
/// Shows the contents of the entity cache. New and changed entities are distributed over several frames if there are many, to keep the
/// frame rate smooth.
/// </summary>
public sealed class RMapEntityManager : SessionIns<RMapEntityManager>
{
    static readonly TimeSpan entityUpdateTimePerFrame = TimeSpan.FromMilliseconds(2.5);

    const string LeaveEffect = "Assets/q5/Res/Effect/template/Teleport_01.template";

    readonly Queue<long> updatingEntityQueue = [];

    /// <summary>The ids in the queue, to avoid duplicates.</summary>
    readonly HashSet<long> waiting = [];

    readonly OrderedDictionary<MapUnitType, RMapEntityModule> entityModules = [];
    readonly Dictionary<IEntityShowFilter, ShowFilterTypeEnum> entityModuleShowFilterDic = [];

    public void Init()
    {
        entityModules.Add(MapUnitNpcGatherable, new(id => new EntityNpcGather(id)));
        entityModules.Add(MapUnitNpcTroop, new(id => new EntityNpcTroop(id)));
        entityModules.Add(MapUnitPlayerCity, new(id => new EntityCity(id)));
        entityModules.Add(MapUnitPlayerTroop, new(id => new EntityPlayerTroop(id)));
        entityModules.Add(MapUnitRallyTroop, new(id => new EntityRallyTroop(id)));
        entityModules.Add(MapUnitPosFav, new(id => new EntityCoordsFav(id)));
        entityModules.Add(MapUnitFort, new(id => new EntityAllianceFortress(id)));
        entityModules.Add(MapUnitFlag, new(id => new EntityAllianceFlag(id)));
        entityModules.Add(MapUnitCentralCity, new(id => new EntityAllianceWarBuilding(id)));
        entityModules.Add(MapUnitAltar, new(id => new EntityAltarBuilding(id)));
        entityModules.Add(MapUnitThroneCity, new(id => new EntityThroneWarBuilding(id)));
        entityModules.Add(MapUnitThroneTower, new(id => new EntityThroneWarTower(id)));

        EventMgr.RegisterEvent(TEventType.EntityUpdate, OnEntityUpdate, this);
        EventMgr.RegisterEvent(TEventType.EntityOutOfView, DeleteAll, this);
        EventMgr.RegisterEvent(TEventType.EntityDelete, DeleteAll, this);
        EventMgr.RegisterEvent(TEventType.CityTeleportOut, OnCitiesLeave, this);
        MapMgr.ZoomChangeEvent += SetZoom;
        FrameUpdateMgr.RegisterRenderingUpdate(this, Update);
    }

    /// <summary>All entities in the scene, visible or not.</summary>
    public IEnumerable<Entity> Entities => entityModules.Values.SelectMany(module => module.Entities);

    public RMapEntityModule? GetEntityModule(MapUnitType type) => entityModules.GetValueOrDefault(type);

    /// <summary>Also returns null for known entities that are still waiting to be created.</summary>
    public Entity? GetEntity(long id) => ModuleOf(id)?.GetEntity(id);

    /// <summary>Returns the player's own city, or null if it isn't in the scene.</summary>
    public EntityCity? GetOwnerCity() => GetEntity(LPlayer.I.MainCityID) as EntityCity;

    /// <summary>Removes all entities except players' cities and single troops from the map. Each returns with its next update.</summary>
    public void OnDeleteViewEntity()
    {
        var others = Entities.Where(entity => entity.EntityInfo is { PlayerCity: null, PlayerTroop: null });
        DeleteAll([.. others.Select(entity => entity.Id)]);
    }

    public void AddMapEntityShowFilter(EntityInfo? entity, IEntityShowFilter filter)
    {
        var kind = LMapEntityShowFilter.GetShowFilterTypeFromEntity(entity);
        if (kind == ShowFilterTypeEnum.None) return;

        entityModuleShowFilterDic[filter] = kind;
        filter.IsEntityShowFilter = LMapEntityShowFilter.I.GetMapEntityShowFilter((int)kind);
    }

    public void RemoveMapEntityShowFilter(IEntityShowFilter filter) => entityModuleShowFilterDic.Remove(filter);

    /// <summary>Called when the player has shown or hidden a type of entity.</summary>
    public void UpdateMapEntityFilterActivity(ShowFilterTypeEnum type, bool isShow)
    {
        foreach (var (filter, kind) in entityModuleShowFilterDic)
            if (kind == type) filter.IsEntityShowFilter = isShow;
    }

    protected override void OnSessionEnd()
    {
        MapMgr.ZoomChangeEvent -= SetZoom;
        foreach (var module in entityModules.Values) module.DeInit();
    }

    RMapEntityModule? ModuleOf(long id) => LMapEntityManager.I.GetEntityInfo(id) is { } entity ? GetEntityModule(entity.type) : null;

    void OnEntityUpdate(EntityInfo entity)
    {
        if (waiting.Add(entity.ID)) updatingEntityQueue.Enqueue(entity.ID);
    }

    void DeleteAll(List<long> ids)
    {
        foreach (long id in ids) ModuleOf(id)?.DeleteEntity(id);
    }

    void SetZoom(float zoom)
    {
        foreach (var module in entityModules.Values) module.SetZoom(zoom);
    }

    void Update(float deltaTime)
    {
        ShowQueued();
        for (int i = 0; i < entityModules.Count; i++) entityModules.GetAt(i).Value.Update(deltaTime);
    }

    /// <summary>Shows at least one entity per frame, however long that takes.</summary>
    void ShowQueued()
    {
        if (updatingEntityQueue.Count == 0) return;

        // Entities that are queued in the meantime wait for the next frame.
        int left = updatingEntityQueue.Count;
        long start = Stopwatch.GetTimestamp();
        do
        {
            ShowNext();
            left--;
        }
        while (left > 0 && Stopwatch.GetElapsedTime(start) <= entityUpdateTimePerFrame);
    }

    void ShowNext()
    {
        long id = updatingEntityQueue.Dequeue();
        waiting.Remove(id);
        try
        {
            ModuleOf(id)?.UpdateEntity(id);
        }
        catch (Exception e)
        {
            D.Error("Update entity error {0}: {1}\r\n{2}", id, e.Message, e.StackTrace);
        }
    }

    static void OnCitiesLeave(List<long> ids, Action leave, List<Vector3> places)
    {
        const float effectSeconds = 5;
        int[] effects = [.. places.Select(place => EffectMgr.LoadEffect(LeaveEffect, place))];
        NTimer.CountDown(effectSeconds, () => Array.ForEach(effects, EffectMgr.DestroyEffect));
        leave();
    }
}
