namespace Logic;

/// <summary>
/// The player's events, as the server lists them, and the calendar, which is always there. It follows <see cref="ActivityGameData"/>.
/// </summary>
public sealed class ActivityMgr : SessionIns<ActivityMgr>
{
    readonly OrderedDictionary<long, Activity> activities = [];

    /// <summary>
    /// There is no server to ask: <see cref="UIActivityTest"/> tells of the events, and what is claimed is granted at once.
    /// </summary>
    public static bool EanbleDebug { get; set; }

    /// <summary>Whether the king's road opens also the days that haven't come yet. For those who make events.</summary>
    public static bool AreAllDaysOpen { get; set; }

    static ActivityGameData Data => ActivityGameData.I;

    /// <summary>The calendar is an event of the client's own.</summary>
    Activity Calendar => field ??= Activity.MakeCalendar();

    /// <summary>Whether the king's road opens on its second day, once, because somebody has sent the player there.</summary>
    public bool OpenKingTreasureSecondDayPageMark { get; set; }

    /// <summary>The events that have a tab, in the order of the tabs.</summary>
    public List<Activity> Activities => [.. All.Where(activity => activity.Visible).OrderByDescending(activity => activity.Brief.Order)];

    public int ActiveActCount => Activities.Count;

    IEnumerable<Activity> All => activities.Values.Append(Calendar);

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.ActvListNtf, OnActvListNtf, this);
        EventMgr.RegisterEvent(TEventType.ActvDetailNtf, (long id) => UpdateDetail(id), this);
        Data.ReqActvList(detail: true, isFirst: true);
    }

    public Activity? GetActivityById(long actId) => All.FirstOrDefault(activity => activity.Id == actId);

    /// <returns>False when the event isn't on: callers say so in their own words.</returns>
    public static bool ShowActivity(long activityId)
    {
        if (I.GetActivityById(activityId) == null) return false;

        var page = new UIActivityMainData { activityId = activityId };
        if (!PopupManager.I.Refill<UIActivityMain>(page)) PopupManager.I.ShowLayer<UIActivityMain>(page);
        return true;
    }

    /// <inheritdoc cref="ShowActivity"/>
    public static bool ShowActivityByCfgId(int activityCfgId) =>
        I.GetActivityByCfgId(activityCfgId) is { } activity && ShowActivity(activity.Id);

    /// <summary>Shows the first of these events that is on, or says that none is.</summary>
    public static bool ShowOrSayClosed(params int[] choices)
    {
        bool isShown = choices.Any(ShowActivityByCfgId);
        if (!isShown) FloatTips.FloatKey("Skin_manage_tips_01");
        return isShown;
    }

    /// <summary>Whether the event is in the activity centre and hasn't closed: one that is over may still pay.</summary>
    public static bool IsRunning(int activityCfgId) =>
        I.GetActivityByCfgId(activityCfgId) is { Visible: true, Brief.CurrentState: not ActivityState.Close };

    public Activity? GetActivityByCfgId(int cfgId) => All.FirstOrDefault(activity => activity.Brief.ConfigId == cfgId);

    public bool IsActivityHidden(long actId) => GetActivityById(actId) is not { Visible: true };

    /// <summary>All that can be claimed.</summary>
    public int GetRedNum() => All.Where(activity => activity.Visible).Sum(activity => activity.Content.RedNum);

    /// <summary>Called when the list of events has arrived. It is complete: what it lacks is over.</summary>
    void OnActvListNtf()
    {
        foreach (long ended in activities.Keys.Except(Data.GetAllActv().Keys).ToArray())
        {
            activities.Remove(ended);
            EventMgr.FireEvent(TEventType.ActivityDel, ended);
        }

        foreach (var (id, actv) in Data.GetAllActv())
        {
            if (activities.TryGetValue(id, out var known))
            {
                known.Brief.UpdateSummary(actv);
                continue;
            }

            activities[id] = new Activity(actv);
            EventMgr.FireEvent(TEventType.ActvAdd, id);
            if (Data.HasNotice(id)) UpdateDetail(id);
        }
    }

    /// <summary>Takes up an event's notice. One that comes before the event is listed waits for the list.</summary>
    void UpdateDetail(long id)
    {
        if (!activities.TryGetValue(id, out var activity)) return;

        activity.Content.Update(activity);
        EventMgr.FireEvent(TEventType.ActvDetailUpdate, id);
    }
}
