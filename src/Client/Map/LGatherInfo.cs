namespace Logic;

/// <summary>
/// What gathers for the player: his troops, the rallies that he takes part in, and his convoys. The server tells it whenever one of them
/// changes; in between it is counted on each second.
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

    /// <summary>How much faster a line-up gathers; .1 is a tenth.</summary>
    /// <param name="heroes">The part of its heroes in that.</param>
    public static double BonusWith(double heroes)
    {
        double own = PlayerPropGameData.Bonus(GameConfig.GatherGoldBuffSpeedUpId) / PlayerPropGameData.FloatRatio;
        double alliance = AlliancePropGameData.I.GetPropSpeedUp(GameConfig.AllianceGoldSpeedBuffId)
            + AlliancePropGameData.I.GetPropSpeedUp(GameConfig.AllianceTerritoryGoldSpeedBuffId);
        return own + alliance + heroes;
    }

    /// <summary>Null for anything else than a known resource point.</summary>
    public LGatherableNpc? GetGatherableNpc(long id) =>
        LMapEntityNpcGather.GetNpcGatherInfo(id) is { } point && LMapEntityNpcGather.GetNpcGatherCfg(id) is { } row
            ? new(point, row)
            : null;

    /// <summary>What is left at a point, also while a troop of the player's gathers there.</summary>
    public int GetGatherRssRemain(long id)
    {
        if (GetGatherableNpc(id) is not { } point) return 0;

        return GetGatherPairByCollector(point.TroopId)?.ReserveCount ?? point.Remain;
    }

    /// <summary>Null for whoever doesn't gather for the player, or hasn't been described yet.</summary>
    public GatherPair? GetGatherPairByCollector(long troopId) => collectorToGatherPairs.GetValueOrDefault(troopId);

    /// <summary>Asks anew what a troop has gathered.</summary>
    public void RequestGatherInfo(long troopId, Action<GatherInfoAck> onAnswer)
    {
        callbackMap.TryAdd(troopId, onAnswer);
        SyncGatherInfo(troopId);
    }

    /// <summary>Null for what can't gather, or never has.</summary>
    internal static GatherInfo? GatheringOf(EntityInfo entity) =>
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
        if (isOwn && GatheringOf(entity) is { gatherID: not 0 })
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

/// <summary>A resource point as the server last described it.</summary>
public sealed class LGatherableNpc(NpcGatherInfo point, CR8Gather row)
{
    public long TroopId => point.troopID;
    public int Level => row.Level;
    public string GatherName => LocalizationMgr.Get(row.Name);
    public string DisplayIcon => row.DisplayKey;
    public int UnlockTech => row.UnlockTech;
    public int RssId => row.Resource is [var held, ..] ? held.Id : 0;
    public int Remain => point.remains is [var left, ..] ? (int)left.val : 0;

    /// <summary>How much is gathered in a millisecond, with all that makes the player's troops faster.</summary>
    public double GoldSpeed => SpeedWith(0);

    /// <summary>How much a line-up gathers in a millisecond.</summary>
    /// <param name="heroes">What its heroes add to that; .1 is a tenth.</param>
    public double SpeedWith(double heroes) => row.Yield is [var yield, ..] ? yield.Val * (1 + LGatherInfo.BonusWith(heroes)) : 0;
}

/// <summary>Who gathers for the player at a point, and how much that is by now.</summary>
public sealed class GatherPair
{
    readonly GatherInfoAck gatherInfo;

    public GatherPair(LGatherableNpc gather, EntityInfo collector, GatherInfoAck answer)
    {
        gatherInfo = answer;
        var detail = answer.detail;
        long maxLoad = LGatherInfo.GatheringOf(collector)?.maxLoad ?? 0;
        long before = detail.got.Sum(load => load.val);

        answer.OriginalGather = AmountOf(detail.remains, gather.RssId);
        answer.Gather = answer.OriginalGather;
        answer.OriginalCurrent = AmountOf(detail.cur, gather.RssId);
        answer.Current = answer.OriginalCurrent;

        answer.Speed = 1000 * (detail.speed.Find(speed => speed.ID == gather.RssId)?.val ?? 0);
        answer.UseLoad = before + detail.cur.Sum(load => load.val);
        answer.CanUseLoad = Math.Max(0, maxLoad - before);
        answer.MaxUseLoad = Math.Min(maxLoad, answer.Gather + answer.UseLoad);
        answer.IsInBattle = collector.IsInBattle();
        answer.UpdateCount = Math.Max(0, (GameTime.Time - detail.lastTs) / 1000);
    }

    /// <summary>What is left at the point. A unit belongs there until the troop has all of it.</summary>
    public int ReserveCount => (int)Math.Ceiling(gatherInfo.Gather);

    /// <summary>What the troop will have gathered once it is full or the point is empty.</summary>
    public int MostCount => (int)Math.Min(gatherInfo.OriginalGather + gatherInfo.OriginalCurrent, gatherInfo.CanUseLoad);

    /// <summary>What the troop has gathered.</summary>
    public int UseCount => (int)gatherInfo.Current;

    /// <summary>How much is gathered in a millisecond.</summary>
    public double Speed => gatherInfo.Speed / 1000;

    /// <summary>In milliseconds. The server's times say it more exactly than the amounts, which are whole.</summary>
    public long GatherRemainTime => Math.Max(0, Math.Min(gatherInfo.detail.endTs, gatherInfo.detail.fullTs) - GameTime.Time);

    /// <summary>Nobody gathers during a fight.</summary>
    public void SecondTick()
    {
        if (gatherInfo.IsInBattle) return;

        gatherInfo.UpdateCount++;
        double more = gatherInfo.Speed * gatherInfo.UpdateCount;
        gatherInfo.Gather = Math.Max(0, gatherInfo.OriginalGather - more);
        gatherInfo.Current = Math.Min(gatherInfo.MaxUseLoad, gatherInfo.OriginalCurrent + more);
    }

    static long AmountOf(List<TypIDVal> amounts, int resource) => amounts.Find(amount => amount.ID == resource)?.val ?? 0;
}
