namespace Logic;

// Power, counters, incoming attacks and the free draws of heroes.
public sealed partial class LPlayer
{
    const int KillCounter = 12182005;
    const int MiniGameScoreCounter = 10148021;

    readonly Dictionary<int, Power> powerInfo = [], historyMaxPowerInfo = [];
    readonly List<long> attackIds = [];
    Dictionary<int, long> battleDetail = [];
    Dictionary<int, int>? killOrderData;

    public long TotalPower => GetPower(PowerConst.TOTAL_POWER)?.val ?? 0;
    public long HistoryMaxTotalPower => GetHistoryMaxPower(PowerConst.TOTAL_POWER)?.val ?? 0;
    public List<Power> PowerList => [.. powerInfo.Values];

    public Dictionary<int, long> CoutnerData { get; } = [];
    public long KillNum => GetPlayerCounterData(KillCounter);
    public long MiniGameHighestScore => GetPlayerCounterData(MiniGameScoreCounter);

    /// <summary>When the attacks under way arrive, by the id of the attacking troop.</summary>
    public Dictionary<long, long> AttackDataDic { get; } = [];

    /// <summary>The attacks whose alert the player has switched off.</summary>
    public List<long> CloseAttackDataLst { get; } = [];

    /// <summary>The ids of the attacking troops. The map reads this in every frame, so the list is reused: don't keep it.</summary>
    public List<long> AttackDataLst
    {
        get
        {
            attackIds.Clear();
            attackIds.AddRange(AttackDataDic.Keys);
            return attackIds;
        }
    }

    public Lottery LotteryNormal { get; set; } = new();
    public Lottery LotteryAdvance { get; set; } = new();

    /// <summary>The free draws of everyday heroes that are left today.</summary>
    public int HeroFreeTimes => LotteryNormal.freeTimes;

    /// <summary>The second of the last free draw.</summary>
    public long HeroFreeNormalDrawCradRemainTime => LotteryNormal.lastReceivedSecTs;

    /// <inheritdoc cref="HeroFreeNormalDrawCradRemainTime"/>
    public long HeroFreeAdvanceDrawCradRemainTime => LotteryAdvance.lastReceivedSecTs;

    public bool IsAdvancedDrawFree => IsFree(LotteryAdvance, AdvancedDrawPause);

    /// <summary>From one free draw to the next, in seconds.</summary>
    static float AdvancedDrawPause => MetaConfig.HeroLotterySeniorFreeCDTimes * 60;

    /// <summary>The points that draws have earned towards the lucky chest.</summary>
    public int HeroLeftSocre { get; set; }

    /// <summary>The draws left until a golden hero is certain.</summary>
    public int NextStarTimes { get; set; }

    public Power? GetPower(int id) => powerInfo.GetValueOrDefault(id);

    public Power? GetHistoryMaxPower(int id) => historyMaxPowerInfo.GetValueOrDefault(id);

    public long GetPlayerCounterData(int id) => CoutnerData.GetValueOrDefault(id);

    public void UpdateCounterData(Dictionary<int, long> data) => SCommon.TableMerge(CoutnerData, data);

    /// <summary>The highest level beaten of a class of enemies; -1 while nobody is logged in.</summary>
    public int GetKillOrderData(int theClass) => killOrderData?.GetValueOrDefault(theClass) ?? -1;

    public void UpdateKillOrderData(Dictionary<int, int> data) => SCommon.TableMerge(killOrderData ??= [], data);

    public Dictionary<int, long> GetBattleDetails() => battleDetail;

    public void DoPlayerCounterReq() => DoTargetPlayerStatsReq(PlayerID);
    public void DoTargetPlayerStatsReq(long playerId) => MessageMgr.Send(new PlayerCounterReq { targetID = playerId });
    public void BattleDetailReq(long id) => MessageMgr.Send(new BattleDetailReq { targetID = id });

    public bool IsContainsCloseId(long attackTroopId) => CloseAttackDataLst.Contains(attackTroopId);

    /// <summary>Switches the alert of one attack on or off. The caller announces it.</summary>
    public void SwitchAttackData(long attackTroopId, bool state)
    {
        if (state)
            CloseAttackDataLst.Remove(attackTroopId);
        else if (!IsContainsCloseId(attackTroopId))
            CloseAttackDataLst.Add(attackTroopId);
    }

    /// <summary>Whether there is an attack to warn of.</summary>
    /// <param name="count">All attacks, silenced ones too.</param>
    /// <param name="filterClose">Doesn't warn of silenced attacks.</param>
    public bool GetAttackAlertState(out int count, bool filterClose = false)
    {
        count = AttackDataDic.Count;
        int silenced = filterClose ? CloseAttackDataLst.Count(AttackDataDic.ContainsKey) : 0;
        return count > silenced;
    }

    /// <summary>Runs in every frame of play.</summary>
    public void Update() => UpdateLotteryTime(LotteryAdvance, AdvancedDrawPause);

    /// <summary>Gives a free draw back when none is left and the last was more than <paramref name="pause"/> seconds ago.</summary>
    public void UpdateLotteryTime(Lottery? lottery, float pause)
    {
        if (lottery is { freeTimes: 0 } && GameTime.Time / 1000.0 - lottery.lastReceivedSecTs > pause)
            lottery.freeTimes = Math.Min(1, lottery.maxTimes);
    }

    /// <summary>The seconds until the pool has rested from its last free draw.</summary>
    public static long SecondsToFreeDraw(Lottery lottery, float pause) =>
        Math.Max(0, lottery.lastReceivedSecTs + (long)pause - GameTime.Time / 1000);

    static bool IsFree(Lottery lottery, float pause) => lottery.freeTimes > 0 && SecondsToFreeDraw(lottery, pause) == 0;

    void ResetNumbers()
    {
        killOrderData = [];
        powerInfo.Clear();
        CoutnerData.Clear();
        AttackDataDic.Clear();
        historyMaxPowerInfo.Clear();
    }

    void ListenToNumbers()
    {
        MessageMgr.RegisterMsg<PowerNtf>(this, OnPowerNtf);
        MessageMgr.RegisterMsg<PlayerCounterNtf>(this, notice => UpdateCounterData(notice.counter));
        MessageMgr.RegisterMsg<PlayerCounterAck>(this, OnPlayerCounterAck);
        MessageMgr.RegisterMsg<KillOrderAck>(this, answer => UpdateKillOrderData(answer.order));
        MessageMgr.RegisterMsg<KillOrderNtf>(this, OnKillOrderNtf);
        MessageMgr.RegisterMsg<BattleDetailAck>(this, OnBattleDetailAck);
        MessageMgr.RegisterMsg<WatchTowerNtf>(this, OnWatchTowerNtf);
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
        // Each victory is told, but only a first one leads on.
        bool isHigher = notice.order.Any(best => best.Value > GetKillOrderData(best.Key));
        UpdateKillOrderData(notice.order);
        if (isHigher) LSearch.I.RefreshMaxLevel();
    }

    void OnBattleDetailAck(BattleDetailAck answer)
    {
        if (answer.targetID == PlayerID) battleDetail = answer.battleDetail;
        EventMgr.FireEvent(TEventType.PlayerBattleDetail, answer);
    }

    void OnWatchTowerNtf(WatchTowerNtf notice)
    {
        // Who comes again may have the same id. The switch was for the attack that has arrived.
        CloseAttackDataLst.RemoveAll(id => AttackDataDic.TryGetValue(id, out long arrival) && HasArrived(arrival));

        AttackDataDic.Clear();
        SCommon.TableMerge(AttackDataDic, notice.watchTowers);

        // An empty notice doesn't lose the player's switches.
        if (AttackDataDic.Count > 0) CloseAttackDataLst.RemoveAll(id => !AttackDataDic.ContainsKey(id));
        EventMgr.FireEvent(TEventType.PlayerAttackAlert);
    }

    /// <summary>What arrives within a second counts, too: the clocks may differ a little.</summary>
    static bool HasArrived(long time) => time - GameTime.Time < 1000;
}
