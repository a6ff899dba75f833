using Game.Level;
using Game.Map.MapLand;
using Game.Sprite;
using Game.Sprite.Fight;

namespace Testing;

public sealed class VisitTests
{
    const int Stage = 19;
    const string Offer = "AdShopEventObj/AdShopEvent", Take = "Root/Button", BigButton = "MenuRoot/Menu/Train",
        Chat = "Root/ChatButton/Button";

    /// <summary>Starts a fight on a new visit, with the strongest archers on all towers.</summary>
    static void BeginFight(PlayDriver game)
    {
        game.EnterField();
        foreach (var tower in FieldStage.Towers.Where(tower => tower.landStatusType != MapLandStatusType.LOCK))
            FieldStage.Place(1, 9, tower);
        FightManager.I.StartLevelFight();
    }

    [Fact]
    public void An_offer_leads_to_the_field() => Play.AtStage(Stage, game =>
    {
        game.UntilHud();
        Assert.Equal(0, game.Player.FieldToday.Offers);
        game.Feature<FieldOfferFeature>().OfferNow(game.Player, FieldOfferFeature.VisitOffer);
        game.Within(10, () => game.IsShown(Offer));
        Testing.Tour.Add("field-offer-button");
        game.Click(Offer);
        game.Within(10, () => game.IsShown(Take));
        game.Seconds(1);
        Testing.Tour.Add("field-offer");
        game.Click(Take);
        game.Within(10, () => FieldVisit.I.IsOn);
        game.Seconds(1);
        Testing.Tour.Add("field-empty");
        for (int i = 0; i < 6; i++)
        {
            game.Click(BigButton);
            game.Seconds(.5f);
        }

        Testing.Tour.Add("field-bought");
        var lands = MapGameData.I;
        Vector2 At(Game.Map.MapLand.MapLandInfo land) =>
            Game.Config.GameInstance.MainCamera!.WorldToScreen(land.GetLandPos() + new Vector3(0, .2f, 0)).XY;
        game.Press(At(lands.MapComposeInfo.ComposeSoldierArr[0]));
        game.MoveTo(At(lands.MapTowerInfo.TowerList[1]));
        game.Seconds(.3f);
        Testing.Tour.Add("field-drag");
        game.Release();
        game.Seconds(10);
        Testing.Tour.Add("field-fight");
        game.Within(60, () => Game.Sprite.Fight.FightManager.I.IsFightEnd);
        game.Seconds(.5f);
        Testing.Tour.Add("field-end");
    }, window: true);

    [Fact]
    public void Escape_returns_to_the_road_and_the_visit_is_offered_again_if_nothing_was_won() => Play.AtStage(Stage, game =>
    {
        game.UntilHud();
        long gold = game.Player.Assets.Gold;
        game.EnterField();

        game.Back();
        game.Click("ButtonGroup/BtnGoldM1");

        game.Within(10, () => game.IsShown(Offer));
        Assert.False(FieldVisit.I.IsOn);
        Assert.Equal(gold, game.Player.Assets.Gold);
    });

    [Fact]
    public void No_gift_offer_interrupts_a_player_who_draws_soldiers_in_the_field() => Play.AtStage(45, game =>
    {
        game.SkipGuides();
        game.EnterField();
        game.Player.Send(new cspb.GiftTimeLimitDataNtf { data = new() { id = 1002, end = GameTime.Time / 1000 + 3600 } });
        game.Seconds(1);

        game.Click(BigButton);
        game.Seconds(3);
        Assert.False(PopupManager.I.AnyPopup);

        game.Back();
        game.Click("ButtonGroup/BtnGoldM1");
        game.Within(10, () => !FieldVisit.I.IsOn);
        game.Click("Menu/Skill");
        game.WaitFor<UIGiftPopupPop>();
    });

    [Fact]
    public void Drawing_soldiers_as_the_visit_ends_doesnt_open_the_board() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        game.Click(BigButton);
        game.Seconds(.3f);
        FieldVisit.I.Leave();
        for (int i = 0; i < 4; i++)
        {
            game.Click(BigButton);
            game.Seconds(.3f);
        }

        Assert.True(WndMgr.IsUIShow<UIGameChapter>());
        game.Seconds(1);
        game.Click(BigButton);
        game.Within(5, () => WndMgr.IsUIShow<Dizi.UI.UILevel>());
    });

    [Fact]
    public void A_beaten_boss_leaves_a_chest_and_ends_the_visit() => Play.AtStage(Stage, game =>
    {
        BeginFight(game);
        game.Within(240, () => FieldStage.Levels.IsBossGameLevel && !FightManager.I.IsFightEnd);
        game.Seconds(6);
        Testing.Tour.Add("field-boss");
        game.Within(120, () => WndMgr.IsUIShow<TreasureChestFly>());
        game.Seconds(.7f);
        Testing.Tour.Add("field-chest");
        game.Seconds(.95f);
        Testing.Tour.Add("field-chest-landed");
        game.Within(20, () => !FieldVisit.I.IsOn);
        game.Within(2, () => game.IsShown("BtnBanana/hud_get"));
        game.Seconds(2);
        Testing.Tour.Add("field-left");
        Assert.Equal((Stage, Stage), (FieldStage.Levels.CurrGameLevel, game.Player.Progress.Stage));
        Assert.False(game.Player.Field.IsOpen);
    }, window: true);

    [Fact]
    public void No_coins_fly_over_the_hero_page_while_the_field_keeps_fighting() => Play.AtStage(Stage, game =>
    {
        const string Coin = "UIObjectFly(Clone)/Root/UI_jinbi_03(Clone)";
        BeginFight(game);
        game.Within(60, () => game.IsShown(Coin));

        game.Click("Menu/Hero");
        game.Seconds(3);
        long gold = CurrencyGameData.I.TotalGold;
        game.Within(60, () => CurrencyGameData.I.TotalGold > gold);
        game.Seconds(.5f);

        Assert.False(game.IsShown(Coin));
    });

    [Fact]
    public void After_a_lost_level_a_button_replays_it() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        FightManager.I.StartLevelFight();
        FightManager.I.LevelEnd(isWin: true);
        game.Within(20, () => !FightManager.I.IsFightEnd);
        int lost = FieldStage.Levels.FieldLevel;
        Assert.False(game.IsShown("LevelInfo/FightBoss"));

        FightManager.I.LevelEnd(isWin: false);
        game.Within(20, () => game.IsShown("LevelInfo/FightBoss"));
        Assert.Equal(lost - 1, FieldStage.Levels.FieldLevel);

        game.Click("LevelInfo/FightBoss");
        game.Within(20, () => !FightManager.I.IsFightEnd);
        Assert.Equal(lost, FieldStage.Levels.FieldLevel);
        Assert.False(game.IsShown("LevelInfo/FightBoss"));
    });

    [Fact]
    public void The_dragon_falls_when_a_monster_gets_through_and_recovers_for_the_next_level() => Play.AtStage(30, game =>
    {
        game.Player.Home.Blood = 2;
        game.EnterField();
        Testing.Tour.Add("field-dragon");
        var dragon = Dragon();
        Assert.False(dragon.Data.IsDie);
        Assert.True(game.IsShown("Nest/Hatched"));

        FightManager.I.StartLevelFight();
        game.Within(120, () => dragon.Data.IsDie);
        Testing.Tour.Add("field-dragon-fallen");
        game.Within(20, () => !FightManager.I.IsFightEnd && !dragon.Data.IsDie);

        // The visit ends when the home loses its last health.
        FightManager.I.LevelEnd(isWin: false);
        game.Seconds(1);
        Assert.True(dragon.Data.IsDie);
        game.Within(20, () => !FieldVisit.I.IsOn);

        game.Player.Home.Blood = 1;
        game.EnterField();
        Assert.False(Dragon().Data.IsDie);

        static TDragon Dragon() => SpriteManager.I.Active.OfType<TDragon>().Single();
    }, window: true);

    [Fact]
    public void Coming_from_the_formation_board_the_field_is_visible_in_any_window_shape() => LevelScreen.Run(Stage, (level, game) =>
    {
        level.Open();
        game.Back();
        game.EnterField();

        game.Resize(1920, 1080);
        game.Seconds(1);

        var place = MapGameData.I.MapComposeInfo.ComposeSoldierArr[0].GetLandPos();
        Assert.True(Game.Config.GameInstance.MainCamera!.WorldToView(place) is { X: > 0 and < 1, Y: > 0 and < .5f });
    });

    [Fact]
    public void A_visit_continues_after_a_reconnect() => Play.AtStage(Stage, game =>
    {
        BeginFight(game);
        int level = FieldStage.Levels.FieldLevel;
        long balance = game.Player.Field.Balance;

        game.ResumeWithoutConnection(meanwhile: () =>
        {
            game.Within(120, () => FightManager.I.IsFightEnd);
            game.Seconds(10);
        });

        game.Within(5, () => !FightManager.I.IsFightEnd);
        Assert.True(FieldVisit.I.IsOn);
        Assert.Equal(level + 1, FieldStage.Levels.FieldLevel);
        Assert.True(game.Player.Field.Balance > balance);
    });

    /// <summary>Otherwise the field's levels and skills would cover the city.</summary>
    [Fact]
    public void Switching_to_the_city_before_the_server_agrees_cancels_the_visit_and_keeps_the_offer() => Play.AtStage(Stage, game =>
    {
        OpenOffer(game);
        game.Script.Delay<cspb.AdEventEndAck>(2);
        game.Recorder.Clear();
        game.Click(Take);
        game.Click("Menu/Skill");

        game.Within(5, () => game.Recorder.All<cspb.AdventureInfoReq>().Length > 0);
        game.Seconds(1);
        Assert.False(FieldVisit.I.IsOn || game.Player.Field.IsOpen);
        game.Click("Menu/Train");
        OpenOffer(game);
    });

    /// <summary>
    /// The client must agree with the server on whether the player is in the field. Otherwise a stage won on the road would count as a
    /// level of the field.
    /// </summary>
    [Fact]
    public void If_the_connection_breaks_on_entering_or_leaving_client_and_server_agree_afterwards() => Play.AtStage(Stage, game =>
    {
        OpenOffer(game);
        game.Script.CutBefore<cspb.AdEventEndAck>();
        Host.Pause(true);
        game.Click(Take);
        game.Within(5, () => !Common.GameServer.IsConnected);
        Assert.True(game.Player.Field.IsOpen);
        Host.Pause(false);
        game.Within(10, () => FieldVisit.I.IsOn);

        game.ResumeWithoutConnection(meanwhile: FieldVisit.I.Leave);
        game.Within(5, () => !game.Player.Field.IsOpen);
        Assert.False(FieldVisit.I.IsOn);
    }, life: Life.New);

    [Fact]
    public void A_visit_that_ends_while_disconnected_is_over_after_the_reconnect() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        game.Player.Home.Blood = 1;
        game.Player.Home.Since = game.Player.NowMilliseconds;

        game.ResumeWithoutConnection(meanwhile: () =>
        {
            game.Feature<FieldFeature>().Finish(game.Player, new() { curStage = game.Player.Field.FirstLevel });
            game.Seconds(3);
        });

        game.Within(5, () => !FieldVisit.I.IsOn && !game.Player.Field.IsOpen);
    });

    [Fact]
    public void An_alliance_invitation_is_shown_at_once_during_a_visit() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        var alliance = game.Feature<AllianceBookFeature>().Open(NeighbourFeature.FirstAllianceId + 5)!;
        alliance.Invited[game.Player.Id] = game.Player.NowMilliseconds;
        game.Player.Send(new cspb.UnionInvitedNtf { ID = alliance.Id, isInvite = true, name = alliance.Name, nickName = alliance.Tag });

        game.Within(5, () => game.IsShown("Root/Msg/Bg/CheckBtn"));
        Tour.Add("field-invitation");
    }, window: true);

    [Fact]
    public void Switching_to_another_tab_asks_before_it_ends_the_visit() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        game.Click(BigButton);
        game.Click("MenuRoot/Menu/Skill");
        game.Seconds(1);
        Testing.Tour.Add("field-leave");
        Assert.True(FieldVisit.I.IsOn);
        game.Click(game.Node("ButtonGroup").Children.Last(button => button.Active));
        game.Within(10, () => !FieldVisit.I.IsOn && !game.Player.Field.IsOpen);
    }, window: true);

    [Fact]
    public void Damage_is_still_shown_after_the_player_decides_to_stay() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        ItemStoreMgr.I.SendSearchEnemy(searchEnemyIndex: 0);
        game.Seconds(1);
        game.Click(game.Node("ButtonGroup").Children.First(button => button.Active));
        game.Seconds(1);

        Assert.True(FieldVisit.I.IsOn);
        Assert.True(WndMgr.IsUIShow<HurtFlyText>());
    });

    [Fact]
    public void Deciding_to_stay_keeps_the_letter_open_that_would_have_led_to_the_map() => Play.AtStage(24, game =>
    {
        var lord = game.Feature<NeighbourFeature>().All.First(lord => !game.Feature<CityFeature>().AreAllied(game.Player, lord.Id));
        MessageMgr.Send(new cspb.NewScoutReq { targetID = MapIds.CityOf(lord.Id) });
        game.Within(5, () => game.Player.ScoutReports.Latest.Count > 0);
        game.Player.Raise(new ScoutReportFiled(MapIds.CityOf(lord.Id)));
        game.Seconds(1);
        PopupManager.I.ClearAllDeepUI();
        LMail.I.MailBoxListReq();
        game.Within(10, () => Reports.Any());

        game.EnterField();
        PopupManager.I.ShowLayer<UIMail>(new UIMaillData { openMailData = Reports.First() });
        game.WaitFor<UIMailDetail>();
        game.Seconds(1);
        game.Click("mail_scout_player(Clone)/Place");
        game.Seconds(1);
        game.Click(game.Node("ButtonGroup").Children.First(button => button.Active));
        game.Seconds(1);

        Assert.True(FieldVisit.I.IsOn);
        Assert.NotNull(PopupManager.I.FindPopup<UIMailDetail>());
    });

    static IEnumerable<MailData> Reports => LMail.I.GetMailBoxCacheController(MailBoxTypeReport)!.Mails
        .Where(mail => mail.title.mailCfgID == ReportTemplate.Scouted);

    [Fact]
    public void After_a_look_at_the_heroes_the_chat_doesnt_cover_the_soldier_slots() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        game.Click("MenuRoot/Menu/Hero");
        game.Within(5, UIGuid.HaveWakeGuid);

        // The fight continues behind the heroes' page, and its health bars must stay behind it.
        Assert.True(LayerOf<Dizi.UI.UILevelBlood>() < LayerOf<UIHeroListNew>());
        game.Back();
        game.Seconds(1);
        game.Click(BigButton);
        game.Seconds(1);

        Assert.True(FieldVisit.I.IsOn);
        Assert.False(game.IsShown(Chat));

        // The chat doesn't appear above the heroes either if the visit ends in the meantime.
        game.Click("MenuRoot/Menu/Hero");
        game.Seconds(1);
        FieldVisit.I.Leave();
        game.Seconds(1);
        Assert.False(game.IsShown(Chat));
        Assert.False(game.IsShown($"{BigButton}/Selected"));
        game.Click(BigButton);
        game.Within(5, () => game.IsShown(Chat));
    });

    [Fact]
    public void A_task_that_leads_to_the_stages_asks_too_and_buys_no_soldier() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        long gold = CurrencyGameData.I.TotalGold;
        TaskUtils.JumpToEra();
        game.Within(5, () => game.All("BtnGoto").Any(button => button.IsActiveInScene));
        game.Seconds(1);

        game.Click(game.All("BtnGoto").Last(button => button.IsActiveInScene));
        game.Seconds(1);

        Assert.True(FieldVisit.I.IsOn);
        Assert.Equal(gold, CurrencyGameData.I.TotalGold);
        game.Click(game.Node("ButtonGroup").Children.Last(button => button.Active));
        game.Within(10, () => !FieldVisit.I.IsOn && WndMgr.IsUIShow<Dizi.UI.UILevel>());
    });

    /// <summary>The castle's level limits how far soldiers can be merged.</summary>
    [Fact]
    public void Two_soldiers_at_the_limit_lead_to_the_castle_and_later_to_its_research() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        var lands = FieldStage.Waiting.ToList();
        foreach (var land in lands[..2]) FieldStage.Place(1, FightManager.I.ComposeLevel(), land);

        Merge();
        game.Within(3, () => WndMgr.Get<UIGuid>()?.Target != null);
        game.Seconds(.3f);
        Testing.Tour.Add("field-merge-limit");
        Assert.Null(PopupManager.I.FindPopup<UIEra>());
        game.Tap(new(5, 300));
        game.Within(2, () => !WndMgr.IsUIShow<UIGuid>());

        Merge();
        game.Within(5, () => game.IsShown("Page_Tech"));
        game.Seconds(1);
        Testing.Tour.Add("field-merge-limit-research");
        Assert.All(lands[..2], land => Assert.True(land.IsHaveSoldier()));

        void Merge()
        {
            game.Press(FieldStage.PositionOf(lands[0]));
            game.MoveTo(FieldStage.PositionOf(lands[1]));
            game.Release();
        }
    }, window: true);

    [Fact]
    public void Following_the_finger_out_of_the_field_asks_first_and_then_shows_the_castle() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        var lands = FieldStage.Waiting.ToList();
        foreach (var land in lands[..2]) FieldStage.Place(1, FightManager.I.ComposeLevel(), land);
        game.Press(FieldStage.PositionOf(lands[0]));
        game.MoveTo(FieldStage.PositionOf(lands[1]));
        game.Release();

        var finger = new LevelScreen(game);
        finger.FollowGuide("Menu/Skill");
        game.Seconds(7);
        game.Click(game.Node("ButtonGroup").Children.Last(button => button.Active));

        finger.FollowGuide("BuildingTouch_1");
        game.WaitFor<UIEra>();
    });

    [Fact]
    public void Soldiers_bought_and_merged_in_the_field_count_for_the_tasks_of_the_era() => Play.AtStage(Stage, game =>
    {
        game.UntilHud();
        game.Feature<EraFeature>().RestartAtChapter(game.Player, TableSet.Current.Get<CChapterReward>(1));
        game.EnterField();
        int bought = 0;
        MapLandInfo[] equal;
        do
        {
            game.Click(BigButton);
            game.Seconds(.5f);
            bought++;
            equal = FieldStage.Waiting.Where(land => land.IsHaveSoldier())
                .GroupBy(land => land.landSoldierData!.SpriteId).MaxBy(Enumerable.Count)!
                .ToArray();
        }
        while (equal.Length < 2);

        Drag(equal[0], equal[1]);
        Drag(equal[1], FieldStage.Towers[1]);
        game.Within(3, () => !FightManager.I.IsFightEnd);
        game.Within(90, () => FightManager.I.IsFightEnd);

        game.Within(5, () => StatusOf(Deed.Merges) == 1);
        Assert.Equal(bought, StatusOf(Deed.Draws));

        void Drag(MapLandInfo from, MapLandInfo to)
        {
            game.Press(FieldStage.PositionOf(from));
            game.MoveTo(FieldStage.PositionOf(to));
            game.Release();
        }

        static long StatusOf(Deed deed) =>
            TaskGameData.I.EraTaskData!.chapterQuests.Single(task => CH<CChapterQuest>.I(task.cfgID)!.QuestType == (int)deed).status;
    });

    /// <summary>The soldiers fight by themselves, so a player who only watches isn't idle.</summary>
    [Fact]
    public void A_player_watching_the_field_isnt_treated_as_idle() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        CH<CAiGuide>.I(1)!.MaxTimes = 0; // The hint at a hero's skill also appears during a visit.
        Assert.False(AIGuidManage.I.DoAIGuid());

        FieldVisit.I.Leave();
        Assert.True(AIGuidManage.I.DoAIGuid());
    });

    [Fact]
    public void A_skill_hint_disappears_with_the_last_monster() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        FieldStage.Place(1, 1, FieldStage.Towers[0]);
        FightManager.I.StartLevelFight();
        game.Within(60, () => AIGuidManage.I.DoAIGuid());
        game.Seconds(1);
        Assert.True(UIGuid.HaveWakeGuid());

        foreach (var monster in SpriteManager.I.FindAllEnemies().ToList()) monster.StateComp.Die(false);
        game.Seconds(.2f);
        Assert.False(UIGuid.HaveWakeGuid());
    });

    [Fact]
    public void After_a_restart_the_player_is_back_at_their_stage_with_no_less_gold() => Play.AtStage(Stage, game =>
    {
        game.UntilHud();
        long gold = game.Player.Assets.Gold;
        game.EnterField();
        game.Click(BigButton);
        game.Restart();
        game.UntilHud();
        Assert.False(FieldVisit.I.IsOn);
        Assert.False(game.Player.Field.IsOpen);
        Assert.Equal(Stage, FieldStage.Levels.FieldLevel);
        Assert.True(game.Player.Assets.Gold >= gold);
    });

    [Fact]
    public void The_skin_of_the_field_can_be_changed_during_a_visit() => Play.AtStage(29, game =>
    {
        game.EnterField();
        game.Click("btns/BG/Arrow");
        game.Seconds(.5f);
        Testing.Tour.Add("field-strip");
        game.Click("SkinObjs/ChangeSkinBtn");
        game.Click("Root/Tabs/1061", within: 10);
        game.Seconds(.5f);
        Testing.Tour.Add("field-looks");
        game.Click("Root/Button");
        game.Within(10, () => Game.Map.MapManager.I.MapInfo_!.scenery.ShownLand == 5);
        game.Seconds(2);
        Testing.Tour.Add("field-look-changed");
        Assert.Equal(1061, game.Player.Skins.Field);
    }, window: true);

    [Fact]
    public void The_skin_button_of_the_field_counts_new_skins_until_they_are_seen() => Play.AtStage(24, game =>
    {
        const int castlePack = 118003, fireOpensAfter = 35;
        const string dot = "ChangeSkinBtn/red";
        game.EnterField();
        game.Click("btns/BG/Arrow");
        game.Feature<GiftFeature>().Deliver(game.Player, castlePack);
        game.WaitFor<UIGetRewardList>();
        game.Back();
        game.Seconds(1);
        Assert.False(game.IsShown(dot));

        game.Player.Progress.Stage = fireOpensAfter + 1;
        game.Player.Raise(new StageWon(fireOpensAfter));
        game.Within(3, () => game.IsShown(dot));
        game.Click("SkinObjs/ChangeSkinBtn");
        game.WaitFor<UIChangeSkin>();
        game.Back();
        game.Within(3, () => !game.IsShown(dot));
    });

    [Fact]
    public void Soldiers_can_be_moved_behind_the_open_button_strip_and_cost_what_the_counter_shows() => Play.AtStage(24, game =>
    {
        game.EnterField();
        game.Click("btns/BG/Arrow");
        game.Click(BigButton);
        Assert.True(game.IsShown("btns/close"));

        game.Press(FieldStage.PositionOf(FieldStage.Waiting.First()));
        game.MoveTo(FieldStage.PositionOf(FieldStage.Towers[1]));
        game.Release();

        game.Within(1, () => FieldStage.Towers[1].IsHaveSoldier());
        Assert.False(game.IsShown("btns/close"));
        Assert.True(CurrencyGameData.I.TotalGold < game.Player.Assets.Gold);
        Assert.Equal(UIStringUtils.ExchangeValue(CurrencyGameData.I.TotalGold, 1), game.Text("Coin/Layout/Text"));
    });

    [Fact]
    public void With_a_month_card_the_field_auto_merges_at_once() => Play.AtStage(24, game =>
    {
        game.EnterField();
        game.Feature<GiftFeature>().Deliver(game.Player, 104001);
        game.Within(5, () => PopupManager.I.AnyPopup);
        game.Seconds(1);
        game.Back();
        game.Within(5, () => !PopupManager.I.AnyPopup);
        game.Click("btns/BG/Arrow");
        game.Seconds(1);
        Testing.Tour.Add("field-card");
        game.Click("BG/Compose/composeButton/composeButton");
        game.Within(5, () => AutoMergeGameData.I.CloseTime > 0);
        game.Seconds(1);
        Testing.Tour.Add("field-card-merging");
    }, window: true);

    [Fact]
    public void A_later_visit_shows_the_new_tower_and_waits_for_the_first_soldier() => Play.AtStage(21, game =>
    {
        game.UntilHud();
        GamePlayerPrefs.SetByRole("FieldLastVisit", Stage);
        game.EnterField();
        game.Within(5, () => PopupManager.I.FindPopupFromPool<UnLockPanel>() is { IsShow: true });
        Assert.Equal(MapLandStatusType.LOCK, FieldStage.Towers[0].landStatusType);
        game.Seconds(1);
        Testing.Tour.Add("field-news");
        game.Within(20, () => PopupManager.I.FindPopupFromPool<UnLockPanel>() is not { IsShow: true } && WndMgr.IsUIShow<FlyTowerPanel>());
        game.Seconds(.3f);
        Testing.Tour.Add("field-news-flies");
        Assert.Equal(9, FieldStage.Waiting.Count(land => land.landStatusType != MapLandStatusType.LOCK));
        game.Within(5, () => FieldStage.Towers[0].landStatusType == MapLandStatusType.OPEN);
        Assert.True(FightManager.I.IsFightEnd);
        Assert.True(Game.Map.MapManager.I.Operation!.canDrag);
    }, window: true);

    [Fact]
    public void The_red_attack_warning_stays_when_a_fight_begins_and_when_the_visit_ends() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        game.Player.Send(new cspb.WatchTowerNtf { watchTowers = { [1] = 1 } });
        game.Within(5, IsDangerWarningShown);

        game.Click(BigButton);
        FightManager.I.StartLevelFight();
        game.Seconds(.5f);
        Assert.True(IsDangerWarningShown());
        FieldVisit.I.Leave();
        game.Seconds(.5f);
        Assert.True(IsDangerWarningShown());

        game.Player.Send(new cspb.WatchTowerNtf());
        game.Within(5, () => !IsDangerWarningShown());

        static bool IsDangerWarningShown() => WndMgr.IsUIShow<BossRedPanel>();
    });

    static int LayerOf<TWindow>() where TWindow : UIBase => WndMgr.Get<TWindow>()!.sceneObject.Get<Canvas>().SortingLayer;

    static void OpenOffer(PlayDriver game)
    {
        game.UntilHud();
        game.Feature<FieldOfferFeature>().OfferNow(game.Player, FieldOfferFeature.VisitOffer);
        game.Click(Offer, within: 10);
        game.Within(10, () => game.IsShown(Take));
    }
}
