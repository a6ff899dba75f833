namespace Logic;

/// <summary>Cities of the alliance's members, including the player, anywhere on the map.</summary>
public sealed class LAllianceAllyCity : SessionIns<LAllianceAllyCity>
{
    readonly Dictionary<long, EntityInfo> allyCityData = [];

    public IReadOnlyDictionary<long, EntityInfo> AllyCityData => allyCityData;

    public void Init()
    {
        MessageMgr.RegisterMsg<WildMapUnionViewAck>(this, OnWildMapUnionViewAck, silentRefusal: true);
        MessageMgr.RegisterMsg<UnionEntitiesNtf>(this, notice =>
        {
            Store(notice.entities);
            EventMgr.FireEvent(TEventType.UnionEntitiesNtf);
        });
        MessageMgr.RegisterMsg<UnionDelEntitiesNtf>(this, notice =>
        {
            Drop(notice.ids);
            EventMgr.FireEvent(TEventType.UnionDelEntitiesNtf);
        });
        EventMgr.RegisterEvent(TEventType.AllianceJoining, JoinUnion, this);
        EventMgr.RegisterEvent(TEventType.AllianceExiting, ExitUnion, this);
    }

    /// <summary>Called when the player's data has arrived.</summary>
    public void InitData() => ReqWildMapUnionView();

    public void ReqWildMapUnionView()
    {
        if (LPlayer.I.IsPlayerInUnion()) MessageMgr.Send(new WildMapUnionViewReq());
    }

    public void JoinUnion() => ReqWildMapUnionView();

    public void ExitUnion() => Drop([.. allyCityData.Keys]);

    public bool IsAlly(long entityId) => allyCityData.ContainsKey(entityId);

    /// <summary>Adds the cities that the map doesn't have yet.</summary>
    public void RefreshAllyCity() => UpdateMapEntities(allyCityData.Values.Where(city => !LMapEntityManager.I.Contains(city.ID)));

    /// <summary>Called when the list of all allied cities has arrived. Cities missing from it are removed.</summary>
    void OnWildMapUnionViewAck(WildMapUnionViewAck answer)
    {
        Drop([.. allyCityData.Keys.Except(answer.entities.Select(city => city.ID))]);
        Store(answer.entities);
        if (WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD) RefreshAllyCity();
        EventMgr.FireEvent(TEventType.WildMapUnionViewAck);
    }

    void Drop(List<long> ids)
    {
        foreach (long id in ids) allyCityData.Remove(id);
        LMapEntityManager.I.RemoveOutOfSight(ids);
    }

    void Store(List<EntityInfo> cities)
    {
        foreach (var city in cities) allyCityData[city.ID] = city;
        UpdateMapEntities(cities.Where(city => LMapEntityManager.I.Contains(city.ID)));
    }

    static void UpdateMapEntities(IEnumerable<EntityInfo> cities)
    {
        var citiesById = cities.ToDictionary(city => city.ID);
        if (citiesById.Count > 0) LMapEntityManager.I.OnWildMapUnionView(citiesById);
    }
}
