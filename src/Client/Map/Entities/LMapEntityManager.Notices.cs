using Skeln.Map;

namespace Logic;

// Handles the server's messages about entities.
public sealed partial class LMapEntityManager
{
    const string TeleportEffect = "Assets/q5/Res/Effect/template/Teleport_02.template";

    /// <summary>Stores entities in view that the client has created itself, and removes those that have left it.</summary>
    public void OnWildMapViewClient(IReadOnlyList<EntityInfo> inViewEntitie, IReadOnlyList<long> outViewEntitie)
    {
        List<long> leaving = [.. outViewEntitie.Where(Contains)];
        foreach (var entity in inViewEntitie) knownEntities[entity.ID] = entity;

        Release(leaving);
        foreach (var entity in inViewEntitie) DispatchEntityUpdate(entity);
        EventMgr.FireEvent(TEventType.WildMapViewAck);
    }

    /// <summary>Stores the cities of the player's alliance, regardless of the view.</summary>
    public void OnWildMapUnionView(IReadOnlyDictionary<long, EntityInfo> allyEntitie)
    {
        foreach (var (id, entity) in allyEntitie) knownEntities[id] = entity;
        foreach (var entity in allyEntitie.Values) DispatchEntityUpdate(entity);
        EventMgr.FireEvent(TEventType.WildMapViewAck);
    }

    /// <summary>Removes the given entities if they are out of view, except the player's own.</summary>
    public void RemoveOutOfSight(IEnumerable<long> ids) =>
        Delete([.. ids.Where(id => GetEntityInfo(id) is { IsPlayerSelfOwned: false } entity && !IsInView(entity.Position))]);

    /// <summary>Removes entities that are out of view and were only kept for debugging. Those that the player has selected stay.</summary>
    public void ReleaseStaleEntities()
    {
        List<long> free = [.. staleEntities.Where(id => GetEntityInfo(id) is { IsLocked: false })];
        staleEntities.ExceptWith(free);
        Release(free);
    }

    /// <summary>Removes entities, even if the player has selected them.</summary>
    public void Delete(List<long> ids)
    {
        staleEntities.ExceptWith(ids);

        // Fire the event before the records are removed, since the handlers need them.
        EventMgr.FireEvent(TEventType.EntityDelete, ids);
        foreach (var (module, own) in GroupByModule(ids)) module.DeleteEntity(own);

        foreach (long id in ids)
        {
            if (GetEntityInfo(id) is { } entity)
            {
                UntrackPlayerTroop(entity);
                EventMgr.FireEvent(TEventType.TroopDeleteTips, entity);
            }

            RemoveEntity(id);
        }
    }

    bool IsInView(Vector3 place) =>
        Math.Abs(place.X - view.Center.X) <= view.Size.X / 2 && Math.Abs(place.Z - view.Center.Z) <= view.Size.Y / 2;

    void SubscribeToServer()
    {
        MessageMgr.RegisterMsg<WildMapViewAck>(this, OnWildMapView);
        MessageMgr.RegisterMsg<EntitiesNtf>(this, OnEntities);
        MessageMgr.RegisterMsg<PlayerMapUnitsAck>(this, answer => answer.entities.ForEach(Store));
        MessageMgr.RegisterMsg<MapUnitAck>(this, answer => answer.entities.ForEach(Store), silentRefusal: true);
        MessageMgr.RegisterMsg<PositionNtf>(this, OnPosition);
        MessageMgr.RegisterMsg<PropertyNtf>(this, OnProperty);
        MessageMgr.RegisterMsg<DelEntitiesNtf>(this, notice => Delete(notice.ids));
        MessageMgr.RegisterMsg<TeleportCityOutNtf>(this, OnCitiesLeave);
        MessageMgr.RegisterMsg<TeleportCityInNtf>(this, OnCitiesArrive);
        MessageMgr.RegisterMsg<UnitDetailAck>(this, OnUnitDetail, silentRefusal: true);
        MessageMgr.RegisterMsg<GetPositionByEntityIDAck>(this, OnEntityPosition, silentRefusal: true);
    }

    void OnEntities(EntitiesNtf notice)
    {
        foreach (var entity in notice.entities)
        {
            staleEntities.Remove(entity.ID);
            Store(entity);
        }
    }

    /// <summary>Adds a record to the known entities and updates its module, if there is one for its type.</summary>
    void Store(EntityInfo entity)
    {
        if (!entityModules.ContainsKey(entity.type))
        {
            // Scouts have no module, but the player's own count as troops.
            TrackPlayerTroop(entity);
            return;
        }

        entity.MergeLocalStates(GetEntityInfo(entity.ID));
        knownEntities[entity.ID] = entity;
        DispatchEntityUpdate(entity);
    }

    void DispatchEntityUpdate(EntityInfo entity)
    {
        TrackPlayerTroop(entity);
        if (entity.IsInBattle())
            fightTroops[entity.ID] = entity;
        else
            fightTroops.Remove(entity.ID);

        GetEntityModule(entity.type)?.UpdateEntity(entity);
    }

    void OnWildMapView(WildMapViewAck answer)
    {
        List<long> leaving = [];
        foreach (long id in answer.needDeleteEntities)
        {
            if (GetEntityInfo(id) is not { } existing) continue;

            if (existing.IsLocked || IsKeptForDebug(existing))
                staleEntities.Add(id);
            else
                leaving.Add(id);
        }

        List<EntityInfo> arrived = new(answer.entities.Count);
        foreach (var entity in answer.entities)
        {
            if (LRandomMapBuilding.I.closeServerWarBuilding && entity.CentralCity != null) continue;

            if (TryAddKnown(entity))
                arrived.Add(entity);
            else
                leaving.Add(entity.ID);
        }

        Release(leaving);
        foreach (var entity in arrived) DispatchEntityUpdate(entity);
        EventMgr.FireEvent(TEventType.WildMapViewAck);
    }

    /// <returns>False for monsters that have expired, unless the player has selected them.</returns>
    bool TryAddKnown(EntityInfo entity)
    {
        staleEntities.Remove(entity.ID);
        entity.MergeLocalStates(GetEntityInfo(entity.ID));
        if (entity.NpcTroop is { IsAlive: false } && !entity.IsLocked) return false;

        knownEntities[entity.ID] = entity;
        return true;
    }

    static bool IsKeptForDebug(EntityInfo entity) =>
        MapVisionTile.Debug && !LRandomMapBuilding.I.closeServerWarBuilding && entity.CentralCity != null;

    /// <summary>Removes the entities that their modules don't need any more.</summary>
    void Release(List<long> leaving)
    {
        List<long> released = [];
        foreach (var (module, ids) in GroupByModule(leaving))
            released.AddRange(module.ProcessEntityOutOfView(ids));

        EventMgr.FireEvent(TEventType.EntityOutOfView, released);
        foreach (long id in released) RemoveEntity(id);
    }

    void RemoveEntity(long id)
    {
        knownEntities.Remove(id);
        fightTroops.Remove(id);
        MapMgr.OnHideNPC(id);
    }

    Dictionary<LMapEntityModule, List<long>> GroupByModule(List<long> ids)
    {
        Dictionary<LMapEntityModule, List<long>> groups = [];
        foreach (long id in ids)
        {
            if (GetEntityInfo(id) is not { } entity || GetEntityModule(entity.type) is not { } module)
                continue;

            groups.GetOrAdd(module).Add(id);
        }

        return groups;
    }

    void TrackPlayerTroop(EntityInfo entity)
    {
        bool isTroop = entity.type is MapUnitPlayerTroop or MapUnitRallyTroop or MapUnitScoutTroop;
        if (isTroop && entity is { OwnerType: OwnerTypePlayerOwner, IsPlayerSelfOwned: true })
        {
            playerTroops[entity.ID] = entity;
        }
        else if (entity.RallyTroop?.PlayerSelfTroop is { } own)
        {
            troopToRallyId[own.ID] = entity.ID;
            playerTroops[entity.ID] = entity;
        }
    }

    void UntrackPlayerTroop(EntityInfo entity)
    {
        playerTroops.Remove(entity.ID);
        if (entity.RallyTroop?.PlayerSelfTroop is { } own) troopToRallyId.Remove(own.ID);
    }

    void OnPosition(PositionNtf notice)
    {
        // Unlike properties, positions always go through the timer, even if they are already due.
        NTimer.CountDown(SecondsUntil(notice.timestamp), Apply);

        void Apply() => UpdateEntities(notice.postions, place => place.ID, (entity, place) => entity.position = place.pos);
    }

    void OnProperty(PropertyNtf notice)
    {
        float wait = SecondsUntil(notice.timestamp);
        if (wait > 0)
            NTimer.CountDown(wait, Apply);
        else
            Apply();

        void Apply() => UpdateEntities(notice.properties, change => change.ID, (entity, change) => entity.property = change.property);
    }

    /// <summary>Applies the changes to all entities that still exist.</summary>
    void UpdateEntities<T>(List<T> changes, Func<T, long> idOf, Action<EntityInfo, T> apply)
    {
        foreach (var change in changes)
        {
            if (GetEntityInfo(idOf(change)) is not { } entity) continue;

            apply(entity, change);
            DispatchEntityUpdate(entity);
        }
    }

    void OnCitiesLeave(TeleportCityOutNtf notice)
    {
        List<Vector3> places = [.. notice.ids.Select(GetEntityInfo).OfType<EntityInfo>().Select(city => city.Position)];
        EventMgr.FireEvent(TEventType.CityTeleportOut, notice.ids, Leave, places);

        void Leave()
        {
            EventMgr.FireEvent(TEventType.EntityDelete, notice.ids);
            notice.ids.ForEach(RemoveEntity);
        }
    }

    /// <summary>Shows cities at their new position, a second after the effect has started. Moves the camera to the player's own.</summary>
    void OnCitiesArrive(TeleportCityInNtf notice)
    {
        const float secondsToAppear = 1;
        const float effectSeconds = 5;
        const float flightSeconds = .4f;

        List<int> effects = [];
        foreach (var city in notice.cities)
        {
            effects.Add(EffectMgr.LoadEffect(TeleportEffect, city.Position));
            var before = GetEntityInfo(city.ID);
            NTimer.CountDown(secondsToAppear, () => PlaceCity(city, before));
        }

        NTimer.CountDown(effectSeconds, () => effects.ForEach(EffectMgr.DestroyEffect));
        if (notice.cities.FindLast(city => city.IsPlayerSelfOwned) is not { } own) return;

        MapCameraMgr.MoveCameraToTarget(
            own.Position.X, own.Position.Z, "teleport_city", flightSeconds, flightSeconds, null, forceMoving: false, clampToBorder: false);
    }

    /// <param name="before">The city's record when the notice of its arrival came; null if there was none.</param>
    void PlaceCity(EntityInfo city, EntityInfo? before)
    {
        if (GetEntityInfo(city.ID) is { } existing)
        {
            bool hasMoved = existing.Position != city.Position;

            // The server has already sent a newer record.
            if (!hasMoved && existing != before) return;

            if (hasMoved)
            {
                EventMgr.FireEvent(TEventType.EntityDelete, new List<long> { city.ID });
                RemoveEntity(city.ID);
            }
        }

        Store(city);
    }

    void OnUnitDetail(UnitDetailAck answer)
    {
        if (answer.errCode == ErrCodeSuccess)
            GetEntityModule(answer.unitDetail.type)?.OnUnitDetailAck(answer);
    }

    static void OnEntityPosition(GetPositionByEntityIDAck answer)
    {
        if (answer.errCode == ErrCodeSuccess) EventMgr.FireEvent(TEventType.EntityPos, answer);
    }

    static float SecondsUntil(long timestamp) => (timestamp - GameTime.Time) / 1000f;
}
