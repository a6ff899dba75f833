namespace Game.Data;

/// <summary>
/// What the server has last said of the player's events: the list, the calendar, and one notice for each event. It asks, keeps and
/// announces; <see cref="ActivityMgr"/> makes events of it.
/// </summary>
public sealed partial class ActivityGameData : SessionIns<ActivityGameData>
{
    /// <summary>The least time between two questions for the list, in seconds.</summary>
    const float ListPause = 5;

    const int ThroneRanking = 110;

    readonly Dictionary<long, Actv> actvDic = [];

    /// <summary>The newest notice of each event, whatever its kind.</summary>
    readonly Dictionary<long, IMessage> notices = [];

    float lastReqTime = float.NegativeInfinity;

    /// <summary>What is on and what comes, in the order of the days.</summary>
    public List<Actv> calendarDatas { get; private set; } = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<ActvListNtf>(this, OnActvListNtf);
        MessageMgr.RegisterMsg<ActvBriefListNtf>(this, list => list.actvs.ForEach(brief => ReqActvInfo(brief.actvID)));
        MessageMgr.RegisterMsg<ActvCalendarAck>(this, OnActvCalendarAck, silentRefusal: true);

        // It brings nothing, but a refusal would be shown if nobody heard it.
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

        Keep<ActvTmplKingWarNtf>(notice => notice.actvID, OnThrone);

        HearClaims();
        HearWheel();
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

    /// <summary>Asks for the list and the calendar; what the list names comes with it.</summary>
    /// <param name="isFirst">Asks also within five seconds of the last time.</param>
    /// <returns>False when it was asked for just now.</returns>
    public bool ReqActvList(bool detail, bool isFirst)
    {
        bool hasJustAsked = Clock.RealTime - lastReqTime <= ListPause;
        if (ActivityMgr.EanbleDebug || hasJustAsked && !isFirst) return false;

        lastReqTime = Clock.RealTime;
        MessageMgr.Send(new ActvListReq { detail = detail });
        ActvCalendarReq();
        return true;
    }

    /// <summary>Asks for an event's details, unless it is closed. The answer is the event's notice.</summary>
    public void ReqActvInfo(long actvID)
    {
        if (!ActivityMgr.EanbleDebug && GetActvById(actvID) is { } actv && actv.state != (int)ActvStateClose)
            MessageMgr.Send(new ActvInfoReq { actvID = actvID });
    }

    public void ActvCalendarReq() => MessageMgr.Send(new ActvCalendarReq());

    /// <summary>Called when the stages have been told how far the player is. That may have moved races and the king's road on.</summary>
    public void OnAdventureInfoAck() => ReqActvInfos(notice => notice is ActvTmplCommanderNtf or ActvTmplCalendarNtf);

    /// <summary>Called when a pack was bought that opens the paid side of a battle pass.</summary>
    public void OnPassBought(int giftId) => ReqActvInfos(notice => notice is ActvTmplBatpassNtf pass && pass.unLockCost == giftId);

    /// <summary>What the places in the ranking of the throne war bring.</summary>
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

    /// <summary>Keeps the notices of a kind of event, and announces each.</summary>
    /// <param name="before">What else is to be done with a notice before it is announced.</param>
    void Keep<T>(Func<T, long> idOf, Action<T>? before = null) where T : IMessage => MessageMgr.RegisterMsg<T>(this, notice =>
    {
        UIActivityTest.Tell(notice);
        before?.Invoke(notice);

        long id = idOf(notice);
        notices[id] = notice;
        EventMgr.FireEvent(TEventType.ActvDetailNtf, id);
        EventMgr.FireEvent(TEventType.RefreshActvRedPoint);
    });

    static void OnThrone(ActvTmplKingWarNtf notice)
    {
        ThroneWarGameData.I.UpdateThroneWarOffsetHour((int)notice.offset);
        if (notice.throneInfo != null) ThroneWarGameData.I.UpdateThroneWarCityInfo(notice.throneInfo);
    }

    void OnActvListNtf(ActvListNtf list)
    {
        UIActivityTest.Tell(list);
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
