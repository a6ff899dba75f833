namespace Logic;

/// <summary>
/// The player's events as listed by the server, and the calendar, which is always present. Follows <see cref="ActivityGameData"/>.
/// </summary>
public sealed class ActivityMgr : SessionIns<ActivityMgr>
{
    readonly OrderedDictionary<long, Activity> activities = [];

    /// <summary>
    /// Whether events run without a server. <see cref="UIActivityTest"/> then provides the notices. Sign-in gifts, exchanges and the king's
    /// road's tasks are granted immediately.
    /// </summary>
    public static bool EanbleDebug { get; set; }

    /// <summary>Whether the king's road also opens future days. For testing events.</summary>
    public static bool AreAllDaysOpen { get; set; }

    static ActivityGameData Data => ActivityGameData.I;

    /// <summary>The calendar is created by the client. The server doesn't list it.</summary>
    Activity Calendar => field ??= Activity.CreateCalendar();

    /// <summary>Whether the king's road shows its second day the next time it is opened, if that day has begun.</summary>
    public bool OpenKingTreasureSecondDayPageMark { get; set; }

    /// <summary>The visible events, those with the highest order first.</summary>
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

    /// <returns>False if the event isn't listed.</returns>
    public static bool ShowActivity(long activityId)
    {
        if (I.GetActivityById(activityId) == null) return false;

        var page = new UIActivityMainData { activityId = activityId };
        if (!PopupManager.I.UpdateData<UIActivityMain>(page)) PopupManager.I.ShowLayer<UIActivityMain>(page);
        return true;
    }

    /// <inheritdoc cref="ShowActivity"/>
    public static bool ShowActivityByCfgId(int activityCfgId) =>
        I.GetActivityByCfgId(activityCfgId) is { } activity && ShowActivity(activity.Id);

    /// <summary>Opens the first of these events that is listed, or tells the player that none is running.</summary>
    public static bool ShowFirstOpen(params int[] choices)
    {
        bool isShown = choices.Any(ShowActivityByCfgId);
        if (!isShown) FloatTips.FloatKey("Skin_manage_tips_01");
        return isShown;
    }

    /// <summary>Whether the event is visible and hasn't closed yet. It may already have ended, with rewards still to claim.</summary>
    public static bool IsRunning(int activityCfgId) =>
        I.GetActivityByCfgId(activityCfgId) is { Visible: true, Brief.CurrentState: not ActivityState.Close };

    public Activity? GetActivityByCfgId(int cfgId) => All.FirstOrDefault(activity => activity.Brief.ConfigId == cfgId);

    public bool IsActivityHidden(long actId) => GetActivityById(actId) is not { Visible: true };

    /// <summary>Sum of the numbers in the red dots of all visible events.</summary>
    public int GetRedNum() => All.Where(activity => activity.Visible).Sum(activity => activity.Content.RedNum);

    /// <summary>Called when the list of events has arrived. The list is complete, so events missing from it are removed.</summary>
    void OnActvListNtf()
    {
        foreach (long ended in activities.Keys.Except(Data.GetAllActv().Keys).ToArray())
        {
            activities.Remove(ended);
            EventMgr.FireEvent(TEventType.ActivityDel, ended);
        }

        foreach (var (id, actv) in Data.GetAllActv())
        {
            if (activities.TryGetValue(id, out var existing))
            {
                existing.Brief.UpdateSummary(actv);
                continue;
            }

            activities[id] = new Activity(actv);
            EventMgr.FireEvent(TEventType.ActvAdd, id);
            if (Data.HasNotice(id)) UpdateDetail(id);
        }
    }

    /// <summary>Applies an event's latest notice. If the event isn't listed yet, its notice is applied once the list arrives.</summary>
    void UpdateDetail(long id)
    {
        if (!activities.TryGetValue(id, out var activity)) return;

        activity.Content.Update(activity);
        EventMgr.FireEvent(TEventType.ActvDetailUpdate, id);
    }
}
