namespace Client.Tests;

public sealed class TavernWindowTests
{
    const int Lamplighter = 1005001, Clockmaker = 1005008, Stargazer = 1005012;
    const string Card = "Card/back", Close = "Buttom/BtnSure", StageClose = "UIHero_RareCard_Show/Root/BtnClose";

    [Fact]
    public void A_rare_hero_is_presented_before_the_card_settles() => WindowStage.Run(stage =>
    {
        Draw(stage, Stargazer);
        stage.Click(Card);
        stage.Seconds(1);
        Tour.Add("tavern-rare-shakes");
        stage.WaitFor<UIHero_RareCard_ShowPop>();
        stage.Seconds(4);
        Tour.Add("tavern-stage");

        stage.Click("UIHero_RareCard_Show/Root/Content/Card/Card/card_bg");
        stage.WaitFor<UIChapterAwardPopHero>();
        stage.Seconds(.5f);
        stage.Back();
        stage.Seconds(.5f);
        stage.Click(StageClose);
        stage.Seconds(1.2f);
        Tour.Add("tavern-rare");
        stage.Click(Close);
        stage.Seconds(.5f);
        Assert.False(PopupManager.I.AnyPopup);
    }, window: true);

    [Fact]
    public void Skipping_shows_the_hero_at_once_and_the_next_card_starts_face_down() => WindowStage.Run(stage =>
    {
        Draw(stage, Clockmaker);
        stage.Click(Card);
        stage.Click("Buttom/Button_skip");
        Assert.True(stage.IsShown("Card/card_bg"));
        stage.Click(Close);
        stage.Seconds(.5f);

        Draw(stage, Lamplighter);
        Assert.True(stage.IsShown(Card));
        Assert.False(stage.IsShown("Card/card_bg"));
    });

    [Fact]
    public void Outside_the_tavern_all_ten_cards_appear_at_once() => WindowStage.Run(stage =>
    {
        List<TypIDVal> rewards = [.. Enumerable.Range(0, 10).Select(i => new TypIDVal { ID = i < 4 ? Stargazer : Lamplighter })];
        stage.OpenPanel<UIHero_CardTen>(new HeroCardData { data = new() { Times = 10, rewards = rewards } });
        Assert.Equal(10, stage.All("Card/Card/back").Length);

        stage.Click("Buttom/BtnQuick");
        stage.Click("Buttom/BtnSkip");
        for (int rare = 0; rare < 4; rare++)
        {
            stage.WaitFor<UIHero_RareCard_ShowPop>();
            stage.Seconds(4);
            stage.Click(StageClose);
            stage.Seconds(.3f);
        }

        stage.Seconds(1);

        Assert.Equal(10, stage.All("Card/Card/card_bg").Length);
        stage.Click("Buttom/BtnClose");
    });

    [Fact]
    public void Tour_of_the_lucky_chest() => WindowStage.Picture("tavern-lucky-chest", stage =>
    {
        LPlayer.I.HeroLeftSocre = 310;
        stage.OpenPanel<UIHero_Lucky_Chest>();
    });

    [Fact]
    public void Luck_points_cant_be_spent_on_a_hero_without_a_free_slot() => WindowStage.Run(stage =>
    {
        HeroGameData.I.CurHeroBagCapacity = 0;
        LPlayer.I.HeroLeftSocre = 310;
        stage.OpenPanel<UIHero_Lucky_Chest>();
        stage.Click("Card(Clone)/button");
        stage.Seconds(.5f);
        Assert.NotNull(PopupManager.I.FindPopup<UIComplementPop>());
    });

    [Fact]
    public void Timed_chests_show_a_countdown_or_can_be_opened() => WindowStage.Run(stage =>
    {
        stage.OpenWindow<UIHeroChest>();
        MessageMgr.Notify(typeof(TreasureBoxInfoAck), new TreasureBoxInfoAck
        {
            hero = new() { count = 2, openTime = GameTime.Time + 5_400_000 },
            soldier = new() { count = 1 },
        });
        stage.Seconds(1.1f);
        Tour.Add("timed-chests");
        Assert.StartsWith("01:29:5", stage.Text("HeroChest/TimeCount"));
        Assert.Equal("149", stage.Text("HeroChest/BtnContent/OpenBtn/Title_waitting/Text"));
        Assert.True(stage.IsShown("SoldierChest/BtnContent/OpenBtn/Title_nowaitting"));
    }, window: true);

    [Theory]
    [InlineData("hero-card", Stargazer, false)]
    [InlineData("hero-card-own", Clockmaker, true)]
    public void Tour_of_a_heros_card(string picture, int hero, bool isOwn) => WindowStage.Picture(
        picture, stage => stage.OpenLayer<HeroShowView>(
        new UIHeroInfoPopData { heroData = HeroGameData.I.GenVirtualHeroData(hero, 1), isGet = isOwn, isShowGetBtn = !isOwn }));

    [Fact]
    public void The_sleeping_hero_counts_down_and_lists_the_stages_that_help() => WindowStage.Run(stage =>
    {
        LPlayer.I.SpecialHeroAwakeData = new();
        stage.OpenLayer<UISpecialHeroAwake>(new UIHeroInfoPopData { heroData = HeroGameData.I.GenVirtualHeroData(1005007, 1) });
        Assert.True(stage.IsShown("Middle/StartAwakeButton"));
        Tour.Add("sleeping-hero");

        LPlayer.I.SpecialHeroAwakeData = new() { UnlockTime = GameTime.Time + 90_061_000 };
        EventMgr.FireEvent(TEventType.OnHeroReminderInfoNtf);
        Assert.Equal(("25", "01", "01"), (stage.Text("HourBg"), stage.Text("MinBg"), stage.Text("SecBg")));
        Tour.Add("sleeping-hero-called");
        stage.Click("SpeedUpAwakeButton");
        Tour.Add("sleeping-hero-stages");
        stage.Click("ReturnBtn");
        Assert.True(stage.IsShown("SpeedUpAwakeButton"));

        stage.Click("SpeedUpAwakeButton");
        LPlayer.I.SpecialHeroAwakeData.UnlockTime = GameTime.Time;
        stage.Seconds(1.1f);
        Assert.Equal("Awaken", stage.Text("AwakeNode/AwakeButton"));
    }, window: true);

    static void Draw(WindowStage stage, int hero) =>
        stage.OpenPanel<UIHero_CardOne>(new HeroCardData { data = new() { Times = 1, rewards = [new() { ID = hero }] } });
}
