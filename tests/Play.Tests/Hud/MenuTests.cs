namespace Testing;

/// <summary>The main screen: its menu, counters and sounds, and the news above it.</summary>
public sealed class MenuTests
{
    static UIMainPopup Hud => UIMainPopup.I!;

    static string? Toast => FloatTips.UIInstance.CurrentText;

    [Fact]
    public void Music_and_clicks_are_heard_except_while_the_game_is_minimized() => Play.AtStage(6, game =>
    {
        game.Seconds(1);
        Assert.Equal(["music_road"], game.Heard);

        game.Click("Menu/Hero");
        Assert.Contains("click", game.Heard);

        Host.Pause(true);
        game.Seconds(1);
        Assert.Empty(game.Heard);
        Host.Pause(false);
        game.Seconds(1);
        Assert.Equal(["music_road"], game.Heard);

        game.Click("Menu/Train");
        int music = Music();
        game.Click("Menu/Train");
        game.Within(5, () => WndMgr.IsUIShow<Dizi.UI.UILevel>());
        Assert.Equal(music, Music());

        static int Music() =>
            AudioManager.Instance!.Channel(AudioChannelType.CITY).Playing
                .Single(sound => sound.Request.Path.EndsWith("/music_road.ogg")).ID;
    });

    [Theory]
    [InlineData("Menu/Skill")]
    [InlineData("Menu/World")]
    public void Returning_to_the_battle_tab_resumes_its_music(string tab) => Play.AtStage(12, game =>
    {
        game.Click(tab);
        game.Seconds(3);
        Assert.DoesNotContain("music_road", game.Heard);

        MainTabs.Switch(MainMenuConst.TRAIN);
        game.Seconds(2);
        Assert.Equal(["music_road"], game.Heard);
    });

    /// <summary>A second click must hit the same button, whatever the first one has opened.</summary>
    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1280, 1024)]
    public void The_menu_stays_in_place_and_is_never_covered(int width, int height) => Play.AtStage(24, game =>
    {
        string[] buttons = ["Skill", "Hero", "Train", "Alliance", "World"];
        game.Resize(width, height);
        game.CloseOffers();
        game.SkipGuides();
        game.JoinAlliance();
        game.Seconds(1);
        string places = Places();
        Visit("Skill");
        Visit("Hero");
        Assert.NotNull(PopupManager.I.FindPopup<UIHeroMainPop>());
        foreach (string page in (string[])["Btn4", "Btn1"]) Open($"MenuRoot/Menu/{page}");
        game.Back();
        Look("the roster alone");
        Open("Content/Leaders");
        Visit("Alliance");
        foreach (string entry in (string[])["btnMembers", "Content/Rewards", "InviteBtn", "PermissionBtn"])
            if (game.IsShown(entry)) Open(entry);
        if (!game.IsShown("BtnList/TechBtn")) game.Click("ListBtn/Btn");
        string[] entries =
        [
            "TechBtn", "ShopBtn", "Group1/RewardBtn", "Group1/TerritoryBtn", "Group2/ListBtn", "Group2/BoardBtn", "Group2/RankBtn",
        ];
        foreach (string entry in entries)
            Open($"BtnList/{entry}");
        game.Back();
        Visit("World");
        Visit("Train");
        game.Click("Root/ChatButton/Button");
        Look("the chat");

        void Visit(string tab)
        {
            game.OpenTab(tab);
            Look(tab);
        }

        void Open(string entry)
        {
            game.Click(entry);
            Look(entry);
        }

        void Look(string what)
        {
            game.Seconds(1);
            Assert.Equal((what, places), (what, Places()));
        }

        // The touch point of a covered button moves, so it counts as a change.
        string Places() => string.Join(' ', buttons.Select(button => $"{button} {game.TouchPoint($"MenuRoot/Menu/{button}"):F0}"));
    }, life: Life.New);

    /// <summary>The map is loaded in the background and keeps running while it is hidden.</summary>
    [Fact]
    public void No_map_sounds_are_heard_on_the_battle_tab() => Play.AtStage(12, game =>
    {
        game.UntilHud();
        game.Within(20, () => RMapEntityManager.I.GetOwnerCity() != null);
        game.Seconds(2);
        Assert.Equal(["music_road"], game.Heard);

        game.GoToMap();
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        foreach (int way in (int[])[-1, 1])
        {
            for (int notch = 0; notch < 10; notch++) game.Wheel(middle, way);
            game.Seconds(1);
        }

        Assert.Contains("wind", game.Heard);

        game.Click("Menu/Train");
        game.Seconds(2);
        Assert.Equal(["music_road"], game.Heard);
    });

    [Theory]
    [InlineData("Alliance", "Opens after stage 17")]
    [InlineData("World", "Opens after stage 8")]
    public void A_locked_tab_explains_itself_and_leaves_the_screen_unchanged(string tab, string words) => Play.AtStage(6, game =>
    {
        game.Within(5, () => Toast == null);

        game.Click($"Menu/{tab}");

        Assert.Equal(words, Toast);
        Assert.True(game.IsShown($"{tab}/Defualt/lock"));
        Assert.True(game.IsShown("Left_Top/Head"));
        Assert.Equal("Train", Hud.CurrentTabKey);
    });

    [Theory]
    [InlineData("Head/Bg")]
    [InlineData("Coin/Add")]
    [InlineData("Diamond/Add")]
    [InlineData("BuildBtn")]
    [InlineData("BagBtn/BagBtn")]
    [InlineData("Menu/Skill")]
    [InlineData("Menu/Hero")]
    [InlineData("Menu/Train")]
    public void Every_main_screen_button_reacts(string button) => Play.AtStage(7, game =>
    {
        game.Within(5, () => Toast == null);
        var top = WndMgr.GetTopStackShowUI();

        game.Click(button);

        game.Within(2, () => Toast != null || PopupManager.I.AnyPopup || WndMgr.GetTopStackShowUI() != top);
    });

    [Fact]
    public void A_friend_request_is_counted_on_the_players_portrait() => Play.AtStage(16, game =>
    {
        game.UntilHud();
        Assert.False(game.IsShown("Left_Top/Red"));

        game.Player.Raise(new NeighbourAsks());

        game.Within(5, () => game.IsShown("Left_Top/Red"));
        Assert.Equal("1", game.Text("Left_Top/Red/BG/Text"));
    });

    [Fact]
    public void A_tab_unlocks_with_the_news_of_the_stage_that_was_won() => Play.AtStage(8, game =>
    {
        game.UntilHud();

        UnLockGameData.I.Reach(++LevelGameData.I.CurrGameLevel);

        game.Within(5, () => PopupManager.I.IsOnTop<UnLockPanel>());
        Assert.True(game.IsShown("World/Defualt/lock"));
        game.Seconds(1);
        Tour.Add("news-of-a-stage");
        game.Click("Canvas/CloseButton");
        game.Within(5, () => !game.IsShown("World/Defualt/lock"));
        game.Within(5, () => WndMgr.IsUIShow<UILevelTips>());
        game.Seconds(.4f);
        Tour.Add("name-of-a-stage");
        Assert.False(UIGuid.HaveWakeGuid());
        game.Within(5, UIGuid.HaveWakeGuid);
    }, window: true);

    [Fact]
    public void A_player_led_to_the_map_by_the_news_is_shown_how_to_search_there() => Play.AtStage(8, game =>
    {
        game.UntilHud();
        UnLockGameData.I.Reach(++LevelGameData.I.CurrGameLevel);

        game.Click("Canvas/GoButton");

        game.Within(10, () => game.IsShown("Dialog/Text"));
        game.Seconds(1);
        Tour.Add("news-of-the-map");
        Assert.Equal((MainMenuConst.WORLD, LocalizationMgr.Get("Guide_hunt")), (MainTabs.Current, game.Text("Dialog/Text")));
    }, window: true);

    [Fact]
    public void The_second_of_two_news_is_shown_on_the_road_like_the_first() => Play.AtStage(2, game =>
    {
        game.UntilHud();
        game.Within(2, UIGuid.HaveWakeGuid);
        WndMgr.Hide<UIGuid>();
        UnLockGameData.I.Reach(++LevelGameData.I.CurrGameLevel);
        game.Within(5, () => game.IsShown("Canvas/GoButton"));
        Assert.Equal("City", game.Text("Canvas/titleText"));

        game.Keys("Enter");
        game.Seconds(2);
        PopupManager.I.ClearAllLayer();
        game.Seconds(4);
        Assert.Equal(MainMenuConst.CITY, UIMainPopup.I!.CurrentTabKey);
        Assert.False(game.IsShown("Canvas/GoButton"));

        MainTabs.Switch(MainMenuConst.TRAIN);
        game.Within(5, () => game.IsShown("Canvas/titleText"));
        Assert.Equal("Heroes", game.Text("Canvas/titleText"));
    });

    [Fact]
    public void A_guide_to_a_tab_unlocks_it_before_its_news_has_been_shown() => Play.AtStage(2, game =>
    {
        game.UntilHud();
        game.Within(2, UIGuid.HaveWakeGuid);
        WndMgr.Hide<UIGuid>();
        UnLockGameData.I.Reach(++LevelGameData.I.CurrGameLevel);
        game.Within(.5f, () => game.IsShown("Hero/Defualt/lock"));

        GuideConfig.DoTriigerGuide(TriggerGuideEnum.UIChapterAwardPopHeroClose, 6);
        game.Within(2, () => !game.IsShown("Hero/Defualt/lock"));

        WndMgr.Hide<UIGuid>();
        game.Within(5, () => game.IsShown("Canvas/CloseButton"));
        Assert.Equal("City", game.Text("Canvas/titleText"));
        game.Click("Canvas/CloseButton");
        game.Within(5, () => WndMgr.IsUIShow<UILevelTips>());
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void An_addition_to_a_known_feature_is_named_below_the_next_stage() => Play.AtStage(12, game =>
    {
        const string added = "tips/Added/Text";
        game.UntilHud();

        UnLockGameData.I.Reach(++LevelGameData.I.CurrGameLevel);

        game.Within(5, () => game.IsShown(added));
        Assert.Equal("New in your city: Smithy", game.Text(added));
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void News_waits_while_the_player_looks_at_the_map() => Play.AtStage(10, game =>
    {
        game.UntilHud();
        game.GoToMap();

        UnLockGameData.I.Reach(++LevelGameData.I.CurrGameLevel);
        game.Seconds(4);
        Assert.Null(PopupManager.I.FindPopup<UnLockPanel>());

        MainTabs.Switch(MainMenuConst.TRAIN);
        game.Within(5, () => PopupManager.I.IsOnTop<UnLockPanel>());
    });

    [Fact]
    public void News_never_opens_under_a_finger() => Play.AtStage(9, game =>
    {
        game.UntilHud();
        game.Press(game.PositionOf(game.Node("Menu/Train")));
        UnLockGameData.I.Reach(++LevelGameData.I.CurrGameLevel);
        game.Seconds(4);
        Assert.Null(PopupManager.I.FindPopup<UnLockPanel>());

        game.Release();
        game.Until(() => WndMgr.IsUIShow<Dizi.UI.UILevel>());
        game.Seconds(4);
        Assert.Null(PopupManager.I.FindPopup<UnLockPanel>());
    });

    [Fact]
    public void The_back_key_closes_nothing_on_the_main_screen() => Play.AtStage(16, game =>
    {
        string[] before = [.. WndMgr.GetShowUIName()];

        for (int i = 0; i < 3; i++) game.Back();

        Assert.Equal(before, WndMgr.GetShowUIName());
        Assert.True(game.IsShown("ChatButton/Button"));
    });

    [Fact]
    public void Rewards_fly_to_their_counters_and_into_the_bag_after_they_were_seen() => Play.AtStage(7, game =>
    {
        var gold = new TypIDVal { typ = "vm", ID = Cfg.CfgConst.GoldId, val = 500 };
        var pack = new TypIDVal { typ = "item", ID = 1001, val = 2 };
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = [gold, pack] });
        game.Click("Root/Button/Btn");

        game.Within(3, () => game.IsShown("Coin/Layout/Icon/UI_jinbi_shouji"));
        game.Within(3, () => game.All("BagBtn").Any(bag => bag.Transform.LocalScale.X > 1));
    });

    [Fact]
    public void The_hint_at_the_world_tab_also_appears_after_a_restart_but_only_once() => Play.AtStage(8, game =>
    {
        game.Player.Progress.Stage = 9;
        game.Restart();
        game.Within(30, UIGuid.HaveWakeGuid);
        Assert.True(Guide.GuideConfig.CheckGuideRecord("Unlock_UnlockWorldBtn", out _));

        game.Restart();
        game.UntilHud();
        game.Seconds(10);
        Assert.False(UIGuid.HaveWakeGuid());
    });

    [Fact]
    public void The_world_tab_swaps_the_counters_and_ignores_switching_back_too_quickly() => Play.AtStage(9, game =>
    {
        Hud.Switch("World", isNeedCheckTime: true);
        Hud.Switch("Train", isNeedCheckTime: true);
        game.Seconds(.5f);
        Assert.Equal(["World/Selected", "Train/Defualt", "Right_Top_other", "PosButtom"], Shown());
        Assert.Single(game.Recorder.All<EnterWorldReq>());

        game.Click("Menu/Train");
        game.Seconds(.5f);
        Assert.Equal(["Train/Selected", "content/TopResource"], Shown());
        Assert.True(Hud.isCity);

        string[] Shown() => Array.FindAll(
            ["World/Selected", "Train/Defualt", "Train/Selected", "content/TopResource", "Right_Top_other", "PosButtom"],
            node => game.IsShown(node));
    });

    [Fact]
    public void An_advert_offer_that_isnt_accepted_disappears_after_its_countdown() => Play.AtStage(6, game =>
    {
        TableSet.Current = TestTables.Shipped(new CEvents { Id = 1, Icon = "icon/gift", Quality = 2 });
        var offer = new MainAdEventWidget(Hud.sceneObject.Child("content/Left_Top/Grid/AdShopEventObj/AdShopEvent"));

        offer.SetData(1);
        game.Seconds(4);
        Assert.InRange(offer.rootObj.Get<Image>("Slider").Fill, .45f, .8f);

        game.Within(12, () => !offer.rootObj.Active);
    });

    [Fact]
    public void The_side_bar_of_a_narrow_screen_folds_and_unfolds() => Play.AtStage(7, game =>
    {
        game.Resize(1080, 1920);
        Unlock("UnlockMailBtn", "UnlockDailyQuestBtn");
        EventMgr.FireEvent(TEventType.RefreshMainUIRightSidebar);
        Assert.Equal(["MailBtn", "BagBtn", "TaskBtn"], Shown());

        game.Click("button_down/btn_shrink");
        Assert.Equal(["TaskBtn"], Shown());

        game.Click("button_top/btn_increase");
        Assert.Equal(["MailBtn", "BagBtn", "TaskBtn"], Shown());

        string[] Shown() =>
            [.. ((string[])["RankBtn", "MailBtn", "BagBtn", "TaskBtn"]).Where(name => game.IsShown($"Right_Buttom/{name}"))];
    });

    [Fact]
    public void A_screen_that_was_hidden_is_up_to_date_and_receives_events_again() => Play.AtStage(6, game =>
    {
        Hud.Hide();
        Unlock("UnlockMailBtn");
        Hud.Show();
        Assert.True(game.IsShown("Right_Buttom/MailBtn"));

        Unlock("UnlockDailyQuestBtn");
        EventMgr.FireEvent(TEventType.RefreshMainUIRightSidebar);
        Assert.True(game.IsShown("Right_Buttom/TaskBtn"));
    });

    [Fact]
    public void Hidden_content_reappears_unchanged() => Play.AtStage(6, game =>
    {
        string[] before = ShownContent();

        Hud.HideContent("Train");
        Hud.HideContent("Train");
        Assert.Equal(["MenuRoot", "FlyRoot"], ShownContent());

        Hud.ShowContent("Train");
        Assert.Equal(before.Except(["MapEnlarge", "MapNarrow"]), ShownContent());

        static string[] ShownContent() =>
            [.. Hud.GetContentTrans().SceneObject.Children.Where(child => child.Active).Select(child => child.Name)];
    });

    [Fact]
    public void After_a_visit_to_the_formation_board_the_map_can_still_zoom_out_to_the_parchment() => LevelScreen.Run(9, (level, game) =>
    {
        level.OpenAndSkipAdvice();
        game.Back();
        game.Click("Menu/World", within: 10);
        game.Within(15, () => !game.IsShown("CloudEffect(Clone)"));

        Assert.True(game.IsShown("MapNarrow/composeButton"));
    });

    [Fact]
    public void The_counters_follow_the_server() => Play.AtStage(6, game =>
    {
        game.Grant(Amount.Diamonds(2_500_000 - PlayerAssetsMgr.I.GetVMCount(Config.ConfigID.VM_Diamond)));

        game.Within(2, () => game.Text("Diamond/Layout/Text") == "2.5M");
    });

    [Theory]
    [InlineData(1, false, true, "task_di")]
    [InlineData(1, false, false, "gift_iocn")]
    [InlineData(1, true, false, "promote_iocn")]
    [InlineData(2, true, false, "gift_iocn")] // the last era has no promotion
    [InlineData(2, true, true, null)]
    [InlineData(0, false, true, null)]
    public void The_task_strip_shows_the_next_task_of_the_era(
        int era, bool isDone, bool areGiftsClaimed, string? shown) => Play.AtStage(6, game =>
    {
        var task = TableSet.Current.All<CChapterQuest>().First(row => row.ChapterID == era);
        TaskGameData.I.EraTaskData = new EraInfo
        {
            curID = era,
            list = [.. Enumerable.Range(0, era + 1).Select(id => new cspb.EraItem { ID = id, claimed = areGiftsClaimed ? [id] : [] })],
            chapterQuests =
            [
                new() { cfgID = task.Id, questType = QuestTypeMain, state = isDone ? QuestStateFinish : default },
            ],
        };

        EventMgr.FireEvent(TEventType.EraGetGiftAck);

        game.Frames(30);
        Assert.Equal(shown, ((string[])["task_di", "gift_iocn", "promote_iocn"]).SingleOrDefault(node => game.IsShown(node)));
    });

    [Fact]
    public void Notices_wait_until_their_feature_is_unlocked_and_then_appear_one_by_one() => Play.AtStage(6, game =>
    {
        const string banner = "BG/Panel/Txt";
        game.Player.Send(new MarqueeNtf { id = "Open_hq", args = ["5"] });
        game.Player.Send(new BroadcastMapsNtf { content = { ["en"] = new() { body = "The ford is open again" } } });
        game.Seconds(3);
        Assert.False(game.IsShown(banner));

        Unlock("Unlock_Running_Light");
        game.Within(3, () => game.IsShown(banner));
        Assert.Equal("Opens at castle level 5", game.Text(banner));
        game.Seconds(2);
        Tour.Add("hud-marquee");

        // The banner stays above everything that the player opens.
        MainTabs.Switch(MainMenuConst.HERO);
        PopupManager.I.ShowPanel<UIMessagePushSwitch>();
        game.Seconds(.5f);
        Assert.Equal("Opens at castle level 5", game.Text(banner));
        Assert.True(game.IsShown(banner));

        game.Within(8, () => game.IsShown(banner) && game.Text(banner) == "The ford is open again");
        game.Within(8, () => !game.IsShown(banner));
    }, window: true);

    [Fact]
    public void Reminders_still_appear_after_all_windows_were_closed() => Play.AtStage(16, game =>
    {
        MainTabs.CloseWindows();
        game.Player.Remind(SelfProcessTp.SelfProc_Reforce, "Heron");
        game.Within(3, () => WndMgr.Get<UIPlayerProgress>()!.sceneObject!.Child("Root").Active);
    });

    [Fact]
    public void On_the_map_the_city_s_shield_counts_down_until_it_breaks() => Play.AtStage(9, game =>
    {
        const string shield = "Grid/Protect";
        Assert.False(game.IsShown(shield));

        game.Click("Menu/World");
        game.Within(15, () => game.IsShown(shield) && !game.IsShown("CloudEffect(Clone)"));
        Assert.Matches(@"^\d+h\d+m$", game.Text($"{shield}/Outline/Label/TimeText"));
        game.Click(shield);
        game.WaitFor<UIPlayerCityBuff>();
        game.Back();

        game.Feature<ShieldFeature>().Break(game.Player);
        game.Within(5, () => !game.IsShown(shield));
    });

    [Fact]
    public void A_won_stage_is_reported_once_with_its_kills() => Play.AtStage(6, game =>
    {
        LAdventure.I.StageFinish(pass: true, nextStage: 7, numKillSoldier: 3);
        Assert.True(LAdventure.I.WaitingForAck);
        game.Within(2, () => !LAdventure.I.WaitingForAck);

        var report = Assert.Single(game.Recorder.All<AdventureStageFinishReq>()).process;
        Assert.Equal((6, 7, 3), (report.curStage, report.nextStage, report.killNum[1]));
        Assert.Equal(7, game.Player.Progress.Stage);
        Assert.Equal(game.Player.Assets.Gold, CurrencyGameData.I.TotalGold);
    });

    static void Unlock(params string[] keys) =>
        TableSet.Current =
            TestTables.Shipped(keys.Select(key => new CUnlockConfig { Id = TableSet.Current.UnlockRule(key)!.Id, Constant = key }));
}
