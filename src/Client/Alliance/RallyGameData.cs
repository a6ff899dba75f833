namespace Game.Data;

/// <summary>The rallies of the player's alliance. They are requested every ten seconds while the player is in an alliance.</summary>
public sealed class RallyGameData : SessionIns<RallyGameData>
{
    /// <summary>Seconds from one request of the timer to the next.</summary>
    const float Interval = 10;

    /// <summary>The shortest pause, in seconds, between two requests of <see cref="PublicReqRallyList"/>.</summary>
    const float MinRequestInterval = 5;

    readonly OrderedDictionary<long, Rally> rallyMap = [];
    NTimer.Timer? reqTimer;
    float lastRallyListReqTime;

    /// <summary>Types of targets, and whether they are selected for automatic rallies.</summary>
    public Dictionary<int, bool> rallyStates { get; } = MetaConfig.OfflineRallyType.ToDictionary(type => type, _ => false);

    /// <summary>Number of today's rallies that count towards the player's limit of rewards.</summary>
    public int RallyJoinCount { get; set; }

    /// <summary>Number of rallies left until that limit is reached.</summary>
    public int RewardedRalliesLeft => (int)MetaConfig.RallyJoinMaxTimes - RallyJoinCount;

    /// <summary>Null until the server has answered.</summary>
    public RallyAutoStatus? RallyAutoStatus { get; set; }

    public bool IsAutoRallying => RallyAutoStatus is { enable: true } status && GameTime.Time < status.endingTime;

    public void Init()
    {
        MessageMgr.RegisterMsg<RallyListAck>(this, OnRallyListAck);
        MessageMgr.RegisterMsg<RallyNtf>(this, notice => OnRallyNtf(notice.rally));
        MessageMgr.RegisterMsg<RallyDelNtf>(this, OnRallyDelNtf);
        MessageMgr.RegisterMsg<DisbandRallyAck>(this, OnDisbandRallyAck);
        MessageMgr.RegisterMsg<RallyKickOutAck>(this, OnRallyKickOutAck);
        MessageMgr.RegisterMsg<NewTroopAck>(this, OnNewTroopAck);
        MessageMgr.RegisterMsg<RallyJoinCountAck>(this, answer => RallyJoinCount = answer.count);
        MessageMgr.RegisterMsg<RallyJoinCountNtf>(this, notice => RallyJoinCount = notice.count);
        MessageMgr.RegisterMsg<RallyAutoPanelAck>(this, OnAutoPanelAck);
        MessageMgr.RegisterMsg<RallyAutoUpdateAck>(this, answer => SetAutoStatus(answer.status));
        EventMgr.RegisterEvent(TEventType.AllianceJoining, StartPolling, this);
        EventMgr.RegisterEvent(TEventType.AllianceExiting, ExitUnion, this);
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, RequestIfMember, this);
        RequestIfMember();
    }

    public void RequestRallyList()
    {
        MessageMgr.Send(new RallyListReq());
        MessageMgr.Send(new RallyJoinCountReq());
    }

    /// <summary>Requests the rallies, but at most once every few seconds. For frequent callers.</summary>
    public void PublicReqRallyList()
    {
        if (Clock.RealTime - lastRallyListReqTime < MinRequestInterval) return;

        lastRallyListReqTime = Clock.RealTime;
        RequestRallyList();
    }

    public void PublicReqRallyHistory() => MessageMgr.Send(new RallyHistoryReq());

    public Rally? GetRallyInfo(long rallyTroopId) => rallyMap.GetValueOrDefault(rallyTroopId);

    public bool IsOrganizer(long rallyTroopId) => GetRallyInfo(rallyTroopId)?.IsOrganizer == true;

    public List<Rally> GetAllRally() => [.. rallyMap.Values];

    /// <summary>Number of the alliance's rallies and its ongoing battles against players.</summary>
    public int CountWars() => rallyMap.Count + AllianceWarRecordGameData.I.PvpGoOnRecordCount;

    /// <summary>Whether the alliance already has a rally against the target.</summary>
    public bool CheckExsitRally(long entityId) => rallyMap.Values.Any(rally => rally.TargetDetail?.ID == entityId);

    public void RequestJoinRally(Lineup lineData, long rallyId, long selectTroopId, int lineupIndex)
    {
        if (GetRallyInfo(rallyId) is not { } rally) return;

        switch ((LineupState)lineData.state)
        {
            case LineupStateOutCity or LineupStateCamp:
                RequestJoinRally(rallyId, selectTroopId);
                break;

            case LineupStateDefender:
                LineUpGameData.I.SendOut(new NewTroopReq
                {
                    targetID = rallyId,
                    lineupIndex = lineupIndex,
                    action = MarchActJoinRally,
                    endCoord = rally.rallyCoord,
                });
                break;
        }
    }

    public void RequestJoinRally(long rallyId, long selectTroopId)
    {
        if (GetRallyInfo(rallyId) is { } rally)
        {
            MessageMgr.Send(new NewMarchReq
            {
                startID = selectTroopId,
                targetID = rallyId,
                action = MarchActJoinRally,
                endCoord = rally.rallyCoord,
            });
        }
    }

    public void RequestKickOutRally(long rallyTroopId, long targetTroopId) => Ask(
        OpenSecondEnum.RallyKick, "Rally_Function_Kick_Tips",
        () => MessageMgr.SendOnce<RallyKickOutAck>(new RallyKickOutReq { rallyTroopID = rallyTroopId, targetTroopID = targetTroopId }));

    public void RequestExitRally(long rallyTroopId, long targetTroopId, Action? onConfirm) => Ask(
        OpenSecondEnum.RallyQuit, "Rally_Function_Quit_Tips", () =>
        {
            MessageMgr.SendOnce<RallyQuitAck>(new RallyQuitReq { rallyTroopID = rallyTroopId, selfTroopID = targetTroopId });
            onConfirm?.Invoke();
        });

    public void RequestDisbandRally(long rallyTroopId, Action? confirmCallBack) => Ask(
        OpenSecondEnum.RallyDisband, "Rally_Function_Dismiss_Tips", () =>
        {
            MessageMgr.SendOnce(new DisbandRallyReq { rallyTroopID = rallyTroopId });
            confirmCallBack?.Invoke();
        });

    public void ExitUnion()
    {
        StopTimer();
        rallyMap.Clear();
    }

    public void StopTimer() => NTimer.SafeDestroy(ref reqTimer);

    protected override void OnSessionEnd() => ExitUnion();

    static void Ask(OpenSecondEnum question, string textKey, Action onConfirm) => UIHelper.OpenConfirmPop(
        onConfirm, title: LocalizationMgr.Get("Rally_Function_Title2"), content: LocalizationMgr.Get(textKey), openComfirmBtn: true,
        openSecondEnum: question);

    void RequestIfMember()
    {
        if (LPlayer.I.IsPlayerInUnion()) StartPolling();
    }

    /// <summary>Requests the rallies immediately, and from then on at regular intervals.</summary>
    void StartPolling()
    {
        RequestRallyList();
        if (reqTimer == null) NTimer.TickNoPool(ref reqTimer, float.MaxValue, Interval, RequestRallyList);
    }

    /// <summary>Notifies all listeners that show or count rallies. Called after the event for the specific change.</summary>
    static void NotifyChange()
    {
        EventMgr.FireEvent(TEventType.AllianceRallyDataUpdate);
        EventMgr.FireEvent(TEventType.AllianceRallyInfoUpdate);
    }

    void OnRallyListAck(RallyListAck answer)
    {
        long[] over = [.. rallyMap.Keys.Except(answer.rally.Select(rally => rally.rallyTroopID))];
        rallyMap.Clear();
        foreach (var rally in answer.rally) rallyMap[rally.rallyTroopID] = rally;
        foreach (long id in over) NotifyEnd(id);
        EventMgr.FireEvent(TEventType.AllianceRallyListAck);
        NotifyChange();
    }

    void OnRallyNtf(Rally? rally)
    {
        if (rally == null) return;

        var before = GetRallyInfo(rally.rallyTroopID);
        rallyMap[rally.rallyTroopID] = rally;
        if (before == null)
            EventMgr.FireEvent(TEventType.RallyCreated, rally);
        else if (before.rallyState != rally.rallyState)
            NotifyStateChange(before.rallyState, rally);
        EventMgr.FireEvent(TEventType.AllianceRallyNtf, rally.rallyTroopID);
        NotifyChange();
    }

    static void NotifyStateChange(RallyState before, Rally rally)
    {
        if (before == RallyStateReady) EventMgr.FireEvent(TEventType.RallyStart, rally);
        if (rally.rallyState == RallyStateBattling) EventMgr.FireEvent(TEventType.RallyBattleStart, rally);
        if (before == RallyStateBattling) EventMgr.FireEvent(TEventType.RallyBattleEnd, rally);
    }

    void OnRallyDelNtf(RallyDelNtf notice)
    {
        rallyMap.Remove(notice.rallyTroopID);
        NotifyEnd(notice.rallyTroopID);
    }

    static void NotifyEnd(long rallyTroopId)
    {
        EventMgr.FireEvent(TEventType.AllianceRallyDelNtf, rallyTroopId);
        NotifyChange();
    }

    static void OnDisbandRallyAck(DisbandRallyAck answer)
    {
        EventMgr.FireEvent(TEventType.AllianceDisbandRallyAck, answer.rallyTroopID);
        NotifyChange();
    }

    static void OnRallyKickOutAck(RallyKickOutAck answer)
    {
        EventMgr.FireEvent(TEventType.AllianceRallyKickOutAck, answer.rallyTroopID, answer.targetTroopID);
        NotifyChange();
    }

    static void OnNewTroopAck(NewTroopAck answer)
    {
        if (answer.action == MarchActJoinRally)
            EventMgr.FireEvent(TEventType.AllianceJoinRallyAck);
        else if (answer.action == MarchActRally)
            EventMgr.FireEvent(TEventType.AllianceCreateRallyAck);
        else
            return;

        NotifyChange();
    }

    void OnAutoPanelAck(RallyAutoPanelAck answer)
    {
        foreach (int type in answer.status?.targetTypes ?? []) rallyStates[type] = true;
        SetAutoStatus(answer.status);
    }

    void SetAutoStatus(RallyAutoStatus? status)
    {
        RallyAutoStatus = status;
        EventMgr.FireEvent(TEventType.AutoRallyInfoRefresh);
    }
}
