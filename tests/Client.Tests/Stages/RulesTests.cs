using Dizi;
using Dizi.Game.Data;
using Dizi.Game.Sprite;
using Dizi.Game.Utils;
using HeroGameData = Dizi.Game.Data.HeroGameData;
using Vector3Utils = Dizi.Game.Utils.Vector3Utils;

namespace Client.Tests;

public sealed class RulesTests
{
    public RulesTests() => PType.RegisterAll();

    [Theory]
    [InlineData(SpriteConfig.SPRITE_MAX_HP, 1000, 1, -1, 1500)]
    [InlineData(SpriteConfig.SPRITE_MAX_HP, 1000, 1, .5f, 750)]
    [InlineData(SpriteConfig.SPRITE_MAX_HP, 1000, 2, .5f, 1000)] // no row for that city level
    [InlineData(SpriteConfig.SPRITE_MAX_HP, int.MaxValue, 1, -1, int.MaxValue)]
    [InlineData(SpriteConfig.SPRITE_ATK, 1000, 1, -1, 2000)]
    public void Soldiers_grow_with_the_city(int type, int value, int cityLevel, float ratio, int expected) => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Of(new CArmyLevel { Id = 1, SoldierId = 101, CityLevel = 1, Hp = 15000, Attack = 20000 });

        Assert.Equal(expected, ArmyFormationUtils.GetArmyPlayerAttribute(type, value, cityLevel, 101, ratio));
    });

    [Fact]
    public void An_easy_stage_leaves_some_health_and_all_defence() => Stage.Run(() =>
    {
        var easy = new LevelRules([], CityLevel: 1, DifficultyNum: .001f, HeroHp: 1, HeroAtk: 1);

        Assert.Equal(1, ArmyFormationUtils.GetArmyLevelAttribute(SpriteConfig.SPRITE_MAX_HP, 70, easy, 101));
        Assert.Equal(70, ArmyFormationUtils.GetArmyLevelAttribute(SpriteConfig.SPRITE_DEF, 70, easy, 101));
    });

    [Fact]
    public void Every_stage_stands_inside_the_battle_area() => Stage.Run(() =>
    {
        var level = new GameLevel();
        for (int stage = 1; stage <= 60; stage++)
        {
            level.LoadGameLevel(stage);

            Assert.True(level.CanStart);
            Assert.All(level.actorList, unit => Assert.True(Dizi.GameConfig.ValidateBattleAreaPos(unit.MoveComp.WorldPos)));
            Assert.Equal(level.actorList.Count, level.actorList.Distinct().Count());
        }
    });

    [Fact]
    public void A_stage_without_enemies_cannot_start() => Stage.Run(() =>
    {
        var level = new GameLevel();
        level.LoadGameLevel(1);
        TableSet.Current = TestTables.Of(new CLevel { Id = 1, Formation = ["0,0"] });

        level.LoadGameLevel(1);

        Assert.False(level.CanStart);
        Assert.Equal(0, level.AliveSpriteCount);
    });

    [Theory]
    [InlineData(0, 5, 5, 2.5f)]
    [InlineData(0, 20, 10, 5)] // stops at the border
    [InlineData(12, 20, 12, 6)] // starts outside
    public void A_knock_back_stays_on_the_field(float from, float to, float x, float z) => Stage.Run(() =>
    {
        var middle = new Vector3(-4995, 0, -1399.2f);
        var way = new Vector3(1, 0, .5f);

        Assert.Equal(x == to, Dizi.GameConfig.ValidateBattleAreaPos(middle + way * from, middle + way * to, out var stop));
        Assert.Equal(0, Vector3.Distance(middle + new Vector3(x, 0, z), stop), .01);
    });

    [Theory]
    [InlineData(1, 2)]
    [InlineData(7, 8)]
    [InlineData(54, 54)]
    [InlineData(55, 0)]
    public void The_next_stage_that_unlocks_cells_is_known(int stage, int expected) => Stage.Run(() =>
    {
        FormationGameData.I.InitFormation();

        Assert.Equal(expected, FormationGameData.I.GetNextUnlockLv(stage, 0));
    });

    [Fact]
    public void Pairs_that_need_a_later_era_are_reported_but_not_hinted_at() => Stage.Run(() =>
    {
        var camp = FormationGameData.I;
        HeroGameData.I.InitHeroData();
        camp.InitFormation();
        foreach (var (posId, armyId) in new[] { (0, 102010), (1, 102010), (2, 101001), (5, 101001), (9, 101001) })
            camp.GetFormation()[posId].CreatNewActor(armyId, posId);
        MessageMgr.Notify(
            typeof(CampInfoNtf), new CampInfoNtf { info = new() { soldiers = { [102011] = 2, [102013] = 3, [102001] = 1 } } });
        List<int> hints = [];

        camp.FillIdleFocusMergeList(hints, 4);

        Assert.Equal([2, 5], hints);
        camp.GetFormation()[2].SetActive(false);
        hints.Clear();
        camp.FillIdleFocusMergeList(hints, 4);
        Assert.Equal([5, 9], hints);

        // Two of the three shields on the board can merge.
        Assert.True(camp.CanMergeAuto(out int era, out int level));
        Assert.Equal(2, era);
        Assert.Equal(14, level);
        foreach (int posId in new[] { 2, 5 }) camp.GetFormation()[posId].ClearSoldiers();
        Assert.False(camp.CanMergeAuto(out era, out level));
        Assert.Equal(2, era);
        Assert.Equal(14, level);
    });

    [Theory]
    [InlineData(102001, 2, true)] // merge them
    [InlineData(102004, 1, true)] // swap it for a weaker soldier
    [InlineData(102002, 1, false)]
    public void The_camp_is_suggested_after_a_defeat_if_it_holds_unused_strength(int soldier, int count, bool expected) => Stage.Run(() =>
    {
        var camp = FormationGameData.I;
        HeroGameData.I.InitHeroData();
        camp.InitFormation();
        foreach (int posId in new[] { 0, 1 }) camp.GetFormation()[posId].CreatNewActor(101002 + posId, posId);

        MessageMgr.Notify(typeof(CampInfoNtf), new CampInfoNtf { info = new() { soldiers = { [soldier] = count } } });

        Assert.Equal(expected, camp.CanStrengthenFromCamp());
    });

    [Fact]
    public void Locally_saved_progress_accumulates_and_accepts_nothing_once_it_is_cleared() => Stage.Run(() =>
    {
        var (first, second) = (new ServerGameData(), new ServerGameData());
        first.Init();
        first.UpdateExtraGoldAndDiamond(100, 0);
        first.UpdateExtraGoldAndDiamond(100, 0);
        first.UpdataFormationData([new FormationData { PosId = 3, ArmyId = 102001 }]);

        second.Init();
        Assert.Equal((200, 102001), (second.GetExtraGold(), second.GetFormation()![0].ArmyId));

        second.CleanServerData();
        second.UpdateTutorialStep(4);
        first.Init();
        Assert.Equal((0, 0), (first.GetExtraGold(), first.GetCurTutorialStep()));
    });

    [Fact]
    public void A_finished_special_chapter_stays_at_its_last_level() => Stage.Run(() =>
    {
        TableSet.Current =
            TestTables.Of(new CLevelSpecialCustom { Id = 3001, ChapterId = 3 }, new CLevelSpecialCustom { Id = 3002, ChapterId = 3 });
        var special = new SpecialLevelGameData();

        special.UpdateSpecialProcess(new SpecialProcess { chapterID = 3, maxStage = 2 });

        Assert.Equal((3002, 2, 2), (special.CurrLevelID, special.CurrLevel, special.NextLevel));
    });

    [Fact]
    public void Ticks_run_once_a_pass_even_when_they_remove_each_other() => Stage.Run(() =>
    {
        List<string> ran = [];
        Action twice = () => ran.Add("twice");
        Tick.AddUpdate(twice);
        Tick.AddUpdate(twice);
        int[] ids = [.. Enumerable.Range(0, 6).Select(_ => Tick.AddCallback(() => ran.Add("never"), 99))];
        Tick.AddDelayCallback(() => Array.ForEach(ids, Tick.RemoveCallback), 0);
        Tick.AddDelayCallback(() => ran.Add("last"), 0);

        Tick.Update();
        Tick.Update();

        Assert.Equal(["twice", "last", "twice"], ran);
    });

    [Fact]
    public void Queued_calls_without_a_budget_run_one_per_update() => Stage.Run(() =>
    {
        List<int> done = [];
        Action<int> work = done.Add;
        Assert.Equal(QueueAction.AddCallback(work, 1, 0), QueueAction.AddCallback(work, 2, 0));

        QueueAction.Update();
        Assert.Equal([1], done);
        QueueAction.Update();
        Assert.Equal([1, 2], done);
    });

    [Fact]
    public void A_stopwatch_can_start_partway_through() => Stage.Run(() =>
    {
        var watch = new SafeTimer();
        watch.Start(1, .4f);
        Assert.Equal(.6, watch.SurplusTime(), .001);

        new GameDriver().Seconds(.7f);
        Assert.True(watch.IsOK());
        watch.Stop();
        Assert.False(watch.IsOK());
    });

    [Fact]
    public void A_curve_starts_in_the_direction_of_its_offset() =>
        Assert.Equal(new Vector3(1, 1.125f, 0), Vector3Utils.BasselLineToos(Vector3.Zero, new(8, 0, 0), Vector3.UnitY)[50]);
}
