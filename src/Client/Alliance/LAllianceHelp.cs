namespace Logic;

/// <summary>
/// Members help each other. Each time, the helped player gets energy which, once full, can be used to run fights at double speed for a
/// while.
/// </summary>
public sealed partial class LAllianceHelp : SessionIns<LAllianceHelp>
{
    /// <summary>Maximum time for which a request stays listed after the player has helped, in milliseconds.</summary>
    public const int DelTime = 600_000;

    /// <summary>
    /// Shared with the reporting of players. <see cref="SwitchConfig.UNION_HELP_SWITCH"/> has no row, so that function counts as closed.
    /// </summary>
    const int HelpSwitch = SwitchConfig.REPORT_SWITCH;

    /// <summary>The server's day on which the number of the player's own requests was last requested.</summary>
    long countedDay;

    /// <summary>Whether the player has an alliance whose members can help each other.</summary>
    public static bool IsOpen => LSwitchMgr.I.IsFunctionOpen(HelpSwitch) && LPlayer.I.IsPlayerInUnion();

    public int HelpedCount => Data.HelpedCount;
    public bool IsHelping => Data.IsHelping;

    /// <summary>Requests by other members, including those that the player has just helped with.</summary>
    public List<UnionHelpInfo> HelpList =>
        [.. OtherRequests.Where(request => !Data.HelpedAt.TryGetValue(request.ID, out long time) || GameTime.Time - time < DelTime)];

    /// <summary>Number of requests by other members that the player hasn't helped with yet.</summary>
    public int HelpListCount => OtherRequests.Count(request => !Data.IsHelped(request.ID));

    static AllianceHelpGameData Data => AllianceGameData.I.AllianceHelp;

    static IEnumerable<UnionHelpInfo> OtherRequests => Data.HelpDic.Values.Where(request => request.playerID != LPlayer.I.PlayerID);

    public void Init()
    {
        SubscribeToAnswers();
        ReqUnionHelpList();
        countedDay = 0;
        RequestCountOnNewDay();
        CheckState();
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
        {
            RequestCountOnNewDay();
            CheckState();
        });
        FrameUpdateMgr.RegisterRenderingUpdate(this, _ => AdjustSpeed());
        EventMgr.RegisterEvent(TEventType.AllianceJoining, ReqUnionHelpList, this);
        EventMgr.RegisterEvent(TEventType.AllianceExiting, () => Data.ExitUnion(), this);
    }

    public void ReqUnionHelpList() => MessageMgr.Send(new UnionHelpListReq());

    /// <summary>Asks the alliance for help.</summary>
    public void ReqUnionHelpApply() => MessageMgr.Send(new UnionHelpApplyReq());

    public void ReqUnionHelp(params List<long> ids) => MessageMgr.Send(new UnionHelpReq { IDs = ids });

    public void ReqHelpAll()
    {
        List<long> waiting = [.. HelpList.Select(request => request.ID).Where(id => !Data.IsHelped(id))];
        if (waiting.Count > 0) ReqUnionHelp(waiting);
    }

    /// <summary>Whether the player has helped with that request.</summary>
    public static bool IsHelped(UnionHelpInfo request) => Data.IsHelped(request.ID);

    void SubscribeToAnswers()
    {
        MessageMgr.RegisterMsg<UnionHelpListAck>(this, OnList);
        MessageMgr.RegisterMsg<UnionHelpNtf>(this, OnRequest);
        MessageMgr.RegisterMsg<UnionHelpDelNtf>(this, OnRequestsEnded);
        MessageMgr.RegisterMsg<UnionHelpAck>(this, OnUnionHelpAck);
        MessageMgr.RegisterMsg<UnionHelpCountAck>(this, OnOwnCount);
        MessageMgr.RegisterMsg<UnionHelpApplyAck>(this, OnOwnRequestSent);
        MessageMgr.RegisterMsg<UnionHelpStatusNtf>(this, OnOwnStatus);
        MessageMgr.RegisterMsg<UnionHelpNoticeNtf>(this, OnHelpReceived);
        MessageMgr.RegisterMsg<CostSpeedUpPointAck>(this, OnEnergySpent);
    }

    static void OnList(UnionHelpListAck answer)
    {
        Data.Replace(answer.infos);
        EventMgr.FireEvent(TEventType.UnionHelpListAck);
    }

    static void OnRequest(UnionHelpNtf notice)
    {
        Data.Update([notice.info]);
        EventMgr.FireEvent(TEventType.UnionHelpNtf);
    }

    static void OnRequestsEnded(UnionHelpDelNtf notice)
    {
        Data.Del(notice.ids);
        EventMgr.FireEvent(TEventType.UnionHelpDelNtf);
    }

    static void OnUnionHelpAck(UnionHelpAck answer)
    {
        var helped = Data.Help(answer.IDs);
        EventMgr.FireEvent(TEventType.UnionHelpAck);
        foreach (var request in helped)
            FloatTips.FloatMsg(LocalizationMgr.Format("Alliance_Help_Toast1", request.head?.name ?? ""));
    }

    static void OnOwnCount(UnionHelpCountAck answer)
    {
        Data.HelpedCount = answer.count;
        Data.IsHelping = answer.helping;
        EventMgr.FireEvent(TEventType.UnionHelpCountAck);
    }

    static void OnOwnRequestSent(UnionHelpApplyAck answer)
    {
        bool isDone = answer.errCode == ErrCodeSuccess;
        if (isDone)
        {
            Data.HelpedCount = answer.count;
            Data.IsHelping = true;
            EventMgr.FireEvent(TEventType.AllianceSeekUnionHelpAck);
        }

        EventMgr.FireEvent(TEventType.UnionHelpApplyAck, isDone);
    }

    static void OnOwnStatus(UnionHelpStatusNtf notice)
    {
        Data.IsHelping = notice.helping;
        EventMgr.FireEvent(TEventType.UnionHelpCountAck);
    }

    static void OnHelpReceived(UnionHelpNoticeNtf notice) =>
        FloatTips.FloatMsg(LocalizationMgr.Format("Alliance_Help_Toast5", notice.name, MetaConfig.AllianceHelpAllyPoints));

    /// <summary>On a new server day, requests how many times the player has asked for help.</summary>
    void RequestCountOnNewDay()
    {
        long today = GameTime.Time / TimeSpan.MillisecondsPerDay;
        if (today == countedDay) return;

        countedDay = today;
        MessageMgr.Send(new UnionHelpCountReq());
    }
}
