namespace Logic;

/// <summary>The phase of an event. Between its end and its closing, rewards can still be claimed.</summary>
public enum ActivityState { UnStart, ForeCast, Going, End, Close }

/// <summary>
/// Event types. The value is also the module id of the event's page, if it has one. The module id of a banner is higher by
/// <see cref="ActivityModuleMapper.ActivityBannerModuleIDConst"/>.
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

/// <summary>An event, with its summary from the server's list and its content.</summary>
public sealed class Activity(Actv actv)
{
    const int CalendarId = -1;
    const int CalendarIcon = 230010;

    public long Id => Brief.Id;
    public ActivitySummary Brief { get; } = new(actv);
    public ActivityContent Content { get; } = new();

    /// <summary>
    /// Whether the castle's level is high enough for the event. An event that is over stays visible until the server removes it from the
    /// list.
    /// </summary>
    public bool Visible => Brief.ActvInfo is { } info && LPlayer.I.GetMainCityLevel() >= info.LevelShowup;

    /// <summary>Points needed to open the event's chest.</summary>
    public int FinalRewardPoint => Brief.ActvInfo?.finalRewardPoint ?? 0;

    public static Activity CreateCalendar()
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

/// <summary>An event as described in the server's list. Times are in milliseconds.</summary>
public sealed class ActivitySummary(Actv brief)
{
    Actv activityBrief = brief;

    public long Id => activityBrief.actvID;
    public int ConfigId => activityBrief.cfgID;

    /// <summary>The details that the client needs to show the event. Without them, the event has no tab.</summary>
    public ActvClientInfo? ActvInfo => activityBrief.clientInfo;

    public int Order => ActvInfo?.order ?? 0;
    public int TitleIcon => ActvInfo?.titleIcon ?? 0;
    public string Name => ActvInfo == null ? "" : LocalizationMgr.Get(ActvInfo.lcTitle);
    public long ForeCastTime => activityBrief.fcastTs;
    public long StartTime => activityBrief.startTs;
    public long EndTime => activityBrief.endTs;
    public long CloseTime => activityBrief.closeTs;

    /// <summary>An event counts as running from its forecast time on, even before its start time.</summary>
    public ActivityState CurrentState => GameTime.Time switch
    {
        var now when now < ForeCastTime => ActivityState.ForeCast,
        var now when now < EndTime => ActivityState.Going,
        var now when now < CloseTime => ActivityState.End,
        _ => ActivityState.Close,
    };

    public void UpdateSummary(Actv actv) => activityBrief = actv;
}
