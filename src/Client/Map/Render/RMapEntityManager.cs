using System.Diagnostics;
using Skeln.Map;

namespace Render;

/// <summary>Shows what the entity cache knows: a few new or changed things a frame, so that a full answer never holds up the picture.</summary>
public sealed class RMapEntityManager : SessionIns<RMapEntityManager>
{
    static readonly TimeSpan ENTITY_UPDATE_TIME_PER_FRAME = TimeSpan.FromMilliseconds(2.5);

    const string LeaveEffect = "Assets/q5/Res/Effect/template/Teleport_01.template";

    readonly Queue<long> m_UpdatingEntityQueue = [];

    /// <summary>The same ids, so that none waits twice.</summary>
    readonly HashSet<long> waiting = [];

    readonly OrderedDictionary<MapUnitType, RMapEntityModule> m_EntityModules = [];
    readonly Dictionary<IEntityShowFilter, ShowFilterTypeEnum> _entityModuleShowFilterDic = [];

    public void Init()
    {
        m_EntityModules.Add(MapUnitType.MapUnitNpcGatherable, new(id => new EntityNpcGather(id)));
        m_EntityModules.Add(MapUnitType.MapUnitNpcTroop, new(id => new EntityNpcTroop(id)));
        m_EntityModules.Add(MapUnitType.MapUnitPlayerCity, new(id => new EntityCity(id)));
        m_EntityModules.Add(MapUnitType.MapUnitPlayerTroop, new(id => new EntityPlayerTroop(id)));
        m_EntityModules.Add(MapUnitType.MapUnitRallyTroop, new(id => new EntityRallyTroop(id)));
        m_EntityModules.Add(MapUnitType.MapUnitPosFav, new(id => new EntityCoordsFav(id)));
        m_EntityModules.Add(MapUnitType.MapUnitFort, new(id => new EntityAllianceFortress(id)));
        m_EntityModules.Add(MapUnitType.MapUnitFlag, new(id => new EntityAllianceFlag(id)));
        m_EntityModules.Add(MapUnitType.MapUnitCentralCity, new(id => new EntityAllianceWarBuilding(id)));
        m_EntityModules.Add(MapUnitType.MapUnitAltar, new(id => new EntityAltarBuilding(id)));
        m_EntityModules.Add(MapUnitType.MapUnitThroneCity, new(id => new EntityThroneWarBuilding(id)));
        m_EntityModules.Add(MapUnitType.MapUnitThroneTower, new(id => new EntityThroneWarTower(id)));

        EventMgr.RegisterEvent(TEventType.EntityUpdate, OnEntityUpdate, this);
        EventMgr.RegisterEvent(TEventType.EntityOutOfView, DeleteAll, this);
        EventMgr.RegisterEvent(TEventType.EntityDelete, DeleteAll, this);
        EventMgr.RegisterEvent(TEventType.CityTeleportOut, OnCitiesLeave, this);
        MapMgr.ZoomChangeEvent += SetZoom;
        FrameUpdateMgr.RegisterRenderingUpdate(this, Update);
    }

    /// <summary>All that is shown.</summary>
    public IEnumerable<Entity> Entities => m_EntityModules.Values.SelectMany(module => module.Entities);

    public RMapEntityModule? GetEntityModule(MapUnitType type) => m_EntityModules.GetValueOrDefault(type);

    /// <summary>Null also for what isn't shown yet.</summary>
    public Entity? GetEntity(long id) => ModuleOf(id)?.GetEntity(id);

    /// <summary>The player's own city, once it is shown.</summary>
    public EntityCity? GetOwnerCity() => GetEntity(LPlayer.I.MainCityID) as EntityCity;

    public void AddMapEntityShowFilter(EntityInfo? entity, IEntityShowFilter filter)
    {
        var kind = LMapEntityShowFilter.GetShowFilterTypeFromEntity(entity);
        if (kind == ShowFilterTypeEnum.None) return;

        _entityModuleShowFilterDic[filter] = kind;
        filter.IsEntityShowFilter = LMapEntityShowFilter.I.GetMapEntityShowFilter((int)kind);
    }

    public void RemoveMapEntityShowFilter(IEntityShowFilter filter) => _entityModuleShowFilterDic.Remove(filter);

    /// <summary>The player has switched a kind on or off.</summary>
    public void UpdateMapEntityFilterActivity(ShowFilterTypeEnum type, bool isShow)
    {
        foreach (var (filter, kind) in _entityModuleShowFilterDic)
            if (kind == type) filter.IsEntityShowFilter = isShow;
    }

    protected override void OnSessionEnd()
    {
        MapMgr.ZoomChangeEvent -= SetZoom;
        foreach (var module in m_EntityModules.Values) module.DeInit();
    }

    RMapEntityModule? ModuleOf(long id) => LMapEntityManager.I.GetEntityInfo(id) is { } entity ? GetEntityModule(entity.type) : null;

    void OnEntityUpdate(EntityInfo entity)
    {
        if (waiting.Add(entity.ID)) m_UpdatingEntityQueue.Enqueue(entity.ID);
    }

    void DeleteAll(List<long> ids)
    {
        foreach (long id in ids) ModuleOf(id)?.DeleteEntity(id);
    }

    void SetZoom(float zoom)
    {
        foreach (var module in m_EntityModules.Values) module.SetZoom(zoom);
    }

    void Update(float deltaTime)
    {
        ShowWaiting();
        for (int i = 0; i < m_EntityModules.Count; i++) m_EntityModules.GetAt(i).Value.Update(deltaTime);
    }

    /// <summary>At least one a frame, whatever it takes.</summary>
    void ShowWaiting()
    {
        if (m_UpdatingEntityQueue.Count == 0) return;

        long start = Stopwatch.GetTimestamp();
        for (int left = m_UpdatingEntityQueue.Count; left > 0 && Stopwatch.GetElapsedTime(start) <= ENTITY_UPDATE_TIME_PER_FRAME; left--)
        {
            long id = m_UpdatingEntityQueue.Dequeue();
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
    }

    static void OnCitiesLeave(List<long> ids, Action leave, List<Vector3> places)
    {
        const float effectSeconds = 5;
        int[] effects = [.. places.Select(place => EffectMgr.LoadEffect(LeaveEffect, place))];
        NTimer.CountDown(effectSeconds, () => Array.ForEach(effects, EffectMgr.DestroyEffect));
        leave();
    }
}
