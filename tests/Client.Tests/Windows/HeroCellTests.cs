using Game.Level;

namespace Client.Tests;

/// <summary>The skill bubble and the small cells of the hero screens, with rows that aren't in the shipped tables.</summary>
public sealed class HeroCellTests
{
    const int Hero = 7, Passive = 500, Boost = 9;

    [Theory]
    [InlineData(0, new[] { 5, 10, 20 })]
    [InlineData(2, new[] { 20 })]
    [InlineData(3, new int[0])]
    public void The_skill_bubble_names_the_hero_level_for_each_further_skill_level(int reached, int[] ahead) => WindowStage.Run(stage =>
    {
        TableSet.Current = Skills();

        stage.OpenWindow<UIHeroSkillTips>(new UIHeroSkillTipsData { heroCfgId = Hero, skillId = Passive + reached });

        string words = stage.Text("Desc/Text") + stage.Text("DescText");
        Assert.Equal(ahead, words.Split("Opens at hero level ").Skip(1).Select(rest => int.Parse(rest.Split(')')[0])));
        Assert.DoesNotContain("Lv.4", words);

        stage.Tap(new(10, 10));
        stage.Frames(2);
        Assert.False(WndMgr.IsUIShow<UIHeroSkillTips>());
    });

    [Fact]
    public void A_skill_cell_shows_a_level_up_only_when_its_level_rose_and_explains_itself() => WindowStage.Run(stage =>
    {
        TableSet.Current = Skills();
        var cell = stage.OpenTemplate("Samples/HeroCells").Get<UIHeroSkillUpItem>("Skill");
        var hero = new Game.Data.HeroData(new cspb.HeroData { cfgId = Hero, level = 1 });

        cell.InitData(new() { id = Passive + 1, level = 1 }, hero);
        Assert.Equal("Lv.1", stage.Text("Skill/Level"));
        Assert.False(stage.IsShown("Skill/Up"));
        Assert.False(stage.IsShown("Skill/Lock"));

        cell.InitData(new() { id = Passive + 1, level = 2 }, hero);
        Assert.Equal("Max", stage.Text("Skill/Max"));
        Assert.True(stage.IsShown("Skill/Up"));

        stage.Click("Skill");
        stage.Settle();
        Assert.Equal("This hero gathers 7% an hour", stage.Text("centre_other/TF"));
    });

    [Fact]
    public void A_gathering_slot_is_locked_or_empty_and_survives_a_missing_line_up() => TestClient.Run(_ =>
    {
        var place = Platform.Content.Load<SceneObject>("Assets/q5/Q5R7/Res/UI/Panel/Samples/HeroCells.template")!.Clone()
            .Get<UIOfflineRevenueTroopItem>("Place");

        place.InitData(0, 0, locked: true);
        Assert.Equal(TroopItemEnum.Locked, place.curTroopState);
        Assert.True(place.lockedGa.Active);
        Assert.False(place.addGa.Active);

        place.InitData(0, 4711, locked: false);
        Assert.Equal(TroopItemEnum.Add, place.curTroopState);
        Assert.True(place.addGa.Active);
        Assert.False(place.heroGa.Active);
        Assert.Single(Stage.TakeErrors());
    });

    [Fact]
    public void The_offline_income_is_kept_when_an_answer_contains_none() => TestClient.Run(_ =>
    {
        LOfflineRevenue.I.Init();
        int refreshes = 0;
        EventMgr.RegisterEvent(TEventType.OfflineRevenueRefresh, () => refreshes++, this);

        TestClient.Hear(new AdventureOfflineIncomePanelAck { offlineIncome = new() { current = 40 } });
        TestClient.Hear(new AdventureOfflineIncomeNtf());
        TestClient.Hear(new AdventureOfflineBuySlotAck());
        TestClient.Hear(new AdventureOfflineReceiveAck());

        Assert.Equal(40, LOfflineRevenue.I.offlineData.current);
        Assert.Equal(1, refreshes);
    });

    [Theory]
    [InlineData(0, 2)]
    [InlineData(2, null)]
    public void The_next_better_stage_skips_those_that_pay_the_same(int stage, int? expected) => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Of(((int[])[5, 5, 8, 8]).Select((rate, id) => new CLevel { Id = id, Drop1 = rate }));

        Assert.Equal(expected, FakeWarReward.getNextLevel(stage)?.Id);
    });

    /// <summary>The hero's second passive skill has three levels, reached at hero levels 5, 10 and 20.</summary>
    static TableSet Skills() => TestTables.Of(
    [
        new CR8Hero { Id = Hero, PassiveSkill = [400, Passive], SkillUnlock = [Passive + 1] },
        new CR8HeroLv { Id = 1, SkillLevel = [1, 1, 0, 0] },
        new CR8HeroLv { Id = 5, SkillLevel = [1, 2, 1, 0] },
        new CR8HeroLv { Id = 10, SkillLevel = [2, 3, 2, 0] },
        new CR8HeroLv { Id = 20, SkillLevel = [3, 4, 3, 0] },
        new CBuffProperty { Id = Boost, Name = "OfflineLimit4", ValueType = 1 },
        new CR8SkillUpgrade { Id = 1, SkillId = Passive + 1, Level = 2, Value = .07f },
        .. Enumerable.Range(1, 3)
        .Select(level => new CR8HeroPassiveSkill { Id = Passive + level, Name = "Hero_altar", BuffPropertyId = Boost }),
    ]);
}
