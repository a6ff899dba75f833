using System.Text.Json;
using Game.Data;

namespace Logic;

/// <summary>
/// Helps those who make events: it gives the client some without a server, and shows them as they will be later. What it changes lasts
/// until the server says otherwise. The console reaches it by <see cref="EventOrders"/>.
/// </summary>
public sealed class UIActivityTest : Component
{
    const int LastDay = 5;
    const int LeastGain = 1000;
    const int MostGain = 9999;

    static readonly JsonSerializerOptions withFields = new() { IncludeFields = true, IgnoreReadOnlyProperties = true };

    /// <summary>Whether the log shows each notice of an event as it comes.</summary>
    internal static bool IsTelling { get; set; }

    /// <summary>A notice in JSON, as are the next three; empty for none.</summary>
    public string actvListNtf = "";
    public string actvTmplRankNtf = "";
    public string actvTmplCommanderNtf = "";
    public string actvLoginNtf = "";

    /// <summary>Whether the notices are heard at the start.</summary>
    public bool auto;

    /// <inheritdoc cref="ActivityMgr.EanbleDebug"/>
    public bool Debug;

    /// <inheritdoc cref="IsTelling"/>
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

    internal static void Tell(IMessage notice)
    {
        if (IsTelling)
            Log.Info($"{notice.GetType().Name} {JsonSerializer.Serialize(notice, notice.GetType(), withFields)}");
    }

    /// <summary>Lets the game hear the events of the test, and with them an exchange that has all offers of the tables.</summary>
    public void ActivityList()
    {
        if (Read<ActvListNtf>(actvListNtf) is { } list)
        {
            foreach (var (actv, content) in MakeUp(list.actvs))
            {
                MessageMgr.Notify(content.GetType(), content);
                list.actvs.Add(actv);
            }

            MessageMgr.Notify(typeof(ActvListNtf), list);
        }

        Hear<ActvTmplRankNtf>(actvTmplRankNtf);
        Hear<ActvTmplCommanderNtf>(actvTmplCommanderNtf);
        Hear<ActvLoginNtf>(actvLoginNtf);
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

    /// <summary>Gets on with all tasks of the king's road, at random.</summary>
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
        IsTelling |= DebugLog;
        ActivityMgr.EanbleDebug |= Debug;
        ActivityMgr.AreAllDaysOpen |= jumpKingRoadDay;
        if (auto) ActivityList();
    }

    List<(Actv Event, IMessage Content)> MakeUp(List<Actv> given)
    {
        List<(Actv, IMessage)> madeUp = [];
        if (given is [var first, ..]) madeUp.Add(MadeUpEvents.ExchangeLike(first));
        if (debugKingRoad)
        {
            var commanders = given.Where(actv => actv.actvTyp == (int)ActivityType.Commander);
            madeUp.AddRange(commanders.Select(MadeUpEvents.KingRoadBeside));
        }

        return madeUp;
    }

    static T? Read<T>(string json) where T : class => json == "" ? null : JsonSerializer.Deserialize<T>(json, withFields);

    static void Hear<T>(string json) where T : class, IMessage
    {
        if (Read<T>(json) is { } notice) MessageMgr.Notify(typeof(T), notice);
    }

    static void List(IEnumerable<Actv> actvs) => MessageMgr.Notify(typeof(ActvListNtf), new ActvListNtf { actvs = [.. actvs] });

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
        MessageMgr.Notify(typeof(T), notice);
    }
}
