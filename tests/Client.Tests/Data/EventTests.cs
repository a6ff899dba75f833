using static Client.Tests.TestClient;

namespace Client.Tests;

/// <summary>How the client shows the server's events.</summary>
public class EventTests
{
    const long First = 10, Second = 20;
    const int Crystal = CfgConst.CrystalId;

    static ActivityMgr Events => ActivityMgr.I;

    [Fact]
    public void Only_listed_events_exist_and_a_notice_may_arrive_before_the_list() => Follow(_ =>
    {
        var gone = Record<long>(TEventType.ActivityDel);
        Hear(new ActvLoginNtf { actvID = Second, rewards = { [1] = true, [2] = false, [3] = false } });
        List(SignIn(First), SignIn(Second));
        Assert.Equal(2, Events.GetRedNum());

        List(SignIn(First));
        Assert.Equal([Second], gone);
        Assert.Null(Events.GetActivityById(Second));
        Assert.Equal(0, Events.GetRedNum());
    });

    [Theory]
    [InlineData(7, 250, 0, ExchangeState.CanExchange, 2)]
    [InlineData(7, 50, 0, ExchangeState.NoExchange, 0)]
    [InlineData(7, 250, 5, ExchangeState.OutLimit, 2)]
    public void An_exchange_offer_knows_how_often_it_is_affordable(int items, int crystal, int made, ExchangeState expected, int times) =>
        Follow(game =>
    {
        game.Grant(LocalServer.Amount.Item(1031, items), new("vm", Crystal, crystal));
        var offer = new ActvExchangeCfg
        {
            cfgID = 1,
            limit = 5,
            needItems = [new() { typ = "item", ID = 1031, val = 2 }, new() { typ = "vm", ID = Crystal, val = 100 }],
        };

        List(new Actv { actvID = First, clientInfo = new() { Type = (int)ActivityType.Exchange } });
        Hear(new ActvTmplExchangeNtf { actvID = First, cfgs = [offer], limits = [new() { cfgID = 1, cnt = made }] });

        var module = (ActivityExchangeModule)Events.GetActivityById(First)!.Content.GetModule((int)ActivityType.Exchange)!;
        Assert.Equal((expected, times), (module.ExchangeList[0].State, module.ExchangeList[0].ExchangeCnt));
    });

    [Fact]
    public void Each_affordable_exchange_offer_counts_for_the_red_dot() => Follow(game =>
    {
        game.Grant(LocalServer.Amount.Item(1031, 7));
        List(new Actv { actvID = First, clientInfo = new() { Type = (int)ActivityType.Exchange } });
        Hear(new ActvTmplExchangeNtf { actvID = First, cfgs = [Offer(1, price: 2), Offer(2, price: 7), Offer(3, price: 8)] });

        Assert.Equal(2, Events.GetRedNum());

        static ActvExchangeCfg Offer(int id, int price) =>
            new() { cfgID = id, limit = 1, needItems = [new() { typ = "item", ID = 1031, val = price }] };
    });

    [Fact]
    public void Every_claim_is_followed_by_a_request_for_the_events_state_even_if_refused() => Follow(_ =>
    {
        List(
            new() { actvID = First, clientInfo = new() { Type = (int)ActivityType.Commander } },
            new() { actvID = Second, clientInfo = new() { Type = (int)ActivityType.KingRoad } });
        Hear(new ActvTmplCommanderNtf { actvID = First });
        Hear(new ActvTmplCalendarNtf { actvID = Second });
        List<long> asked = [];
        MessageMgr.Trace = (_, message) =>
        {
            if (message is ActvInfoReq request) asked.Add(request.actvID);
        };

        var claims = ActivityGameData.I;
        claims.ReqTakeQuestReward(First, questID: 1, stage: 1);
        Hear(new ActvComQuestRewardAck());
        claims.ReqActvCalQuestReward(Second, questID: 1);
        Hear(new ActvCalQuestRewardAck { err = ErrCodeConditionFailed });
        claims.ReqActvCalChestReward(Second);
        Hear(new ActvCalChestRewardAck());
        claims.ReqActvDiamondPaying(Second, questID: 1);
        Hear(new ActvCalQuestExchangeItemsAck());
        Hear(new ActvExchangeAck { actvID = First });
        Assert.Equal([First, Second, Second, Second, First], asked);
    });

    [Fact]
    public void On_the_kings_road_everything_claimable_up_to_today_counts() => Follow(_ =>
    {
        List(new Actv { actvID = First, clientInfo = new() { Type = (int)ActivityType.KingRoad } });
        Hear(new ActvTmplCalendarNtf
        {
            actvID = First,
            day = 2,
            questCfg = [Task(1, 101), Task(2, 201), Task(3, 301), Gift(4, price: 0), Gift(5, price: 30)],
            cq = [Done(1), Done(2), Done(3), new() { cfgID = 4 }, new() { cfgID = 5 }],
        });

        Assert.Equal(3, Events.GetRedNum());

        static CalendarQuestCfg Task(int id, int group) => new() { cfgID = id, stageID2 = group, classID = 101, count = 1 };
        static CalendarQuestCfg Gift(int id, int price) => new() { cfgID = id, stageID2 = 103, currentPrice = price };
        static CalendarQuest Done(int id) => new() { cfgID = id, state = QuestStateFinish };
    });

    /// <summary>Start and end are in days from today. Events that are over aren't listed.</summary>
    [Theory]
    [InlineData(-3, 2, 0, 2)]
    [InlineData(1, 4, 1, 3)]
    [InlineData(2, 20, 2, 5)]
    [InlineData(-10, 30, 0, 7)]
    [InlineData(-5, -1, 0, -1)]
    public void A_bar_of_the_calendar_covers_the_days_of_its_event(int start, int end, int column, int days) => Follow(_ =>
    {
        var row = new CalendarActData(new Actv { startTs = DayFromNow(start), closeTs = DayFromNow(end) });

        Assert.Equal((column, days), (row.startTime, row.duration));

        static long DayFromNow(int day) => (GameTime.Time / TimeSpan.MillisecondsPerDay + day) * TimeSpan.MillisecondsPerDay;
    });

    [Fact]
    public void Event_designers_can_preview_events_without_a_server() => Follow(_ =>
    {
        var events = new SceneObject("Events").Add<UIActivityTest>();
        long soon = GameTime.Time + 9000;
        events.actvListNtf = $$$"""
            {"actvs":[{"actvID":10,"endTs":{{{soon}}},"closeTs":{{{soon}}},"clientInfo":{"Type":2}},{"actvID":20,"clientInfo":{"Type":4}},
                {"actvID":30,"actvTyp":3,"clientInfo":{"Type":3,"LevelShowup":99}}]}
            """;
        events.actvLoginNtf = """{"actvID":10,"rewards":{"1":true}}""";
        events.auto = events.debugKingRoad = true;
        Stage.Step();
        Assert.NotEmpty(ActivityGameData.I.GetActvCalendarById(31)!.cq);
        Assert.Equal((ActivityState.Going, 0), (Events.GetActivityById(First)!.Brief.CurrentState, Events.GetRedNum()));
        var exchange = Events.Activities.Single(activity => activity.Brief.ActvInfo?.Type == (int)ActivityType.Exchange);
        Assert.NotEmpty(ActivityGameData.I.GetActvExchangeById(exchange.Id)!.cfgs);

        GMGameData.RunLine("event sign 10 2");
        Assert.Equal((2, 1), (ActivityGameData.I.GetActvLoginById(First)!.loginDays, Events.GetRedNum()));

        Hear(new ActvTmplCalendarNtf
        {
            actvID = Second,
            day = 5,
            questCfg = [new() { cfgID = 1, stageID2 = 101, classID = 101, count = 1000 }],
            cq = [new() { cfgID = 1 }],
        });
        GMGameData.RunLine("event day 20");
        GMGameData.RunLine("event tasks 20");
        Assert.Equal((5, 2), (ActivityGameData.I.GetActvCalendarById(Second)!.day, Events.GetRedNum()));

        ActivityMgr.EanbleDebug = true;
        ActivityGameData.I.ReqActvCalQuestReward(Second, 1);
        Assert.Equal(1, Events.GetRedNum());

        var offers = ActivityGameData.I.GetActvExchangeById(exchange.Id)!;
        var price = offers.cfgs[0].needItems[0];
        Hear(new AssetNtf { assets = [new() { typ = price.typ, ID = price.ID, val = 3 * price.val }] });
        ActivityGameData.I.ReqActvExchange(exchange.Id, offers.cfgs[0].cfgID, 1);
        Assert.Equal((1, 2 * price.val), (offers.limits[0].cnt, ActivityExchangeModule.Owned(price)));

        // Between the two commands, the event is over but not closed yet.
        GMGameData.RunLine("event end 10");
        Assert.Equal(ActivityState.End, Events.GetActivityById(First)!.Brief.CurrentState);
        GMGameData.RunLine("event close 10");
        Assert.Null(Events.GetActivityById(First));
    });

    static Actv SignIn(long id) => new() { actvID = id, clientInfo = new() { Type = (int)ActivityType.SevenDaysSignIn } };

    static void List(params List<Actv> actvs) => Hear(new ActvListNtf { actvs = actvs });

    static void Follow(Action<TestClient> test) => Run(game =>
    {
        ActivityGameData.I.Init();
        Events.Init();
        test(game);
    });
}
