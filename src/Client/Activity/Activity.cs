namespace Logic;

/// <summary>The phase of an event. One that is over can still pay until it closes.</summary>
public enum ActivityState { UnStart, ForeCast, Going, End, Close }

/// <summary>
/// The kinds of events. Each has a page, and a banner whose module id is <see cref="ActivityModuleMapper.ActivityBannerModuleIDConst"/>
/// higher.
/// </summary>
public enum ActivityType
{
    PassLevel = 1,
    SevenDaysSignIn = 2,
    Commander = 3,
    KingRoad = 4,
    AccumulativeRecharge = 5,
    BattlePass = 6,
    Exchange = 8,
    DailyTask = 9,
    ThroneWar = 10,
    SummonMonster = 11,
    LuckyWheel = 12,
    Calendar = 50,
}

/// <summary>An event: when it is and what it is called, and what is in it.</summary>
public sealed class Activity(Actv actv)
{
    const int CalendarId = -1;
    const int CalendarIcon = 230010;

    public long Id => Brief.Id;
    public ActivitySummary Brief { get; } = new(actv);
    public ActivityContent Content { get; } = new();

    /// <summary>
    /// Whether the castle is high enough for it. An event that is over stays visible until the server takes it from the list.
    /// </summary>
    public bool Visible => Brief.ActvInfo is { } info && LPlayer.I.GetMainCityLevel() >= info.LevelShowup;

    /// <summary>The points that open the last chest.</summary>
    public int FinalRewardPoint => Brief.ActvInfo?.finalRewardPoint ?? 0;

    public static Activity MakeCalendar()
    {
        var calendar = new Activity(new Actv
        {
            actvID = CalendarId,
            cfgID = CalendarId,
            endTs = long.MaxValue,
            closeTs = long.MaxValue,
            clientInfo = new ActvClientInfo
            {
                Type = (int)ActivityType.Calendar,
                titleIcon = CalendarIcon,
                lcTitle = "Calendar_title",
                order = MetaConfig.Calendar_order,
            },
        });
        calendar.Content.Update(calendar);
        return calendar;
    }
}

/// <summary>What the server's list says of an event. Times are in milliseconds.</summary>
public sealed class ActivitySummary(Actv brief)
{
    Actv activityBrief = brief;

    public long Id => activityBrief.actvID;
    public int ConfigId => activityBrief.cfgID;

    /// <summary>How it looks; an event without it is never shown.</summary>
    public ActvClientInfo? ActvInfo => activityBrief.clientInfo;

    public int Order => ActvInfo?.order ?? 0;
    public int TitleIcon => ActvInfo?.titleIcon ?? 0;
    public string Name => ActvInfo == null ? "" : LocalizationMgr.Get(ActvInfo.lcTitle);
    public long ForeCastTime => activityBrief.fcastTs;
    public long StartTime => activityBrief.startTs;
    public long EndTime => activityBrief.endTs;
    public long CloseTime => activityBrief.closeTs;

    /// <summary>An event is on from its forecast to its end; the start is only shown.</summary>
    public ActivityState CurrentState => GameTime.Time switch
    {
        var now when now < ForeCastTime => ActivityState.ForeCast,
        var now when now < EndTime => ActivityState.Going,
        var now when now < CloseTime => ActivityState.End,
        _ => ActivityState.Close,
    };

    public void UpdateSummary(Actv actv) => activityBrief = actv;
}
