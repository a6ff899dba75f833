namespace Logic;

// Power, and the statistics that the server keeps about the player.
public sealed partial class LPlayer
{
    const int KillCounter = 12182005;
    const int MiniGameScoreCounter = 10148021;

    readonly Dictionary<int, Power> powerInfo = [], historyMaxPowerInfo = [];
    Dictionary<int, long> battleDetail = [];
    Dictionary<int, int>? killOrderData;

    public long TotalPower => GetPower(PowerConst.TOTAL_POWER)?.val ?? 0;
    public long HistoryMaxTotalPower => GetHistoryMaxPower(PowerConst.TOTAL_POWER)?.val ?? 0;
    public List<Power> PowerList => [.. powerInfo.Values];

    public Dictionary<int, long> CoutnerData { get; } = [];
    public long KillNum => GetPlayerCounterData(KillCounter);
    public long MiniGameHighestScore => GetPlayerCounterData(MiniGameScoreCounter);

    public Power? GetPower(int id) => powerInfo.GetValueOrDefault(id);

    public Power? GetHistoryMaxPower(int id) => historyMaxPowerInfo.GetValueOrDefault(id);

    public long GetPlayerCounterData(int id) => CoutnerData.GetValueOrDefault(id);

    public void UpdateCounterData(Dictionary<int, long> data) => SCommon.TableMerge(CoutnerData, data);

    /// <summary>The highest level that the player has defeated in a class of enemies; -1 while nobody is logged in.</summary>
    public int GetKillOrderData(int theClass) => killOrderData?.GetValueOrDefault(theClass) ?? -1;

    public void UpdateKillOrderData(Dictionary<int, int> data) => SCommon.TableMerge(killOrderData ??= [], data);

    public Dictionary<int, long> GetBattleDetails() => battleDetail;

    public void DoPlayerCounterReq() => DoTargetPlayerStatsReq(PlayerID);
    public void DoTargetPlayerStatsReq(long playerId) => MessageMgr.Send(new PlayerCounterReq { targetID = playerId });
    public void BattleDetailReq(long id) => MessageMgr.Send(new BattleDetailReq { targetID = id });

    void ResetStatistics()
    {
        killOrderData = [];
        powerInfo.Clear();
        CoutnerData.Clear();
        historyMaxPowerInfo.Clear();
    }

    void SubscribeToStatistics()
    {
        MessageMgr.RegisterMsg<PowerNtf>(this, OnPowerNtf);
        MessageMgr.RegisterMsg<PlayerCounterNtf>(this, notice => UpdateCounterData(notice.counter));
        MessageMgr.RegisterMsg<PlayerCounterAck>(this, OnPlayerCounterAck);
        MessageMgr.RegisterMsg<KillOrderAck>(this, answer => UpdateKillOrderData(answer.order));
        MessageMgr.RegisterMsg<KillOrderNtf>(this, OnKillOrderNtf);
        MessageMgr.RegisterMsg<BattleDetailAck>(this, OnBattleDetailAck);
    }

    void StorePowers(List<Power> powers, List<Power> highest)
    {
        foreach (var power in powers) powerInfo[power.cfgID] = power;
        foreach (var power in highest) historyMaxPowerInfo[power.cfgID] = power;
    }

    void OnPowerNtf(PowerNtf notice)
    {
        long before = TotalPower;
        StorePowers(notice.powers, notice.maxPowers);
        EventMgr.FireEvent(TEventType.PlayerPowerChange, TotalPower - before);
    }

    void OnPlayerCounterAck(PlayerCounterAck answer)
    {
        if (answer.playerID == PlayerID)
            UpdateCounterData(answer.counter);
        else
            EventMgr.FireEvent(TEventType.OtherStatsInfo, answer);
    }

    void OnKillOrderNtf(KillOrderNtf notice)
    {
        // Repeated victories at a level are reported as well, but only the first one unlocks the next level.
        bool isHigher = notice.order.Any(best => best.Value > GetKillOrderData(best.Key));
        UpdateKillOrderData(notice.order);
        if (isHigher) LSearch.I.RefreshMaxLevel();
    }

    void OnBattleDetailAck(BattleDetailAck answer)
    {
        if (answer.targetID == PlayerID) battleDetail = answer.battleDetail;
        EventMgr.FireEvent(TEventType.PlayerBattleDetail, answer);
    }
}
