using System.Text.Json;
using Game.Data;

namespace Logic;

/// <summary>
/// For those who make events: gives the client some without a server, and shows them as they will be later. What it changes lasts until the
/// server says otherwise. In the console's command line "event" lists them, "event end 12" ends one, and "event until 12 5" in five minutes.
/// </summary>
public sealed class UIActivityTest : Component
{
    const int LastDay = 5, LeastGain = 1000, MostGain = 9999, Hourglass = 1031, Ticket = 3000009;

    static readonly JsonSerializerOptions withFields = new() { IncludeFields = true };

    static readonly Dictionary<string, Action<UIActivityTest>> orders = new()
    {
        ["forecast"] = test => test.CommanderFacst(),
        ["end"] = test => test.ActivityEnd(),
        ["until"] = test => test.CommanderEnd(),
        ["close"] = test => test.CloseActivity(),
        ["closeall"] = test => test.CloseAllActivity(),
        ["sign"] = test => test.ServenSignDaysLogin(),
        ["signed"] = test => test.ServenSignDaysLoginReward(),
        ["tasks"] = test => test.KingRoadRandomTask(),
        ["day"] = test => test.KingRoadUnlockDay(),
        ["days"] = test => ActivityMgr.AreAllDaysOpen = test.jumpKingRoadDay = true,
        ["disband"] = test => test.UnionDisband(),
        ["rewards"] = test => test.UIGetRewardList(),
        ["log"] = test => ActivityGameData.DebugJson = test.DebugLog = true,
        ["debug"] = test => ActivityMgr.EanbleDebug = test.Debug = true,
    };

    /// <summary>Notices in JSON; empty for none.</summary>
    public string actvListNtf = "", actvTmplRankNtf = "", actvTmplCommanderNtf = "", actvLoginNtf = "";

    /// <summary>They are heard at the start.</summary>
    public bool auto;

    /// <inheritdoc cref="ActivityMgr.EanbleDebug"/>
    public bool Debug;

    /// <inheritdoc cref="ActivityGameData.DebugJson"/>
    public bool DebugLog;

    /// <inheritdoc cref="ActivityMgr.AreAllDaysOpen"/>
    public bool jumpKingRoadDay;

    /// <summary>Each event of a commander brings a king's road, with all tasks that the tables know.</summary>
    public bool debugKingRoad;

    /// <summary>The event that all else is about.</summary>
    public long actvId;

    /// <summary>Of the sign-in.</summary>
    public int signDay = 1;

    /// <summary>By the server's clock, in milliseconds.</summary>
    public long facstTime, endTime, closeTime;

    static ActivityGameData Data => ActivityGameData.I;

    /// <param name="words">An order, an event, and a number: for a sign-in the day, else minutes from now. None lists the events.</param>
    public static void Run(string[] words)
    {
        foreach (var activity in ActivityMgr.I.Activities)
            Log.Info($"{activity.Id} {activity.Brief.Name}: {activity.Brief.CurrentState}");
        if (words is not [var order, ..] || !orders.TryGetValue(order, out var act)) return;

        var test = new SceneObject("Events").Add<UIActivityTest>();
        if (words is [_, var id, ..] && long.TryParse(id, out long actvId)) test.actvId = actvId;
        if (words is [_, _, var last] && int.TryParse(last, out int number)) test.signDay = number;
        test.facstTime = test.endTime = test.closeTime = GameTime.Time + test.signDay * 60_000L;
        act(test);
        test.SceneObject.Destroy();
    }

    /// <summary>An exchange joins them, with all offers that the tables know.</summary>
    public void ActivityList()
    {
        if (Read<ActvListNtf>(actvListNtf) is { } list)
        {
            List<Actv> given = [.. list.actvs];
            if (given is [var first, ..]) list.actvs.Add(ExchangeLike(first));
            if (debugKingRoad)
                list.actvs.AddRange(given.Where(actv => actv.actvTyp == (int)ActivityType.Commander).Select(KingRoadBeside));
            MessageMgr.Notify(typeof(ActvListNtf), list);
        }
        Hear<ActvTmplRankNtf>(actvTmplRankNtf);
        Hear<ActvTmplCommanderNtf>(actvTmplCommanderNtf);
        Hear<ActvLoginNtf>(actvLoginNtf);
    }

    public void ActivityEnd() => Change(actv => actv.endTs = GameTime.Time);
    public void CommanderFacst() => Change(actv => actv.fcastTs = facstTime);
    public void CommanderEnd() => Change(actv => (actv.endTs, actv.closeTs) = (endTime, closeTime));
    public void KingRoadEnd() => CommanderEnd();
    public void CloseActivity() => List(Data.GetAllActv().Values.Where(actv => actv.actvID != actvId));
    public void CloseAllActivity() => List([]);
    public void UIActivityMain1() => PopupManager.I.ShowLayer<UIActivityMain>(new UIActivityMainData());

    /// <summary>The window that shows what was won.</summary>
    public void UIGetRewardList() => UIHelper.ShowReward(
    [
        new() { typ = AssetType.Vm, ID = ConfigID.VM_Gold, val = 7500 },
        new() { typ = AssetType.Item, ID = Hourglass, val = 3 },
        new() { typ = AssetType.Item, ID = Ticket, val = 2 },
    ]);

    /// <summary>Places that bring something, for a ranking that hasn't come.</summary>
    public static List<ActvRankReward> GetActvRankRewards()
    {
        int[] last = [1, 2, 3, 6, 10, 50, 100, 150, 200, 250, 300, 400, 500, 1000];
        return [.. last.Select((place, index) => new ActvRankReward
        {
            fromRank = index == 0 ? 1 : last[index - 1] + 1,
            toRank = place,
            display =
            [
                new() { typ = AssetType.Vm, ID = ConfigID.VM_Gold, val = 10_000 },
                new() { typ = AssetType.Vm, ID = ConfigID.VM_Diamond, val = 10_000 },
                new() { typ = AssetType.Item, ID = Hourglass, val = 3 },
                new() { typ = AssetType.Item, ID = Ticket, val = 2 },
            ],
        })];
    }

    /// <summary>So that its JSON can be fed in again.</summary>
    public static void Write(IMessage notice) =>
        Log.Info($"{notice.GetType().Name}: {JsonSerializer.Serialize(notice, notice.GetType(), withFields)}");

    /// <summary>The player comes on that day, and finds its gift.</summary>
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

    /// <summary>Gets on with all tasks of the king's road, by chance.</summary>
    public void KingRoadRandomTask() => Change(Data.GetActvCalendarById(actvId), road =>
    {
        foreach (var quest in road.cq)
        {
            quest.score += Random.Shared.Next(LeastGain, MostGain + 1);
            bool isDone = quest.score >= road.questCfg.Find(row => row.cfgID == quest.cfgID)?.count;
            if (isDone && quest.state == QuestState.QuestStateGoOn) quest.state = QuestState.QuestStateFinish;
        }
    });

    public void KingRoadUnlockDay() => Change(Data.GetActvCalendarById(actvId), road => road.day = Math.Min(road.day + 1, LastDay));

    /// <summary>The own alliance is about to end.</summary>
    public void UnionDisband()
    {
        if (LPlayer.I.IsPlayerInUnion()) LAllianceMain.I.Own.disbandTimestamp = closeTime;
    }

    protected override void OnStart()
    {
        ActivityMgr.EanbleDebug |= Debug;
        ActivityMgr.AreAllDaysOpen |= jumpKingRoadDay;
        ActivityGameData.DebugJson |= DebugLog;
        if (auto) ActivityList();
    }

    static T? Read<T>(string json) where T : class => json == "" ? null : JsonSerializer.Deserialize<T>(json, withFields);

    static void Hear<T>(string json) where T : class, IMessage
    {
        if (Read<T>(json) is { } notice) MessageMgr.Notify(typeof(T), notice);
    }

    /// <summary>It looks like the other event, begins now and lasts a day.</summary>
    static Actv ExchangeLike(Actv other)
    {
        long now = GameTime.Time;
        var rows = CH<CActvExchange>.RawList();
        MessageMgr.Notify(typeof(ActvTmplExchangeNtf), new ActvTmplExchangeNtf
        {
            actvID = now,
            limits = [.. rows.Select(row => new ActvExchangeLimits { cfgID = row.Id })],
            cfgs =
            [
                .. rows.Select(row => new ActvExchangeCfg
                {
                    cfgID = row.Id,
                    needItems = ThingsOf(row.Needitem),
                    exchangeItems = ThingsOf(row.Changeitem),
                    limit = row.Limit,
                }),
            ],
        });

        var exchange = Copy(other, now, ActivityType.Exchange);
        (exchange.fcastTs, exchange.startTs) = (now, now);
        (exchange.endTs, exchange.closeTs) = (now + TimeSpan.MillisecondsPerDay, now + 2 * TimeSpan.MillisecondsPerDay);
        return exchange;
    }

    static Actv KingRoadBeside(Actv commander)
    {
        const int day = 3;
        var road = Copy(commander, commander.actvID + 1, ActivityType.KingRoad);
        var tasks = CH<CActvKingRoadQuest>.RawList();
        MessageMgr.Notify(typeof(ActvTmplCalendarNtf), new ActvTmplCalendarNtf
        {
            actvID = road.actvID,
            day = day,
            cq = [.. tasks.Select(task => new CalendarQuest { cfgID = task.Id })],
            stageCfg =
            [
                .. CH<CActvKingRoadStage>.RawList().Select(stage => new CalendarStageCfg
                {
                    cfgID = stage.Id,
                    contentID = stage.ContentId,
                    stageID = stage.StageID,
                    stageID2 = stage.StageID2,
                    unlock = stage.Unlock,
                    ActvCommanderStageName1 = stage.ActvCommanderStageName1,
                    ActvCommanderStageName2 = stage.ActvCommanderStageName2,
                }),
            ],
            questCfg =
            [
                .. tasks.Select(task => new CalendarQuestCfg
                {
                    cfgID = task.Id,
                    contentID = task.ContentId,
                    stageID2 = task.StageID2,
                    classID = task.ClassID,
                    displayID = task.DisplayID,
                    count = task.Count,
                    rewards = [.. CH<CReward>.I(task.RewardId)?.Rewards() ?? []],
                    QuestDes = task.QuestDes,
                }),
            ],
        });
        return road;
    }

    static Actv Copy(Actv other, long id, ActivityType type)
    {
        var copy = Read<Actv>(JsonSerializer.Serialize(other, withFields))!;
        (copy.actvID, copy.cfgID, copy.actvTyp) = (id, other.cfgID + 1, (int)type);
        copy.clientInfo?.Type = (int)type;
        return copy;
    }

    static List<TypIDVal> ThingsOf(IEnumerable<CValTypId_isi> things) =>
        [.. things.Select(thing => new TypIDVal { typ = thing.Typ, ID = thing.Id, val = thing.Val })];

    static void List(IEnumerable<Actv> actvs) => MessageMgr.Notify(typeof(ActvListNtf), new ActvListNtf { actvs = [.. actvs] });

    /// <summary>An event that isn't on stays as it is.</summary>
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
