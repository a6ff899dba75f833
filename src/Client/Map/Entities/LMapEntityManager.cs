namespace Logic;

/// <summary>
/// All known entities on the map, by id. Each of their types has a module with its own data and rules. The rest of the client reads the
/// entities here and is notified of changes by events. The records are shared, not copied.
/// </summary>
public sealed partial class LMapEntityManager : SessionIns<LMapEntityManager>
{
    readonly Dictionary<long, EntityInfo> knownEntities = [];
    readonly OrderedDictionary<MapUnitType, LMapEntityModule> entityModules = [];

    /// <summary>The player's troops and rallies, and other players' rallies that contain one of these troops.</summary>
    readonly Dictionary<long, EntityInfo> playerTroops = [];

    /// <summary>Maps the player's troop in another player's rally to that rally.</summary>
    readonly Dictionary<long, long> troopToRallyId = [];

    readonly Dictionary<long, EntityInfo> fightTroops = [];

    /// <summary>
    /// Entities out of view that are kept as the target of a march being planned, or for debugging. Their records may be out of date.
    /// </summary>
    readonly HashSet<long> staleEntities = [];

    /// <summary>The last requested area of the map.</summary>
    (Vector3 Center, Vector2 Size) view;

    public bool Inited { get; private set; }

    public void Init()
    {
        AddModules(
            new LMapEntityNpcGather(),
            new LMapEntityNpcTroop(),
            new LMapEntityPlayerCity(),
            new LMapEntityPlayerTroop(),
            new LMapEntityRallyTroop(),
            new LMapEntityAllianceWarBuilding(),
            new LMapEntityThroneWarBuilding(),
            new LMapEntityThroneWarTower(),
            new LMapEntityCoordsFav(),
            new LMapEntityAllianceFortress(),
            new LMapEntityAllianceFlag(),
            new LMapEntityAltarBuilding());

        SubscribeToServer();
        EventMgr.RegisterEvent(TEventType.CoordsMapEntityUpdate, OnWildMapView, this);
        EventMgr.RegisterEvent(TEventType.AllianceJoinSuccess, NotifyAll, this);
        EventMgr.RegisterEvent(TEventType.AllianceExitSuccess, NotifyAll, this);
        EventMgr.RegisterEvent(TEventType.ApplicationResume, () => MessageMgr.Send(new PlayerMapUnitsReq()), this);
        Inited = true;
    }

    /// <summary>Refreshes all entities, because their look depends on the player's alliance and its leader.</summary>
    public void NotifyAll()
    {
        foreach (var entity in knownEntities.Values.ToArray())
            EventMgr.FireEvent(TEventType.EntityUpdate, entity);
    }

    public EntityInfo? GetEntityInfo(long id) => knownEntities.GetValueOrDefault(id);

    public bool Contains(long id) => knownEntities.ContainsKey(id);

    /// <summary>All known entities. Read only.</summary>
    public IReadOnlyDictionary<long, EntityInfo> GetEntitiesInView() => knownEntities;

    public EntityInfo? FindEntityInView(Predicate<EntityInfo> findFunc)
    {
        foreach (var entity in knownEntities.Values)
            if (findFunc(entity)) return entity;

        return null;
    }

    public LMapEntityModule? GetEntityModule(MapUnitType kind) => entityModules.GetValueOrDefault(kind);

    public T? GetEntityModule<T>() where T : LMapEntityModule => entityModules.Values.OfType<T>().FirstOrDefault();

    /// <summary>Locks or unlocks an entity. While it is locked, its record is kept even if it leaves the view.</summary>
    public void SetLock(long id, bool isLock)
    {
        GetEntityInfo(id)?.IsLocked = isLock;
        if (!isLock && staleEntities.Remove(id)) Release([id]);
    }

    /// <inheritdoc cref="LMapEntityModule.GetOccupyRadius"/>
    public int GetOccupyRadius(EntityInfo? entity) => entity == null ? 0 : GetEntityModule(entity.type)?.GetOccupyRadius(entity) ?? 0;

    /// <inheritdoc cref="GetOccupyRadius(EntityInfo)"/>
    public int GetOccupyRadius(long id) => GetOccupyRadius(GetEntityInfo(id));

    /// <inheritdoc cref="LMapEntityModule.GetBlockRadius"/>
    public float GetBlockRadius(EntityInfo? entity) => entity == null ? 0 : GetEntityModule(entity.type)?.GetBlockRadius(entity) ?? 0;

    /// <inheritdoc cref="GetBlockRadius(EntityInfo)"/>
    public float GetBlockRadius(long id) => GetBlockRadius(GetEntityInfo(id));

    public float GetEntityRadius(long id, RadiusType radiusType) => radiusType switch
    {
        RadiusType.RadiusTypeOccupy => GetOccupyRadius(id),
        RadiusType.RadiusTypeBlock => GetBlockRadius(id),
        _ => 0,
    };

    /// <param name="isRallyNpc">Whether to also include monsters that can only be attacked by a rally.</param>
    public List<EntityPositionRadius> GetEntitiesPositionAndRadius(IReadOnlyCollection<MapUnitType> mapUnitTypes, bool isRallyNpc)
    {
        List<EntityPositionRadius> found = [];
        foreach (var entity in knownEntities.Values)
        {
            bool isWanted = mapUnitTypes.Contains(entity.type) || isRallyNpc && entity.NpcTroop?.IsRallyNpc == true;
            if (isWanted) found.Add(new(entity.ID, entity.CurrentPosition, GetOccupyRadius(entity), GetBlockRadius(entity)));
        }

        return found;
    }

    public List<EntityPositionRadius> GetPlayerCityEPR() =>
        GetEntitiesPositionAndRadius([MapUnitPlayerCity], isRallyNpc: false);

    public List<long> GetPlayerSelfEntities() =>
        [.. knownEntities.Values.Where(entity => entity.IsPlayerSelfOwned).Select(entity => entity.ID)];

    public long[] GetPlayerTroopIds() => [.. playerTroops.Keys];

    public EntityInfo[] GetPlayerTroops() => [.. playerTroops.Values];

    /// <summary>Returns another player's rally that contains this troop of the player; 0 if there is none.</summary>
    public long GetRallyTroopId(long id) => troopToRallyId.GetValueOrDefault(id);

    public IReadOnlyDictionary<long, EntityInfo> GetFightTroop() => fightTroops;

    /// <summary>
    /// Returns an entity's position. If it is unknown, returns zero and requests it; if the entity exists, the answer fires
    /// <see cref="TEventType.EntityPos"/>.
    /// </summary>
    public Vector3 GetEntityPos(long id)
    {
        if (GetEntityInfo(id) is { } entity) return entity.CurrentPosition;

        MessageMgr.Send(new GetPositionByEntityIDReq { entityID = id });
        return default;
    }

    /// <summary>Requests the entities in an area. The server then also sends changes there, until the next request.</summary>
    public static void RequestWildMapView(Vector3 viewCenter, float width, float height, int lod)
    {
        I.view = (viewCenter, new(width, height));
        MessageMgr.Send(new WildMapViewReq
        {
            centerPos = Formula.WorldToServerPosition(viewCenter),
            xSpan = Formula.F2I(width),
            zSpan = Formula.F2I(height),
            lod = lod,
        });
    }

    /// <inheritdoc cref="RequestWildMapView(Vector3, float, float, int)"/>
    public static void RequestWildMapView(Vector3 viewCenter, Vector2 size, int lod) => RequestWildMapView(viewCenter, size.X, size.Y, lod);

    public static void RequestUnitDetail(long entityId) => MessageMgr.Send(new UnitDetailReq { entityID = entityId });

    protected override void OnSessionEnd()
    {
        Inited = false;
        foreach (var module in entityModules.Values) module.DeInit();
    }

    void AddModules(params ReadOnlySpan<LMapEntityModule> modules)
    {
        foreach (var module in modules)
        {
            entityModules.Add(module.Type, module);
            module.Init();
        }
    }
}

/// <param name="radius">The radius of the occupied ground.</param>
/// <param name="blockRadius">The collision radius.</param>
public sealed record EntityPositionRadius(long id, Vector3 position, int radius, float blockRadius);
