using System.Text.Json;

namespace Logic;

/// <summary>
/// Test tool for events. Changes their state and times until the server sends new data; the console uses this through
/// <see cref="EventCommands"/>. Can also create events without a server, which only tests do.
/// </summary>
public sealed class UIActivityTest : Component
{
    const int LastDay = 5;
    const int MinGain = 1000;
    const int MaxGain = 9999;

    static readonly JsonSerializerOptions jsonOptions = new() { IncludeFields = true, IgnoreReadOnlyProperties = true };

    /// <summary>Whether each notice of an event is logged when it arrives.</summary>
    internal static bool LogsNotices { get; set; }

    /// <summary>A notice in JSON, like the next three fields; empty for none.</summary>
    public string actvListNtf = "";
    public string actvTmplRankNtf = "";
    public string actvTmplCommanderNtf = "";
    public string actvLoginNtf = "";

    /// <summary>Whether the notices are processed as soon as the component starts.</summary>
    public bool auto;

    /// <inheritdoc cref="ActivityMgr.EanbleDebug"/>
    public bool Debug;

    /// <inheritdoc cref="LogsNotices"/>
    public bool DebugLog;

    /// <inheritdoc cref="ActivityMgr.AreAllDaysOpen"/>
    public bool jumpKingRoadDay;

    /// <summary>Whether to add a king's road for each commander event, with all tasks from the tables.</summary>
    public bool debugKingRoad;

    /// <summary>The event to change.</summary>
    public long actvId;

    /// <summary>The day of the sign-in event to change.</summary>
    public int signDay = 1;

    /// <summary>New times for the event, as server time in milliseconds.</summary>
    public long facstTime, endTime, closeTime;

    static ActivityGameData Data => ActivityGameData.I;

    internal static void LogNotice(IMessage notice)
    {
        if (LogsNotices)
            Log.Info($"{notice.GetType().Name} {JsonSerializer.Serialize(notice, notice.GetType(), jsonOptions)}");
    }

    /// <summary>Processes the test notices as if they came from the server, and adds sample events to the list.</summary>
    public void ActivityList()
    {
        if (Read<ActvListNtf>(actvListNtf) is { } list)
        {
            foreach (var (actv, content) in CreateSampleEvents(list.actvs))
            {
                MessageMgr.Notify(content.GetType(), content);
                list.actvs.Add(actv);
            }

            MessageMgr.Notify(typeof(ActvListNtf), list);
        }

        Dispatch<ActvTmplRankNtf>(actvTmplRankNtf);
        Dispatch<ActvTmplCommanderNtf>(actvTmplCommanderNtf);
        Dispatch<ActvLoginNtf>(actvLoginNtf);
    }

    public void ActivityEnd() => Change(actv => actv.endTs = GameTime.Time);
    public void CommanderFacst() => Change(actv => actv.fcastTs = facstTime);

    public void CommanderEnd() => Change(actv =>
    {
        actv.endTs = endTime;
        actv.closeTs = closeTime;
    });

    public void KingRoadEnd() => CommanderEnd();
    public void CloseActivity() => List(Data.GetAllActv().Values.Where(actv => actv.actvID != actvId));
    public void CloseAllActivity() => List([]);
    public void UIActivityMain1() => PopupManager.I.ShowLayer<UIActivityMain>(new UIActivityMainData());

    public void UIGetRewardList() => PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData
    {
        rewards =
        [
            new() { typ = AssetType.Vm, ID = CfgConst.GoldId, val = 7500 },
            new() { typ = AssetType.Item, ID = CfgConst.NormalTicketId, val = 3 },
            new() { typ = AssetType.Item, ID = CfgConst.AdvancedTicketId, val = 2 },
        ],
    });

    /// <summary>Simulates a login on that day, whose gift can then be claimed.</summary>
    public void ServenSignDaysLogin() => Change(Data.GetActvLoginById(actvId), signIn =>
    {
        signIn.loginDays = signDay;
        signIn.rewards[signDay] = false;
    });

    public void ServenSignDaysLoginReward() => Change(Data.GetActvLoginById(actvId), signIn =>
    {
        signIn.rewards[signDay] = true;
        if (signIn.cfgs.Find(day => day.cfgID == signDay) is { } gift) UIHelper.ShowReward(gift.rewards);
    });

    /// <summary>Adds random progress to all tasks of the king's road.</summary>
    public void KingRoadRandomTask() => Change(Data.GetActvCalendarById(actvId), road =>
    {
        foreach (var quest in road.cq)
        {
            quest.score += Random.Shared.Next(MinGain, MaxGain + 1);
            bool isDone = quest.score >= road.questCfg.Find(row => row.cfgID == quest.cfgID)?.count;
            if (isDone && quest.state == QuestStateGoOn) quest.state = QuestStateFinish;
        }
    });

    public void KingRoadUnlockDay() => Change(Data.GetActvCalendarById(actvId), road => road.day = Math.Min(road.day + 1, LastDay));

    /// <summary>Makes the client show that the player's alliance will close at <see cref="closeTime"/>.</summary>
    public void UnionDisband()
    {
        if (LPlayer.I.IsPlayerInUnion()) LAllianceMain.I.Own.disbandTimestamp = closeTime;
    }

    protected override void OnStart()
    {
        LogsNotices |= DebugLog;
        ActivityMgr.EanbleDebug |= Debug;
        ActivityMgr.AreAllDaysOpen |= jumpKingRoadDay;
        if (auto) ActivityList();
    }

    List<(Actv Event, IMessage Content)> CreateSampleEvents(List<Actv> activities)
    {
        List<(Actv, IMessage)> madeUp = [];
        if (activities is [var first, ..]) madeUp.Add(SampleEvents.CreateExchange(first));
        if (debugKingRoad)
        {
            var commanders = activities.Where(actv => actv.actvTyp == (int)ActivityType.Commander);
            madeUp.AddRange(commanders.Select(SampleEvents.CreateKingRoad));
        }

        return madeUp;
    }

    static T? Read<T>(string json) where T : class => json == "" ? null : JsonSerializer.Deserialize<T>(json, jsonOptions);

    static void Dispatch<T>(string json) where T : class, IMessage
    {
        if (Read<T>(json) is { } notice) MessageMgr.Notify(typeof(T), notice);
    }

    static void List(IEnumerable<Actv> actvs) => MessageMgr.Notify(typeof(ActvListNtf), new ActvListNtf { actvs = [.. actvs] });

    /// <summary>Changes the selected event and announces the change, if the event is listed.</summary>
    void Change(Action<Actv> change)
    {
        if (Data.GetActvById(actvId) is not { } actv) return;

        change(actv);
        List(Data.GetAllActv().Values);
        EventMgr.FireEvent(TEventType.ActvDetailNtf, actvId);
    }

    static void Change<T>(T? notice, Action<T> change) where T : class, IMessage
    {
        if (notice == null) return;

        change(notice);
        MessageMgr.Notify(typeof(T), notice);
    }
}
