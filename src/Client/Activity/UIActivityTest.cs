using System.Text.Json;
using Game.Data;

namespace Logic;

/// <summary>
/// Helps those who make events: it gives the client some without a server, and shows them as they will be later. What it changes lasts
/// until the server says otherwise. In the console's command line "event" lists them, "event end 12" ends one, and "event alone" is
/// <see cref="ActivityMgr.EanbleDebug"/>.
/// </summary>
public sealed partial class UIActivityTest : Component
{
    const int LastDay = 5;
    const int LeastGain = 1000;
    const int MostGain = 9999;

    static readonly JsonSerializerOptions withFields = new() { IncludeFields = true, IgnoreReadOnlyProperties = true };

    static readonly Dictionary<string, Action<UIActivityTest>> orders = new()
    {
        ["end"] = test => test.ActivityEnd(),
        ["close"] = test => test.CloseActivity(),
        ["close-all"] = test => test.CloseAllActivity(),
        ["announce"] = test => test.CommanderFacst(),
        ["until"] = test => test.CommanderEnd(),
        ["disband"] = test => test.UnionDisband(),
        ["sign"] = test => test.ServenSignDaysLogin(),
        ["gift"] = test => test.ServenSignDaysLoginReward(),
        ["tasks"] = test => test.KingRoadRandomTask(),
        ["day"] = test => test.KingRoadUnlockDay(),
        ["days"] = _ => ActivityMgr.AreAllDaysOpen = true,
        ["rewards"] = test => test.UIGetRewardList(),
        ["alone"] = _ => ActivityMgr.EanbleDebug ^= true,
        ["log"] = _ => isTelling ^= true,
    };

    static bool isTelling;

    /// <summary>A notice in JSON, as are the next three; empty for none.</summary>
    public string actvListNtf = "";
    public string actvTmplRankNtf = "";
    public string actvTmplCommanderNtf = "";
    public string actvLoginNtf = "";

    /// <summary>Whether the notices are heard at the start.</summary>
    public bool auto;

    /// <inheritdoc cref="ActivityMgr.EanbleDebug"/>
    public bool Debug;

    /// <summary>Whether the log shows each notice of an event as it comes, in the form that the texts above have.</summary>
    public bool DebugLog;

    /// <inheritdoc cref="ActivityMgr.AreAllDaysOpen"/>
    public bool jumpKingRoadDay;

    /// <summary>Whether each event of a commander brings a king's road, with all tasks that the tables know.</summary>
    public bool debugKingRoad;

    /// <summary>The event that all else is about.</summary>
    public long actvId;

    /// <summary>The day of the sign-in.</summary>
    public int signDay = 1;

    /// <summary>The times that an event is to get, in milliseconds of the server's clock.</summary>
    public long facstTime, endTime, closeTime;

    static ActivityGameData Data => ActivityGameData.I;

    /// <summary>Without an order it lists the events.</summary>
    /// <param name="words">An order, an event, and the day of a sign-in or the minutes until then.</param>
    public static void Run(string[] words)
    {
        if (words is not [var order, .. var numbers] || !orders.TryGetValue(order, out var act))
        {
            foreach (var activity in ActivityMgr.I.Activities)
                Log.Info($"{activity.Id} {activity.Brief.Name}: {activity.Brief.CurrentState}");
            return;
        }

        var test = new SceneObject("Events").Add<UIActivityTest>();
        if (long.TryParse(numbers.ElementAtOrDefault(0), out long id)) test.actvId = id;
        if (int.TryParse(numbers.ElementAtOrDefault(1), out int day)) test.signDay = day;

        // Orders about a time take the same number for minutes.
        long then = GameTime.Time + test.signDay * (long)TimeSpan.MillisecondsPerMinute;
        test.facstTime = then;
        test.endTime = then;
        test.closeTime = then;

        act(test);
        test.SceneObject.Destroy();
    }

    internal static void Tell(IMessage notice)
    {
        if (isTelling)
            Log.Info($"{notice.GetType().Name} {JsonSerializer.Serialize(notice, notice.GetType(), withFields)}");
    }

    /// <summary>Lets the game hear the events of the test, and with them an exchange that has all offers of the tables.</summary>
    public void ActivityList()
    {
        if (Read<ActvListNtf>(actvListNtf) is { } list)
        {
            var madeUp = list.actvs.Take(1).Select(ExchangeLike).ToList();
            if (debugKingRoad)
                madeUp.AddRange(list.actvs.Where(actv => actv.actvTyp == (int)ActivityType.Commander).Select(KingRoadBeside));

            foreach (var (_, notice) in madeUp) Hear(notice);
            List([.. list.actvs, .. madeUp.Select(made => made.Event)]);
        }

        Hear(Read<ActvTmplRankNtf>(actvTmplRankNtf));
        Hear(Read<ActvTmplCommanderNtf>(actvTmplCommanderNtf));
        Hear(Read<ActvLoginNtf>(actvLoginNtf));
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
            Some(AssetType.Vm, CfgConst.GoldId, 7500), Some(AssetType.Item, CfgConst.NormalTicketId, 3),
            Some(AssetType.Item, CfgConst.AdvancedTicketId, 2),
        ],
    });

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
            if (isDone && quest.state == QuestStateGoOn) quest.state = QuestStateFinish;
        }
    });

    public void KingRoadUnlockDay() => Change(Data.GetActvCalendarById(actvId), road => road.day = Math.Min(road.day + 1, LastDay));

    /// <summary>Lets the player's own alliance end when the events of the test do.</summary>
    public void UnionDisband()
    {
        if (LPlayer.I.IsPlayerInUnion()) LAllianceMain.I.Own.disbandTimestamp = closeTime;
    }

    protected override void OnStart()
    {
        isTelling |= DebugLog;
        ActivityMgr.EanbleDebug |= Debug;
        ActivityMgr.AreAllDaysOpen |= jumpKingRoadDay;
        if (auto) ActivityList();
    }

    static T? Read<T>(string json) where T : class => json == "" ? null : JsonSerializer.Deserialize<T>(json, withFields);

    static void Hear(IMessage? notice)
    {
        if (notice != null) MessageMgr.Notify(notice.GetType(), notice);
    }

    static void List(IEnumerable<Actv> actvs) => Hear(new ActvListNtf { actvs = [.. actvs] });

    /// <summary>Changes the chosen event and announces that, if the event is on.</summary>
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
        Hear(notice);
    }
}
