namespace Testing;

/// <summary>The hero tab and the hero window, mostly with the two heroes that stage 5 awards.</summary>
public sealed class HeroTests
{
    const string FirstCard = "0-0/Hero1", LevelUp = "Menu/Btn2", Name = "Top/NameText", Attack = "attrItem1/Text";

    [Fact]
    public void The_guide_leads_to_the_first_level_up_once() => Play.AtStage(6, game =>
    {
        game.Click("Menu/Hero");
        int before = game.Player.Heroes.All.Sum(hero => hero.level);
        foreach (string target in (string[])["Hero1", "Btn2"])
        {
            game.Within(3, () => UIGuid.HaveWakeGuid() && WndMgr.Get<UIGuid>()!.Target?.Name == target);
            game.Seconds(.6f);
            Tour.Add($"heroes-guide-{target}");
            game.Tap(game.PositionOf(WndMgr.Get<UIGuid>()!.Target!));
        }

        game.Seconds(.5f);

        Assert.Equal(before + 1, game.Player.Heroes.All.Sum(hero => hero.level));
        Assert.False(UIGuid.HaveWakeGuid());
    }, window: true);

    [Fact]
    public void Enter_presses_the_guides_target_and_Escape_ends_the_guide_before_closing_the_page() => Play.AtStage(12, game =>
    {
        game.Click("Menu/Hero");
        game.Within(5, () => LevelScreen.GuideTarget != null);
        game.Seconds(.3f);

        game.Type("\n");
        game.WaitFor<UIHeroMainPop>();
        game.Within(5, () => LevelScreen.GuideTarget?.Name == "Btn2");
        game.Back();
        game.Seconds(.5f);

        Assert.False(UIGuid.HaveWakeGuid());
        Assert.NotNull(PopupManager.I.FindPopup<UIHeroMainPop>());
    });

    [Fact]
    public void A_click_on_a_hero_counts_even_if_hero_data_changes_at_that_moment() => Play.AtStage(30, game =>
    {
        game.SkipGuides();
        game.CloseOffers();
        game.Click("Menu/Hero");
        game.Seconds(1);

        Stage.FrameTime = .2f; // even on a slow computer
        game.Press("0-1/Hero1");
        game.Feature<LineupFeature>().Notify(game.Player);
        game.Frames(1); // The notice arrives before the finger is lifted.
        game.Release();

        game.WaitFor<UIHeroMainPop>();
    });

    [Fact]
    public void A_level_up_is_paid_shown_and_visible_in_the_list() => WithHero((game, hero) =>
    {
        int level = hero.level;
        long attack = hero.attack;
        int price = CH<CR8HeroLv>.I(hero.level)!.UpGradeCost[0].Val;
        long experience = Experience;
        Assert.Equal($"{price}", game.Text("Upgrade/Coin"));

        game.Click(LevelUp);
        game.Seconds(.5f);
        Assert.Equal((level + 1, experience - price), (hero.level, Experience));
        Assert.Equal($"+{hero.attack - attack}", game.Text(Attack));
        Assert.True(game.IsShown("PowerChangeTips"));

        game.Seconds(2.5f);
        Assert.Equal($"{hero.attack}", game.Text(Attack));
        Assert.False(game.IsShown("PowerChangeTips"));
        game.Click("Root/BtnClose");
        game.Seconds(.5f);
        Assert.Equal($"Lv.{level + 1}", game.Text($"{FirstCard}/Item/LevelBG/Text"));
    });

    [Fact]
    public void The_flag_above_the_list_opens_the_leaders_of_the_line_ups_and_returns() => WithList(23, game =>
    {
        game.Click("Content/Leaders");
        game.Seconds(.5f);
        Tour.Add("heroes-leaders");
        var leader = game.Player.Heroes.Find(game.Player.Lineups.All[0].HeroIds[0])!;
        int level = leader.level;

        game.Click("Info/Level/AddBtn");
        game.Within(3, () => leader.level == level + 1);
        game.Seconds(1);
        Assert.Equal($"{leader.power:N0}", game.Text("Info/power/LeftPower/Text"));
        game.Click("Back");
        game.Seconds(.5f);
        Assert.True(WndMgr.IsUIShow<UIHeroListNew>());
        Assert.False(WndMgr.IsUIShow<UIHero_Upgrade>());
    }, window: true);

    [Fact]
    public void The_tab_after_the_last_line_up_leads_to_the_stages_that_unlock_more() => WithList(23, game =>
    {
        game.Click("Content/Leaders");
        game.Click("Tabs/itemAdd");
        game.WaitFor<UIComplementPop>();
        game.Seconds(.5f);
        Tour.Add("heroes-more-line-ups");

        game.Click(game.All("Item/Go").First(button => button.IsActiveInScene));
        game.Within(3, () => MainTabs.Current == MainMenuConst.TRAIN && !WndMgr.IsUIShow<UIHero_Upgrade>());
    }, window: true);

    [Fact]
    public void A_leader_levelled_up_on_their_own_page_is_celebrated_there_and_updated_behind_it() => WithList(23, game =>
    {
        game.Grant([Amount.Diamonds(10_000)]);
        game.Click("Content/Leaders");
        game.Seconds(.5f);
        var leader = game.Player.Heroes.Find(game.Player.Lineups.All[0].HeroIds[0])!;
        game.Click("Info/Star/UpBtn");
        game.WaitFor<UIHeroMainPop>();
        game.Seconds(.5f);
        game.Click(LevelUp);
        game.Seconds(.5f);

        long attack = leader.attack;
        game.Click(LevelUp);
        game.Seconds(.5f);
        Assert.Equal($"+{UIStringUtils.ExchangeValue(leader.attack - attack)}", game.Text(Attack));

        MessageMgr.Send(new HeroRevertReq { heroID = leader.heroId });
        game.Seconds(1);
        PopupManager.I.ClearAllDeepUI();
        game.Seconds(1);
        Assert.Equal($"Lv.{leader.giftLevel}", game.Text("Info/Level/Lv/LevelText"));
        Assert.Equal($"{leader.power:N0}", game.Text("Info/power/LeftPower/Text"));
    });

    [Fact]
    public void Leaving_a_hero_during_a_reset_still_shows_the_refund() => WithHero((game, hero) =>
    {
        game.Grant([Amount.Diamonds(1000), Amount.HeroExp(100_000)]);
        game.Click(LevelUp);
        game.Seconds(.5f);
        game.Script.Delay<HeroRevertAck>(1.5f);

        game.Click("TopRight/LvBackBtn");
        game.Click("Content/Confirm");
        game.Click("ButtonGroup/BtnGoldM1");
        game.Click("Root/BtnClose");

        game.Within(3, () => PopupManager.I.IsOnTop<UIGetRewardList>());
    });

    [Fact]
    public void Holding_the_button_buys_a_level_every_fifth_of_a_second() => WithHero((game, hero) =>
    {
        game.Grant([Amount.HeroExp(100_000)]);
        int level = hero.level;

        game.Hold(LevelUp, 3);
        game.Seconds(.5f);

        // Levels are bought after the first third of a second.
        Assert.InRange(hero.level - level, 12, 14);
    });

    [Fact]
    public void Holding_stops_when_the_experience_is_used_up_and_shows_its_sources() => WithHero((game, hero) =>
    {
        game.Feature<AssetFeature>().Set(game.Player, Amount.HeroExp(1000));
        int level = hero.level;

        game.Hold(LevelUp, 3);
        game.Seconds(.5f);

        Assert.True(hero.level > level);
        Assert.Single(PopupManager.I.Requests, open => open.ClassType == typeof(UIComplementPop));
    });

    [Fact]
    public void Holding_stops_at_the_top_level() => WithHero((game, hero) =>
    {
        game.Grant([Amount.HeroExp(100_000)]);
        hero.level = 59;
        MessageMgr.Send(new GetHeroListReq());
        game.Frames(3);

        game.Hold(LevelUp, 1.5f);
        game.Click(LevelUp);
        game.Seconds(.5f);

        Assert.Single(game.Recorder.All<HeroLvlUpReq>());
        Assert.True(game.IsShown("Selected/LevelMax"));
    });

    [Fact]
    public void Without_experience_the_button_leads_to_the_idle_chest() => WithList(8, game =>
    {
        game.Click(FirstCard);
        game.Feature<AssetFeature>().Pay(game.Player, [Amount.HeroExp(Experience)]);
        game.Frames(3);

        game.Click(LevelUp);
        game.Seconds(.6f);
        game.Tap(game.All("Go").Select(button => game.PositionOf(button)).MaxBy(place => place.Y));
        game.Seconds(1);

        Assert.Empty(game.Recorder.All<HeroLvlUpReq>());
        Assert.True(WndMgr.IsUIShow<UIFakeWarReward>() && WndMgr.IsUIShow<UIGameChapter>());
        game.Click("Title/Close");
    });

    [Fact]
    public void A_level_counts_although_the_window_closes_before_the_answer() => WithHero((game, hero) =>
    {
        int level = hero.level;
        game.Script.Delay<HeroLvlUpAck>(2);

        game.Click(LevelUp);
        game.Click(LevelUp);
        game.Click("Root/BtnClose");
        game.Seconds(3);

        Assert.Single(game.Recorder.All<HeroLvlUpReq>());
        Assert.Equal($"Lv.{level + 1}", game.Text($"{FirstCard}/Item/LevelBG/Text"));
    });

    [Fact]
    public void A_level_whose_answer_was_lost_is_shown_after_the_reconnect() => WithHero((game, hero) =>
    {
        int level = hero.level;
        game.Script.Drop<HeroLvlUpAck>();
        game.Click(LevelUp);

        game.ResumeWithoutConnection();

        Assert.Equal(level + 1, hero.level);
        game.Within(3, () => game.Text("Page2/Top/NameText").StartsWith($"Lv.{level + 1} "));
    });

    [Fact]
    public void The_arrows_wrap_around_and_the_lock_stays_with_its_hero() => WithHero((game, hero) =>
    {
        string first = game.Text(Name);
        Assert.True(game.IsShown("LockBtn/Icon1"));
        game.Click("LockBtn");
        game.Within(1, () => !game.IsShown("LockBtn/Icon1"));
        Assert.False(hero.Lock);

        game.Click("LeftArrow");
        Assert.NotEqual(first, game.Text(Name));
        Assert.True(game.IsShown("LockBtn/Icon1"));

        game.Click("LeftArrow");
        Assert.Equal(first, game.Text(Name));
        Assert.False(game.IsShown("LockBtn/Icon1"));
    });

    [Theory]
    [InlineData("Menu/Btn1")]
    [InlineData("OneKeyPutOnEquipBtn")]
    public void A_button_with_nothing_to_offer_shows_a_toast_and_stays_on_the_page(string button) => WithHero((game, _) =>
    {
        Assert.True(string.IsNullOrEmpty(game.Toast));

        game.Click(button);

        game.Within(1, () => !string.IsNullOrEmpty(game.Toast));
        Assert.True(game.IsShown("Btn2/Selected/Upgrade"));
    });

    [Fact]
    public void More_hero_slots_can_be_bought_for_diamonds() => WithList(6, game =>
    {
        game.Grant([Amount.Diamonds(50)]);
        int places = game.Player.Heroes.Capacity;

        game.Click("Tab/AddBtn");
        game.Within(1, () => game.IsShown("ButtonGroup/BtnGoldM1"));
        Assert.False(game.IsShown("Toggle/Text/CheckBox")); // The price rises with each purchase, so the question can't be turned off.
        game.Click("ButtonGroup/BtnGoldM1");
        game.Seconds(.5f);

        Assert.Contains($"(2/{places + 5})", game.Text("tab1/On/Text"));
    });

    [Fact]
    public void Before_the_first_hero_the_tab_shows_the_soldiers_level_by_level() => WithList(3, game =>
    {
        Assert.False(game.IsShown("Content/Tab"));
        game.Click("0-0/Soldier1");
        game.Seconds(.5f);
        string health = game.Text("Hp/Count");

        game.Click("Root/Left");
        Assert.True(int.Parse(game.Text("Hp/Count")) > int.Parse(health));
        game.Click("Root/Right");
        Assert.Equal(health, game.Text("Hp/Count"));

        game.Click("Root/Close");
        game.Click("TopBar/Close");
        game.Within(2, () => !WndMgr.IsUIShow<UIHeroListNew>());
        Assert.Equal("Train", UIMainPopup.I!.GetMainUICurrState());
    });

    [Fact]
    public void A_hero_preview_gets_its_power_from_the_server() => Play.AtStage(6, game =>
    {
        PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = 1005010 });
        game.Seconds(1);

        Assert.Equal(UIStringUtils.ExchangeValue(game.Recorder.All<HeroShowAck>().Single().power), game.Text("powerInfo/Text"));
        Assert.NotEqual("0", game.Text("powerInfo/Text"));
        Tour.Add("heroes-preview");
    }, window: true);

    [Fact]
    public void The_full_card_of_a_hero_preview_opens_above_it() => Play.AtStage(6, game =>
    {
        PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = 1005010 });
        game.Seconds(1);

        game.Click("Page2/Top/GradeIcon");
        game.Seconds(.6f);
        Assert.Equal(typeof(HeroShowView), PopupManager.I.Top?.ClassType);

        game.Back();
        game.Seconds(.6f);
        Assert.Equal(typeof(HeroInfoPreview), PopupManager.I.Top?.ClassType);
    });

    [Fact]
    public void Tour_of_the_heroes() => WithList(41, game =>
    {
        Show("list");
        game.Click("tabs/tab2");
        Show("soldiers");
        game.Click("0-0/Soldier1");
        Show("soldier");
        game.Click("Root/Close");
        game.Click("tabs/tab1");
        game.Click(FirstCard);
        Show("hero");
        game.Click(LevelUp);
        Show("level-up");
        game.Seconds(2);
        if (game.IsShown("Tab/Skill")) game.Click("Tab/Skill");
        game.Click("SkillItem1/Root");
        Show("skill");

        void Show(string name)
        {
            game.Seconds(.55f);
            Tour.Add($"heroes-{name}");
        }
    }, window: true);

    static long Experience => Logic.PlayerAssetsMgr.I.GetVMCount(Config.ConfigID.VM_HeroExp);

    static void WithList(int stage, Action<PlayDriver> test, bool window = false, [CallerMemberName] string name = "") =>
        Play.AtStage(stage, game =>
    {
        game.CloseOffers();
        GuideConfig.SaveGuideRecord($"{TriggerGuideEnum.FirstEnterHeroList}_0");
        game.Click("Menu/Hero");
        game.Seconds(.6f);
        test(game);
    }, window, name: name);

    static void WithHero(Action<PlayDriver, HeroData> test) => WithList(6, game =>
    {
        game.Click(FirstCard);
        game.Seconds(.5f);
        test(game, game.Player.Heroes.Find(PopupManager.I.FindPopup<UIHeroMainPop>()!.GetCurHeroData()!.HeroId)!);
    });
}
