namespace Game.Data;

/// <summary>
/// The latest event data from the server: the list of events, the calendar, and one notice for each event. Requests and stores the data,
/// and announces changes, from which <see cref="ActivityMgr"/> builds the events.
/// </summary>
public sealed partial class ActivityGameData : SessionIns<ActivityGameData>
{
    /// <summary>Minimum time between two requests for the list, in seconds.</summary>
    const float MinListInterval = 5;

    const int ThroneRanking = 110;

    readonly Dictionary<long, Actv> actvDic = [];

    /// <summary>The latest notice of each event, of any type.</summary>
    readonly Dictionary<long, IMessage> notices = [];

    float lastReqTime = float.NegativeInfinity;

    /// <summary>Current and upcoming events, in the order in which they start.</summary>
    public List<Actv> calendarDatas { get; private set; } = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<ActvListNtf>(this, OnActvListNtf);
        MessageMgr.RegisterMsg<ActvBriefListNtf>(this, list => list.actvs.ForEach(brief => ReqActvInfo(brief.actvID)));
        MessageMgr.RegisterMsg<ActvCalendarAck>(this, OnActvCalendarAck, silentRefusal: true);

        // The details arrive as a notice. The answer only has a handler so that refusals aren't shown to the player.
        MessageMgr.RegisterMsg<ActvInfoAck>(this, _ => { }, silentRefusal: true);

        Keep<ActvTmplRankNtf>(notice => notice.actvID);
        Keep<ActvLoginNtf>(notice => notice.actvID);
        Keep<ActvTmplCommanderNtf>(notice => notice.actvID);
        Keep<ActvTmplCalendarNtf>(notice => notice.actvID);
        Keep<ActvTmplRechargeNtf>(notice => notice.actvID);
        Keep<ActvTmplBatpassNtf>(notice => notice.actvID);
        Keep<ActvTmplExchangeNtf>(notice => notice.actvID);
        Keep<ActvTmplQuestNtf>(notice => notice.actvID);
        Keep<ActvTmplSummonMonsterNtf>(notice => notice.actvID);
        Keep<ActvLuckyWheelNtf>(notice => notice.data.actvID);

        Keep<ActvTmplKingWarNtf>(notice => notice.actvID, OnThroneWarChanged);

        SubscribeToClaims();
        SubscribeToWheel();
        MessageMgr.RegisterMsg<ActvRankListAck>(this, OnRankList);
        ActvCalendarReq();
    }

    public Dictionary<long, Actv> GetAllActv() => actvDic;

    public Actv? GetActvById(long actvId) => actvDic.GetValueOrDefault(actvId);

    public bool HasNotice(long actvId) => notices.ContainsKey(actvId);

    public ActvTmplRankNtf? GetActvRankById(long actvId) => Find<ActvTmplRankNtf>(actvId);
    public ActvLoginNtf? GetActvLoginById(long actvId) => Find<ActvLoginNtf>(actvId);
    public ActvTmplCommanderNtf? GetActvCommanderById(long actvId) => Find<ActvTmplCommanderNtf>(actvId);
    public ActvTmplCalendarNtf? GetActvCalendarById(long actvId) => Find<ActvTmplCalendarNtf>(actvId);
    public ActvTmplRechargeNtf? GetActvRechargeById(long actvId) => Find<ActvTmplRechargeNtf>(actvId);
    public ActvTmplBatpassNtf? GetActvBattlePassById(long actvId) => Find<ActvTmplBatpassNtf>(actvId);
    public ActvTmplExchangeNtf? GetActvExchangeById(long actvId) => Find<ActvTmplExchangeNtf>(actvId);
    public ActvTmplQuestNtf? GetActvDailyTasksById(long actvId) => Find<ActvTmplQuestNtf>(actvId);
    public ActvLuckyWheelNtf? GetActvLuckyWheelById(long actvId) => Find<ActvLuckyWheelNtf>(actvId);

    /// <summary>Requests the list and the calendar. The server also sends the notices of the listed events.</summary>
    /// <param name="isFirst">Sends the request even if the last one was less than five seconds ago.</param>
    /// <returns>False if no request was sent.</returns>
    public bool ReqActvList(bool detail, bool isFirst)
    {
        bool hasJustAsked = Clock.RealTime - lastReqTime <= MinListInterval;
        if (ActivityMgr.EanbleDebug || hasJustAsked && !isFirst) return false;

        lastReqTime = Clock.RealTime;
        MessageMgr.Send(new ActvListReq { detail = detail });
        ActvCalendarReq();
        return true;
    }

    /// <summary>Requests the details of a listed event, unless it is closed. They arrive as the event's notice.</summary>
    public void ReqActvInfo(long actvID)
    {
        if (!ActivityMgr.EanbleDebug && GetActvById(actvID) is { } actv && actv.state != (int)ActvStateClose)
            MessageMgr.Send(new ActvInfoReq { actvID = actvID });
    }

    public void ActvCalendarReq() => MessageMgr.Send(new ActvCalendarReq());

    /// <summary>Requests the details of races and the king's road. Called when the player's stage progress has arrived.</summary>
    public void OnAdventureInfoAck() => ReqActvInfos(notice => notice is ActvTmplCommanderNtf or ActvTmplCalendarNtf);

    /// <summary>Called when a pack was bought that opens the paid side of a battle pass.</summary>
    public void OnPassBought(int giftId) => ReqActvInfos(notice => notice is ActvTmplBatpassNtf pass && pass.unLockCost == giftId);

    /// <summary>Rewards for the places in the throne war's ranking.</summary>
    public static IReadOnlyList<CActvRankSection> ThroneWarRewardList =>
    [
        .. CH<CActvRankSection>.RawList()
            .Where(section => section.ContentId == ThroneRanking)
            .OrderBy(section => section.Id),
    ];

    void ReqActvInfos(Func<IMessage, bool> isMeant)
    {
        foreach (var (id, _) in notices.Where(notice => isMeant(notice.Value)).ToArray()) ReqActvInfo(id);
    }

    T? Find<T>(long actvId) where T : class, IMessage => notices.GetValueOrDefault(actvId) as T;

    /// <summary>Stores and announces all notices of one event type.</summary>
    /// <param name="before">Called with each notice before it is stored and announced.</param>
    void Keep<T>(Func<T, long> idOf, Action<T>? before = null) where T : IMessage => MessageMgr.RegisterMsg<T>(this, notice =>
    {
        UIActivityTest.LogNotice(notice);
        before?.Invoke(notice);

        long id = idOf(notice);
        notices[id] = notice;
        EventMgr.FireEvent(TEventType.ActvDetailNtf, id);
        EventMgr.FireEvent(TEventType.RefreshActvRedPoint);
    });

    static void OnThroneWarChanged(ActvTmplKingWarNtf notice)
    {
        ThroneWarGameData.I.UpdateThroneWarOffsetHour((int)notice.offset);
        if (notice.throneInfo != null) ThroneWarGameData.I.UpdateThroneWarCityInfo(notice.throneInfo);
    }

    void OnActvListNtf(ActvListNtf list)
    {
        UIActivityTest.LogNotice(list);
        actvDic.Clear();
        foreach (var actv in list.actvs) actvDic[actv.actvID] = actv;
        EventMgr.FireEvent(TEventType.ActvListNtf);
    }

    void OnActvCalendarAck(ActvCalendarAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        calendarDatas = [.. answer.actvs.OrderBy(actv => actv.startTs).ThenByDescending(actv => actv.clientInfo?.order ?? 0)];
        EventMgr.FireEvent(TEventType.ActvCalendarAck);
    }
}
