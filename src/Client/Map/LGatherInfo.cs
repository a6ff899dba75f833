namespace Logic;

/// <summary>
/// Gathering progress of the player's troops. Between the server's answers, it is calculated every second. Rallies and convoys would be
/// included, but the server doesn't let them gather.
/// </summary>
public sealed class LGatherInfo : SessionIns<LGatherInfo>
{
    readonly Dictionary<long, GatherPair> collectorToGatherPairs = [];
    readonly Dictionary<long, Action<GatherInfoAck>> callbackMap = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<GatherInfoAck>(this, OnGatherInfoAck, silentRefusal: true);
        EventMgr.RegisterEvent(TEventType.EntityUpdate, OnEntityUpdate, this);
        EventMgr.RegisterEvent(TEventType.EntityDelete, (List<long> ids) => ids.ForEach(DeleteGatherInfo), this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, OnSecondUpdate);
    }

    /// <summary>Total gathering speed bonus of a line-up; .1 is 10%.</summary>
    /// <param name="heroes">The bonus from its heroes.</param>
    public static double BonusWithHeroes(double heroes)
    {
        double own = PlayerPropGameData.Bonus(GameConfig.GatherGoldBuffSpeedUpId) / PlayerPropGameData.FloatRatio;
        double alliance = AlliancePropGameData.I.GetPropSpeedUp(GameConfig.AllianceGoldSpeedBuffId)
            + AlliancePropGameData.I.GetPropSpeedUp(GameConfig.AllianceTerritoryGoldSpeedBuffId);
        return own + alliance + heroes;
    }

    /// <summary>Returns null if the entity is unknown or not a resource point.</summary>
    public LGatherableNpc? GetGatherableNpc(long id)
    {
        if (LMapEntityNpcGather.GetNpcGatherInfo(id) is not { } point) return null;
        if (LMapEntityNpcGather.GetNpcGatherCfg(id) is not { } row) return null;

        return new(point, row);
    }

    /// <summary>Returns how much is left at a resource point. Takes the progress of the player's own troop there into account.</summary>
    public int GetGatherRssRemain(long id)
    {
        if (GetGatherableNpc(id) is not { } point) return 0;

        return GetGatherPairByCollector(point.TroopId)?.ReserveCount ?? point.Remain;
    }

    /// <summary>Returns null if the troop's progress isn't known.</summary>
    public GatherPair? GetGatherPairByCollector(long troopId) => collectorToGatherPairs.GetValueOrDefault(troopId);

    /// <summary>Requests a troop's current progress. The callback is ignored if an earlier one for this troop is still waiting.</summary>
    public void RequestGatherInfo(long troopId, Action<GatherInfoAck> onAnswer)
    {
        callbackMap.TryAdd(troopId, onAnswer);
        SyncGatherInfo(troopId);
    }

    internal static GatherInfo? GatherInfoOf(EntityInfo entity) =>
        entity.PlayerTroop?.gather ?? entity.RallyTroop?.gather ?? entity.property?.convoy?.gather;

    static void SyncGatherInfo(long troopId) => MessageMgr.Send(new GatherInfoReq { troopID = troopId });

    void OnGatherInfoAck(GatherInfoAck answer)
    {
        if (answer.detail is not { } detail) return;
        if (GetGatherableNpc(detail.gatherID) is not { } point) return;
        if (LMapEntityManager.I.GetEntityInfo(detail.troopID) is not { } troop) return;

        collectorToGatherPairs[troop.ID] = new GatherPair(point, troop, answer);
        if (callbackMap.Remove(troop.ID, out var onAnswer)) onAnswer(answer);
    }

    void OnEntityUpdate(EntityInfo entity)
    {
        bool isOwn = entity.IsPlayerSelfOwned || entity.RallyTroop?.ContainsPlayerSelfTroop == true;
        if (isOwn && GatherInfoOf(entity) is { gatherID: not 0 })
            SyncGatherInfo(entity.ID);
        else
            DeleteGatherInfo(entity.ID);
    }

    void DeleteGatherInfo(long troopId)
    {
        callbackMap.Remove(troopId);
        if (collectorToGatherPairs.Remove(troopId)) EventMgr.FireEvent(TEventType.GatherInfoDelete);
    }

    void OnSecondUpdate(float deltaTime)
    {
        foreach (var pair in collectorToGatherPairs.Values) pair.SecondTick();
    }
}
