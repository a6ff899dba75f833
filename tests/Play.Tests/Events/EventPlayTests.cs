using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
namespace Testing;

/// <summary>The player's events, opened with the button on the main screen.</summary>
public sealed class EventPlayTests
{
    const string Pages = "Root/Content/Pages/", Banner = "Root/Content/Banner/";
    const double Day = 86_400;

    [Fact]
    public void The_sign_in_event_pays_and_shows_the_presents_of_other_days() => Play.AtStage(17, game =>
    {
        Assert.True(game.IsShown("ActivityBtn/red"));
        game.Click("ActivityBtn/Button");
        game.Within(3, () => game.IsShown(Pages + "UIActivityServenDaysSignIn/Day1/CanGet/Button"));
        game.Seconds(1);
        game.Click(Pages + "UIActivityServenDaysSignIn/Day7/Title");
        Assert.True(game.IsShown(Pages + "UIActivityServenDaysSignIn/Day7/Tip"));
        game.Click(Pages + "UIActivityServenDaysSignIn/Day1/Title");
        Assert.False(game.IsShown(Pages + "UIActivityServenDaysSignIn/Day7/Tip"));
        Assert.True(game.IsShown(Pages + "UIActivityServenDaysSignIn/Day1/Tip"));

        // The tooltip doesn't cover the button.
        game.Click(Pages + "UIActivityServenDaysSignIn/Day1/CanGet/Button");
        game.Within(3, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);

        Assert.False(game.IsShown(Pages + "UIActivityServenDaysSignIn/Day1/Tip"));
        Assert.True(game.IsShown(Pages + "UIActivityServenDaysSignIn/Day1/Gray"));
        game.Seconds(1);
        Assert.Equal(1, game.Node(Pages + "UIActivityServenDaysSignIn/Day1/Gray/Check").Transform.LocalScale.X, tolerance: .01f);
        Assert.Equal(0, ActivityMgr.I.GetRedNum());
    }, window: true);

    [Fact]
    public void Escape_closes_the_hint_of_the_royal_chest_before_the_events() => Play.AtStage(33, game =>
    {
        ActivityMgr.ShowActivityByCfgId(ActivityID.KingsRoad);
        game.WaitFor<UIActivityMain>();
        game.Click(Banner + "UIActivityKingRoadBanner/Chest");
        Assert.True(game.IsShown(Banner + "UIActivityKingRoadBanner/Tip"));

        game.Back();

        Assert.False(game.IsShown(Banner + "UIActivityKingRoadBanner/Tip"));
        Assert.True(PopupManager.I.IsOnTop<UIActivityMain>());
    });

    [Fact]
    public void The_diamond_sources_replace_the_event_window() => Play.AtStage(17, game =>
    {
        game.Click("ActivityBtn/Button");
        game.WaitFor<UIActivityMain>();
        game.Seconds(1);

        game.Click("Root/TopResource/Diamond/Add");

        game.WaitFor<UIComplementPop>();
        game.Seconds(1);
        Assert.Null(PopupManager.I.FindPopup<UIActivityMain>());
    });

    /// <summary>Checks the weekly calendar, and an event whose next round begins at that moment.</summary>
    [Theory]
    [InlineData("UIActivityCalendar")]
    [InlineData("UIActivityThroneWar")]
    public void At_midnight_an_open_event_page_changes_to_the_new_day(string page) => Play.AtStage(36, game =>
    {
        const int evening = 10;
        game.Restart(secondsAway: 2 * Day - evening - Platform.Clock.UtcNow.TimeOfDay.TotalSeconds);
        game.UntilHud();

        // On a slow connection, the client's clock is behind the server's.
        game.Script.Delay<HeartBeatAck>(1);
        GameTime.SyncServerTime();
        Open();
        game.Seconds(evening + 5);
        var turned = Seen();
        Tour.Add($"midnight-{page}");

        PopupManager.I.ClearAllDeepUI();
        game.Seconds(1);
        Open();

        Assert.Empty(Look.Compare(turned, Seen()));

        void Open()
        {
            Assert.True(ActivityMgr.ShowActivityByCfgId(page == "UIActivityCalendar" ? -1 : ActivityID.ThroneWar));
            game.Seconds(1.5f);
        }

        Dictionary<string, string> Seen() => Look.Of(game.Node(Pages + page));
    }, window: true);

    [Fact]
    public void In_a_wide_window_each_bar_of_the_week_begins_under_its_day() => Play.AtStage(33, game =>
    {
        const string page = Pages + "UIActivityCalendar/";
        game.Restart(secondsAway: 4 * Day);
        game.UntilHud();
        game.Resize(1920, 1080);
        Assert.True(ActivityMgr.ShowActivityByCfgId(-1));
        game.Seconds(1.5f);

        int[] days = [.. Game.Data.ActivityGameData.I.calendarDatas.Select(actv => new Logic.CalendarActData(actv))
            .Where(row => row.duration > 0).Select(row => row.startTime)];
        Assert.Contains(days, day => day > 1);
        foreach (var (bar, day) in game.All("Slider/Item").Zip(days))
            Assert.Equal(LeftEdgeOf(game.Node($"{page}Title/Title{day}")), LeftEdgeOf(bar), 8f);

        static float LeftEdgeOf(SceneObject node) =>
            Game.Config.GameInstance.UICamera!.WorldToScreen(node.RectTransform.ToWorld(new(node.RectTransform.Rect.Min, 0))).X;
    }, window: true);

    [Fact]
    public void The_tab_of_an_event_opened_from_elsewhere_is_visible_even_after_a_resize() => Play.AtStage(33, game =>
    {
        const string strip = "Root/Content/Tab/";
        game.Resize(1080, 1920);
        Assert.True(ActivityMgr.ShowActivityByCfgId(-1));
        game.Seconds(1.5f);
        AssertInSight();

        game.Resize(1920, 1080);
        game.Resize(1080, 1920);
        AssertInSight();

        void AssertInSight()
        {
            var view = game.Node(strip + "Tab/View").RectTransform;
            var tabs = view.SceneObject.AllBelow<SkelnTab>();
            var chosen = tabs.Single(tab => tab.On);
            Assert.Same(tabs[^1], chosen);
            Assert.True(view.Rect.Contains(view.ToLocal(UIHelper.CenterOf(chosen.Transform)).XY));
            Assert.True(game.IsShown(strip + "BtnLeft"));
            Assert.False(game.IsShown(strip + "BtnRight"));
        }
    }, window: true);

    [Fact]
    public void The_tabs_of_newly_started_events_come_last() => Play.AtStage(36, game =>
    {
        const int evening = 10;
        game.Restart(secondsAway: 7 * Day - evening - Platform.Clock.UtcNow.TimeOfDay.TotalSeconds);
        AutoOpenMgr.SkipToday();
        game.UntilHud();
        game.Resize(1080, 1920);
        Assert.True(ActivityMgr.ShowActivityByCfgId(-1));
        game.Seconds(1.5f);
        var before = Tabs();

        game.Seconds(evening + 5);

        var after = Tabs();
        var stayed = before.Where(after.Contains).ToList();
        Assert.True(after.Count > stayed.Count);
        Assert.Equal(stayed, after.Take(stayed.Count));

        List<SkelnTab> Tabs() => [.. game.Node("Root/Content/Tab/Tab/View").AllBelow<SkelnTab>()];
    });

    /// <summary>On the seventh day, other events end as well.</summary>
    [Theory]
    [InlineData(1000007, 18, "UIActivityExchange", "UIActivityServenDaysSignIn")]
    [InlineData(1000001, 6, "UIActivityPassLevelRank", "UIActivityServenDaysSignIn")]
    public void When_an_event_ends_the_first_of_the_others_is_shown(int id, int lastDay, string page, string next) =>
        Play.AtStage(36, game =>
        {
            const int evening = 10;
            game.Restart(secondsAway: (lastDay + 1) * Day - evening - Platform.Clock.UtcNow.TimeOfDay.TotalSeconds);
            AutoOpenMgr.SkipToday();
            game.UntilHud();
            ActivityMgr.ShowActivityByCfgId(id);
            game.Within(3, () => game.IsShown(Pages + page));

            game.Seconds(evening + 5);

            Assert.True(game.IsShown(Pages + next));
        });

    [Fact]
    public void Every_go_button_leads_somewhere() => Play.AtStage(33, game =>
    {
        // The types of the events' tasks, and the destinations of the races and the king's road.
        var kinds = Cfg.H.TableSet.Current.All<Cfg.G.CActvQuest>().Select(task => task.QuestType);
        foreach (int kind in kinds.Concat([202, 502, 504, 505, 601, 712, 2001, 9999]).Distinct())
        {
            TaskUtils.GoTo(kind);
            game.Seconds(1);
            PopupManager.I.ClearAllDeepUI();
            game.Seconds(.5f);
        }
    });

    [Fact]
    public void The_battle_pass_and_the_kings_road_pay_pending_rewards() => Play.AtStage(33, game =>
    {
        ActivityMgr.ShowActivityByCfgId(1000005);
        game.Seconds(1.5f);
        var claim = game.PositionOf(Banner + "UIActivityBattlePassBanner/Button");
        game.Click(Banner + "UIActivityBattlePassBanner/Button");
        game.WaitFor<UIGetRewardList>();
        game.Seconds(2);
        game.Back();
        game.Seconds(1);
        Assert.False(game.IsShown(Banner + "UIActivityBattlePassBanner/Button"));
        Assert.True(game.IsShown(Banner + "UIActivityBattlePassBanner/Button1"));

        // A second click at the position of the claim button must not buy anything.
        game.Give(ConfigID.VM_Diamond, 1000);
        game.Tap(claim);
        game.Seconds(1);
        Assert.True(game.IsShown(Banner + "UIActivityBattlePassBanner/Button1"));

        // The button shows the price, so a click buys the pass. Its rewards for the steps reached so far can then be claimed.
        game.Click(Banner + "UIActivityBattlePassBanner/Button1");
        game.Seconds(1);
        Assert.True(game.IsShown(Banner + "UIActivityBattlePassBanner/Button"));

        // Progress that is made while another window covers the events is shown afterwards.
        ActivityMgr.ShowActivityByCfgId(ActivityID.KingsRoad);
        game.Seconds(1);
        PopupManager.I.ShowLayer<UIPlayerMain>();
        game.Seconds(1);
        game.Player.Raise(new DeedDone(Deed.HeroDraws, 100));
        game.Seconds(1);
        PopupManager.I.ClosePopup<UIPlayerMain>();
        game.Seconds(1);
        game.Click(game.All("ReceiveBtn")[0]);
        game.Seconds(1);
        var road = ActivityMgr.I.GetActivityByCfgId(ActivityID.KingsRoad)!;
        Assert.Equal(1, Game.Data.ActivityGameData.I.GetActvCalendarById(road.Id)!.score);
    });

    [Fact]
    public void A_player_who_leaves_the_kings_road_before_the_answer_still_sees_the_reward() => Play.AtStage(33, game =>
    {
        ActivityMgr.ShowActivityByCfgId(ActivityID.KingsRoad);
        game.WaitFor<UIActivityMain>();
        game.Player.Raise(new DeedDone(Deed.HeroDraws, 100));
        game.Seconds(1);
        game.Script.Delay<ActvCalQuestRewardAck>(1.5f);
        game.Click(game.All("ReceiveBtn")[0]);

        game.Back();

        game.WaitFor<UIGetRewardList>();
    });

    [Fact]
    public void Tour_of_the_pages() => Play.AtStage(33, game =>
    {
        foreach (int daysLater in (int[])[0, 7, 3, 6, 3, 2])
        {
            if (daysLater > 0)
            {
                AutoOpenMgr.SkipToday();
                game.Restart(daysLater * Day);
                game.UntilHud();
            }

            UIActivityMain.Open(null);
            game.Seconds(1.5f);
            foreach (var activity in ActivityMgr.I.Activities)
            {
                if (daysLater > 0 && activity.Brief.ActvInfo!.order != 1_000_850) continue;

                ActivityMgr.ShowActivity(activity.Id);
                game.Seconds(1.5f);
                Tour.Add($"event-{(ActivityType)activity.Brief.ActvInfo!.Type}");
            }
        }
    }, window: true);

    [Fact]
    public void The_wheel_starts_spinning_at_once_and_stops_on_the_result_of_a_late_answer() => OnDay(7, game =>
    {
        const string wheel = Banner + "UIActivityLuckyWheelBanner/BGs/";
        var disc = game.Node(wheel + "Turntable_cont/Turntable").Transform;
        foreach (int field in (int[])[4, 10])
        {
            game.Click(wheel + $"Turntable_cont/Turntable/ltems/Item{field}/sp_add");
            game.WaitFor<UIActivityLuckyWheelChooseReward>();
            if (field == 4) Tour.Add("wheel-choice");
            game.Click("Root/Animation/content/BackGround/CommonBtn");
            game.Seconds(1);
        }

        Assert.True(ActivityGameData().data.firstFree);
        game.Script.Delay<cspb.ActvLuckyWheelLotteryAck>(2);
        game.Click(wheel + "Btn_group/FreeBtn");
        game.Seconds(1);
        float before = disc.LocalEuler.Z;
        game.Seconds(.1f);
        Assert.NotEqual(before, disc.LocalEuler.Z);
        Assert.True(game.Node(wheel + "Turntable_cont/Turntable/Turning").Get<Image>().Color.A > .8f); // Sharp fields would flicker.
        Tour.Add("wheel-turning");

        game.Within(20, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);

        int hit = ActivityGameData().data.gridMap.Single(grid => grid.hitCount == 1).cfgID;
        Assert.Equal((hit - 1) * 30, ((disc.LocalEuler.Z % 360) + 360) % 360, tolerance: .5f);
        Assert.Equal(1, ActivityGameData().data.stage.totalCount);
        Assert.False(ActivityGameData().data.firstFree);

        // A player who opens another event before the answer sees the reward there, and finds the wheel at rest on their return.
        game.Back();
        game.Seconds(1);
        game.Grant(Amount.Diamonds(500));
        game.Seconds(1);
        game.Script.Delay<cspb.ActvLuckyWheelLotteryAck>(2);
        PayAndLeave();
        game.Within(5, IsRewardShown);
        game.Back();
        game.Seconds(1);
        ActivityMgr.ShowActivityByCfgId(ActivityID.LuckyWheel);
        game.Seconds(1);
        float left = disc.LocalEuler.Z;
        game.Seconds(.2f);
        Assert.Equal((left, 2), (disc.LocalEuler.Z, ActivityGameData().data.stage.totalCount));

        // A player who leaves while the wheel slows down has already seen the result.
        PayAndLeave();
        game.Seconds(5);
        Assert.Equal((false, 3), (IsRewardShown(), ActivityGameData().data.stage.totalCount));

        void PayAndLeave()
        {
            game.Click(wheel + "Btn_group/OnceBtn");
            game.Seconds(1);
            game.Click("ButtonGroup/BtnGoldM1");
            game.Seconds(1);
            ActivityMgr.ShowActivity(-1);
        }

        static bool IsRewardShown() => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true;

        static cspb.ActvLuckyWheelNtf ActivityGameData() =>
            Game.Data.ActivityGameData.I.GetActvLuckyWheelById(ActivityMgr.I.GetActivityByCfgId(ActivityID.LuckyWheel)!.Id)!;
    });

    [Fact]
    public void Tokens_buy_an_offer_until_it_is_used_up() => OnDay(16, game =>
    {
        const int tokens = 5000002, hourOfGold = 1041;
        game.Grant(Amount.Item(tokens, 100));
        game.Seconds(1);
        Tour.Add("event-exchange-before");

        int place = ActivityMgr.I.Activities.Single(activity =>
            activity.Brief.Order == 1_000_850).Content.Modules.OfType<ActivityExchangeModule>().Single()
            .ExchangeList.ToList().FindIndex(offer => offer.exchangeItems[0].ID == hourOfGold);
        var button = game.All("Item/Button")[place];
        game.Click(button);
        game.Seconds(1.5f);
        Tour.Add("event-exchange-after");

        Assert.Equal(1, game.Player.Assets["item", hourOfGold]);
        Assert.Equal(LocalizationMgr.Get("Actv_Exchange_Limit"), button.Get<Text>("Text").Value);
    });

    [Fact]
    public void The_result_of_a_stage_lists_the_tokens_it_dropped() => OnDay(16, game =>
    {
        const int tokens = 5000002;
        PopupManager.I.ClearAllDeepUI();
        game.Grant(Amount.Item(tokens, 40));
        game.Seconds(1);
        new LevelScreen(game).Open().Fight();

        SceneBattleManager.I.FightEnd(SpriteCampEnum.CAMP_SELF);
        game.Within(5, () => game.IsShown("Content/Soldier/Text"));
        game.Seconds(1);
        Tour.Add("stage-result-tokens");

        Assert.Equal($"x{game.Player.Assets["item", tokens] - 40}", game.Text("Content/Soldier/Text"));
        Assert.InRange(game.Player.Assets["item", tokens], 41, 43);
    }, stage: 26); // The result of every fifth stage shows its soldier there instead.

    [Fact]
    public void The_summary_of_automatic_fights_includes_the_tokens_they_dropped() => OnDay(16, game =>
    {
        const int tokens = 5000002;
        PopupManager.I.ClearAllDeepUI();
        game.Grant(Amount.Item(tokens, 40));
        game.Seconds(1);
        new LevelScreen(game).With(LevelScreen.Unbeatable).OpenAndSkipAdvice().Fight();
        game.Click("BattleIn/HangUp");
        game.Within(120, () => game.Player.Progress.Stage == 28 && SceneBattleManager.I.IsFighting);

        game.Back();
        game.Click("Pause/Quit");
        game.Within(2, () => PopupManager.I.IsOnTop<UIHangUpReward>());

        var sum = ((UIHangUpRewardData)PopupManager.I.FindPopup<UIHangUpReward>()!.Data!).rewards;
        Assert.Equal(game.Player.Assets["item", tokens] - 40, sum.Find(reward => reward.ID == tokens)?.val);
    }, stage: 26);

    [Fact]
    public void Players_in_the_commander_ranking_can_be_inspected() => OnDay(10, game =>
    {
        game.Click(Banner + "UIActivityCommanderBanner/Reward/BgBtn");
        game.Seconds(1.5f);
        game.Click(game.All("RankListScrollView/Content/Item(Clone)/Item/Head_q5")[1]);
        game.WaitFor<UIOtherPlayerData>();
        game.Seconds(1);
        Tour.Add("commander-place-opened");
        Assert.Contains("UiOtherPlayer", GameDriver.HitAt(new(Platform.Screen.Width / 2, Platform.Screen.Height / 2)));
    });

    [Fact]
    public void The_text_of_a_banner_uses_the_available_width_in_every_window() => OnDay(10, game =>
    {
        var words = game.Node(Banner + "UIActivityCommanderBanner/Desc").RectTransform;
        var banner = words.SceneObject.Parent!.RectTransform;
        (int, int, float)[] screens = [(1920, 1080, 860), (1280, 1024, 860), (1080, 1920, 532), (1600, 1000, 860)];
        foreach (var (width, height, free) in screens)
        {
            game.Resize(width, height);
            game.Seconds(1);
            float right = UI.RectTransformHelper.RectIn(banner, words).Max.X;
            Assert.Equal(free, banner.Rect.Max.X - right, 1f);
        }
    });

    [Fact]
    public void Tour_of_the_popups() => OnDay(10, game =>
    {
        long race = ActivityMgr.I.GetActivityByCfgId(ActivityID.Commander)!.Id;
        game.Player.Raise(new DeedDone(Deed.Monsters, 4));
        game.Seconds(1);
        Show(game, "race-places", () => game.Click(Banner + "UIActivityCommanderBanner/Reward/BgBtn"));
        Show(game, "race-places-of-all", () =>
        {
            game.Click(Banner + "UIActivityCommanderBanner/Reward/BgBtn");
            game.Seconds(1);
            game.Click("Root/BG/BG1/Tab/tab2");
        });
        Show(game, "race-prizes", () =>
        {
            game.Click(Banner + "UIActivityCommanderBanner/Reward/BgBtn");
            game.Seconds(1);
            game.Click("Root/BG/BG1/Tab/RewardBtn");
        });
        Show(game, "race-points", () => game.Click(Pages + "UIActivityCommander/Top/Info"));
        Show(game, "event-rules", () => game.Click(Banner + "UIActivityCommanderBanner/Info"));

        ActivityMgr.ShowActivity(-1);
        game.Seconds(1);
        Show(game, "calendar-tip", () => game.Click(game.All(Pages + "UIActivityCalendar/ScrollView/Viewport/Content/Item1")[1]));
    });

    [Fact]
    public void Turning_off_the_spin_confirmation_doesnt_skip_the_price_of_refilling_the_wheel() => OnDay(7, game =>
    {
        const int firstField = 1;
        var wheel = ActivityMgr.I.GetActivityByCfgId(ActivityID.LuckyWheel)!;
        MaskGameData.I.SecondConfirm[(int)OpenSecondEnum.Gold] = true;
        game.Grant(Amount.Diamonds(10_000));
        game.Player.Wheels.Runs[wheel.Id].Hits[firstField] = 1;
        Game.Data.ActivityGameData.I.ReqActvInfo(wheel.Id);
        game.Seconds(1);

        game.Click(Banner + "UIActivityLuckyWheelBanner/BGs/Refresh_time/switch");

        game.Seconds(1);
        Assert.Contains("5000", game.Text("Content/TxtInfo"));
    });

    [Fact]
    public void Tour_of_the_wheels_popups() => OnDay(7, game =>
    {
        const string wheel = Banner + "UIActivityLuckyWheelBanner/BGs/";
        Show(game, "wheel-prizes", () => game.Click(wheel + "TurntablePointerNode/Gift_icon"));
        Show(game, "wheel-chances", () => game.Click(wheel + "Probability_button"));
    });

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1080, 1920)]
    public void The_click_that_closes_a_prize_of_the_road_claims_the_one_beneath(int width, int height) => Play.AtStage(33, game =>
    {
        game.Resize(width, height);
        ActivityMgr.ShowActivityByCfgId(ActivityID.KingsRoad);
        game.Seconds(1.5f);
        foreach (var deed in (Deed[])[Deed.HeroLevels, Deed.HeroDraws])
            game.Player.Raise(new DeedDone(deed, 100));
        game.Seconds(1);
        SceneObject[] Claims() => [.. game.All("ReceiveBtn").Where(button => button.IsActiveInScene)];
        int ready = Claims().Length;
        game.Click(Claims()[0]);
        game.WaitFor<UIGetRewardList>();
        game.Seconds(.8f);

        game.Tap(game.PositionOf(Claims()[0]));

        game.Within(3, () => Claims().Length == ready - 2);
        game.WaitFor<UIGetRewardList>();
    });

    [Fact]
    public void The_click_that_closes_a_prize_for_spinning_claims_the_one_beneath() => OnDay(7, game =>
    {
        const int spins = 25;
        game.Resize(1080, 1920);
        var wheel = ActivityMgr.I.GetActivityByCfgId(ActivityID.LuckyWheel)!;
        game.Player.Wheels.Runs[wheel.Id].Spins = spins;
        Game.Data.ActivityGameData.I.ReqActvInfo(wheel.Id);
        game.Seconds(1);
        game.Click(Banner + "UIActivityLuckyWheelBanner/BGs/TurntablePointerNode/Gift_icon");
        game.Seconds(1);
        int waiting = game.All("ButtonYe").Length;
        game.Click(game.All("ButtonYe")[0]);
        game.WaitFor<UIGetRewardList>();
        game.Seconds(.8f);

        game.Tap(game.PositionOf(game.All("ButtonYe")[0]));

        game.Within(3, () => game.All("ButtonYe").Length == waiting - 2);
    });

    [Fact]
    public void Tour_of_the_road_and_the_ranking() => Play.AtStage(33, game =>
    {
        ActivityMgr.ShowActivityByCfgId(ActivityID.KingsRoad);
        game.Seconds(1.5f);
        game.Click(Pages + "UIActivityKingRoad/Top/Tab2/View/Content/tab3");
        game.Seconds(1);
        game.Click(Banner + "UIActivityKingRoadBanner/Chest");
        game.Seconds(.5f);
        Tour.Add("road-chest");

        ActivityMgr.ShowActivityByCfgId(ActivityID.StageRanking);
        game.Seconds(1);
        Show(game, "ranking-prizes", () => game.Click(Banner + "UIActivityPassLevelBanner/Reward/BgBtn"));
    }, window: true);

    static void Show(PlayDriver game, string name, Action open)
    {
        open();
        game.Seconds(1.2f);
        Tour.Add(name);
        game.Back();
        game.Seconds(1);
    }

    /// <summary>Runs the test the given number of days after the server's first day, with that day's large event open.</summary>
    static void OnDay(int daysLater, Action<PlayDriver> test, int stage = 25) => Play.AtStage(stage, game =>
    {
        game.Restart(daysLater * Day);
        AutoOpenMgr.SkipToday();
        game.UntilHud();
        var today = ActivityMgr.I.Activities.Single(activity => activity.Brief.Order == 1_000_850);
        ActivityMgr.ShowActivity(today.Id);
        game.Seconds(2);
        test(game);
    }, window: true);
}
