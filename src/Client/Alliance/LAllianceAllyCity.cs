namespace Logic;

/// <summary>The cities of the alliance's members, wherever on the map they stand. The map hears of them when it is shown.</summary>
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

    /// <summary>Called as soon as the player is known.</summary>
    public void InitData() => ReqWildMapUnionView();

    public void ReqWildMapUnionView()
    {
        if (LPlayer.I.IsPlayerInUnion()) MessageMgr.Send(new WildMapUnionViewReq());
    }

    public void JoinUnion() => ReqWildMapUnionView();

    public void ExitUnion() => Drop([.. allyCityData.Keys]);

    public bool IsAlly(long entityId) => allyCityData.ContainsKey(entityId);

    /// <summary>Tells the map, when it is shown, of the cities that it doesn't know yet. What it knows of the others is newer.</summary>
    public void RefreshAllyCity() => Give(allyCityData.Values.Where(city => !LMapEntityManager.I.Contains(city.ID)));

    /// <summary>Called when the list of all allied cities arrives. One that it lacks has gone while the player was cut off.</summary>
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
        LMapEntityManager.I.LoseSightOf(ids);
    }

    void Store(List<EntityInfo> cities)
    {
        foreach (var city in cities) allyCityData[city.ID] = city;
        Give(cities.Where(city => LMapEntityManager.I.Contains(city.ID)));
    }

    static void Give(IEnumerable<EntityInfo> cities)
    {
        var given = cities.ToDictionary(city => city.ID);
        if (given.Count > 0) LMapEntityManager.I.OnWildMapUnionView(given);
    }
}
