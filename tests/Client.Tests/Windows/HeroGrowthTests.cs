namespace Client.Tests;

/// <summary>The older upgrade screen: the leader of each line-up, and the panels for levels, stars and skills.</summary>
public sealed class HeroGrowthTests
{
    const int Ferrywoman = 1005007, Fowler = 1005002, PassiveSkill = 500, Boost = 9;

    [Fact]
    public void Each_line_up_shows_its_leader_and_the_available_actions() => WindowStage.Run(stage =>
    {
        Prepare();
        stage.OpenWindow<UIHero_Upgrade>();
        Tour.Add("hero-growth");
        Assert.Equal("The ferrywoman", NameOn(stage));
        Assert.True(stage.IsShown("Retire"));
        Assert.False(stage.IsShown("Heart"));

        stage.Click("RightArrow");
        stage.Frames(3);
        Assert.Equal("The fowler", NameOn(stage));
        Assert.False(stage.IsShown("Retire"));
        Assert.True(stage.IsShown("Heart"));

        stage.Drag(stage.Node("HeroNode/HeroSkeletal"), new Vector2(-200, 0));
        stage.Frames(3);
        Tour.Add("hero-growth-empty");
        Assert.True(stage.IsShown("AddHero"));
        Assert.False(stage.IsShown("Info/Level"));
        Assert.False(stage.IsShown("RightArrow"));
    }, window: true);

    [Fact]
    public void Enough_experience_requests_the_next_level_once_and_the_answer_shows_it() => WindowStage.Run(stage =>
    {
        Prepare();
        stage.OpenWindow<UIHero_Upgrade>(new UIHero_UpgradeData { lineUpId = -1, mHeroData = Hero(star: 1, step: 2, exp: 60) });

        GMTool.isOpenNetMsgInfo = true;
        stage.Click("AddBtn");
        GMTool.isOpenNetMsgInfo = false;
        stage.Settle();
        Tour.Add("hero-growth-level");
        Assert.Single(Stage.Logged, line => $"{line}".Contains("send HeroLvlUpReq"));
        Assert.Equal("You have enough experience for level 3", stage.Text("NoHeroTip"));

        MessageMgr.Notify(
            typeof(HeroLvlUpAck), new HeroLvlUpAck { hero = new() { heroId = 1, cfgId = Ferrywoman, level = 3, exp = 11 } });
        stage.Seconds(1.5f);
        Assert.Equal(("Lv.3", "11/83"), (stage.Text("Lv/LevelText"), stage.Text("ExpSlider/Text")));
        Assert.Equal("Find new heroes at the tavern", stage.Text("NoHeroTip"));
        Assert.False(stage.IsShown("RightPower"));

        stage.Click("AddBtn");
        stage.Seconds(.5f);
        Assert.NotNull(PopupManager.I.FindPopup<UIComplementPop>());

        // Experience from that window counts at once.
        Goods.Own(Goods.Of(AssetType.Vm, ConfigID.VM_HeroExp, 100));
        Assert.Equal(("111/83", "You have enough experience for level 4"), (stage.Text("ExpSlider/Text"), stage.Text("NoHeroTip")));
    }, window: true);

    [Fact]
    public void No_more_levels_are_promised_than_the_heros_stars_allow() => WindowStage.Run(stage =>
    {
        const int topOfThreeStars = 60;
        Prepare();
        var hero = new HeroData(1, Ferrywoman, 0, topOfThreeStars - 1, exp: 1_000_000_000, 0, HeroStatusIdle);
        stage.OpenWindow<UIHero_Upgrade>(new UIHero_UpgradeData { lineUpId = -1, mHeroData = hero });
        stage.Click("AddBtn");
        stage.Settle();
        Assert.Equal($"You have enough experience for level {topOfThreeStars}", stage.Text("NoHeroTip"));

        MessageMgr.Notify(typeof(HeroLvlUpAck), new HeroLvlUpAck
        {
            hero = new() { heroId = 1, cfgId = Ferrywoman, level = topOfThreeStars, exp = hero.Exp },
        });
        Assert.Equal("This hero needs more stars", stage.Text("NoHeroTip"));
    });

    [Fact]
    public void A_rebirth_can_only_be_bought_on_the_heros_own_page() => WindowStage.Run(stage =>
    {
        const int firstRebirth = 40;
        Prepare();
        var hero = new HeroData(1, Ferrywoman, 0, firstRebirth - 1, exp: 1_000_000_000, 0, HeroStatusIdle);
        stage.OpenWindow<UIHero_Upgrade>(new UIHero_UpgradeData { lineUpId = -1, mHeroData = hero });
        stage.Click("AddBtn");
        stage.Settle();
        Assert.Equal($"You have enough experience for level {firstRebirth}", stage.Text("NoHeroTip"));

        MessageMgr.Notify(typeof(HeroLvlUpAck), new HeroLvlUpAck
        {
            hero = new() { heroId = 1, cfgId = Ferrywoman, level = firstRebirth, exp = hero.Exp },
        });
        stage.Seconds(1);
        Assert.Equal("The next level takes a breakthrough", stage.Text("NoHeroTip"));

        GMTool.isOpenNetMsgInfo = true;
        WndMgr.Get<UIHero_Upgrade>()!.PublicOnClick();
        stage.Settle();

        Assert.DoesNotContain(Stage.Logged, line => $"{line}".Contains("send HeroLvlUpReq"));
        Assert.NotNull(PopupManager.I.FindPopup<UIHeroMainPop>());
    });

    [Fact]
    public void The_star_panel_previews_the_next_step_and_its_skill() => WindowStage.Run(stage =>
    {
        Prepare();
        stage.OpenWindow<UIHero_Upgrade>(new UIHero_UpgradeData { lineUpId = -1, mHeroData = Hero(star: 1, step: 4, exp: 0) });
        stage.Click("Star/UpBtn");
        stage.Settle();
        Tour.Add("hero-growth-star");
        Assert.NotEqual(stage.Text("StarUpPanel/LeftPower/Text"), stage.Text("StarUpPanel/RightPower/Text"));
        Assert.Equal("This hero gathers 20% an hour", stage.Text("SkillReward/Info/Text"));

        stage.Click("DownBtn");
        stage.Settle();
        Assert.False(stage.IsShown("SkillReward"));

        stage.Click("HeroNode/BtnClose");
        stage.Frames(3);
        Assert.True(stage.IsShown("RightArrow"));
    }, window: true);

    /// <summary>
    /// The shipped tables, changed so that the ferrywoman's stars take one, five and two steps and the second star unlocks a skill. Three
    /// line-ups are unlocked.
    /// </summary>
    static void Prepare()
    {
        var tables = TableSet.Current = TestTables.Shipped(
            new CBuffProperty { Id = Boost, Name = "OfflineLimit4", ValueType = 1 },
            new CR8HeroPassiveSkill { Id = PassiveSkill, Name = "Hero_altar", BuffPropertyId = Boost, Value = .125f, Icon = 20110 },
            new CR8HeroPassiveSkill { Id = PassiveSkill + 1, Name = "Hero_altar", BuffPropertyId = Boost, Value = .2f, Icon = 20110 });
        var row = tables.Get<CR8Hero>(Ferrywoman);
        row.StarRating = 3;
        row.StarStageCost = ["1", "1,1,1,1,1", "2,2"];
        row.StarPower = [10, 30, 60];
        row.SkillUnlock = [PassiveSkill, 0, PassiveSkill + 1];
        GuideMgr.I.IsGuideDone = true;
        LevelGameData.I.CurrGameLevel = 30;

        HeroGameData.I.UpdateHeroGameData([Record(1, Ferrywoman), Record(2, Fowler)]);
        LineUpGameData.I.Init();
        MessageMgr.Notify(typeof(LineupsNtf), new LineupsNtf
        {
            locked = 0b111,
            lineups =
            [
                new() { id = 11, index = 0, state = 1, heroes = [new() { heroID = 1 }], combatPower = 500, combatPowerMax = 500 },
                new()
                {
                    id = 12,
                    index = 1,
                    state = 1,
                    heroes = [new() { heroID = 2 }],
                    combatPower = 200,
                    combatPowerMax = 500,
                    recoverTime = GameTime.Time + 90_000,
                },
                new() { id = 13, index = 2, state = 1 },
            ],
        });
    }

    static cspb.HeroData Record(long id, int row) => new() { heroId = id, cfgId = row, level = 2, exp = 20 };

    static string NameOn(WindowStage stage) => stage.Text("Name/NameText");

    static HeroData Hero(int star, int step, long exp) => new(1, Ferrywoman, star, level: 2, exp, step, HeroStatusIdle);
}
