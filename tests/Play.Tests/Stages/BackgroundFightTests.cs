using static Testing.LevelScreen;

namespace Testing;

/// <summary>From stage 21 on, the main menu stays visible during a fight, and the fight continues while another tab is open.</summary>
public sealed class BackgroundFightTests
{
    const int Stage = 21;

    /// <summary>A stage at which fights can follow each other automatically, and one whose end unlocks something.</summary>
    const int AutoStage = 22, NewsStage = 29;

    const string Pause = "BattleIn/Pause", Win = "Root/Win", Train = "MenuRoot/Menu/Train";

    [Fact]
    public void A_fight_continues_behind_the_city_and_can_be_joined_again() => Run(Stage, (level, game) =>
    {
        level.With([level.GiveHero(), Shield + 12, Archer + 9, Archer + 9]).OpenAndSkipAdvice();
        Assert.False(game.IsShown(Train));
        level.Fight();
        game.Seconds(2);
        Tour.Add("background-menu");
        Assert.True(game.PositionOf("HeroGroup/Hero1").Y > 2 * game.PositionOf(Train).Y);

        int enemies = int.Parse(game.Text("EnemyCount/Text"));
        level.Tab("Skill");
        Tour.Add("background-city");
        Assert.False(WndMgr.IsUIShow<Dizi.UI.GetResources>(), "The loot of the last enemy is still rising above the city.");
        game.Within(30, () => Dizi.GameLevelMgr.I.gameLevel.AliveSpriteCount < enemies);
        Assert.True(IsHeroAutoCasting());
        level.Tab("Train");
        Tour.Add("background-back");
        Assert.False(IsHeroAutoCasting());

        Assert.True(int.Parse(game.Text("EnemyCount/Text")) < enemies && game.IsShown("HeroGroup/Hero1"));
        game.Click(Pause);
        game.Seconds(.5f);
        Tour.Add("background-pause");
    }, window: true);

    /// <summary>The main menu reappears where the start button was.</summary>
    [Fact]
    public void A_double_click_on_start_doesnt_leave_the_fight() => Run(Stage, (level, game) =>
    {
        game.Resize(1080, 1920);
        level.With(Strong).OpenAndSkipAdvice();
        var start = game.PositionOf(Start);

        game.Tap(start);
        game.Frames(4);
        Assert.Contains("MenuRoot", GameDriver.HitAt(start));
        game.Tap(start);
        game.Seconds(1);

        Assert.True(Battle.IsFighting && game.IsShown(Pause));
    });

    [Fact]
    public void Supplies_collected_during_a_fight_show_their_contents() => Run(Stage, (level, game) =>
    {
        const int supplies = 2001;
        game.Player.Section<IdleChest>().Emptied -= 3_600_000;
        Fight(level, game);
        level.Tab("Skill");

        TaskUtils.GoTo(supplies);
        game.Within(3, () => WndMgr.IsUIShow<UIFakeWarReward>());
        game.Seconds(.6f);
        game.Click("Root/Button");

        game.Within(2, () => IsOpen<UIGetRewardList>());
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_result_waits_for_the_players_return(bool leavesWhileCheering) => Run(NewsStage, (level, game) =>
    {
        Fight(level, game);
        if (leavesWhileCheering) game.Within(90, () => Battle.IsFightDone);
        level.Tab("Skill");
        game.Within(90, () => Battle.IsFightDone);
        game.Seconds(3);
        Assert.False(game.IsShown(Win));

        level.Tab("Train");
        game.Seconds(1);
        Tour.Add("background-result");
        level.Tab("World");
        level.Tab("Train");
        game.Click("GroupButton/Button_return"); // leads to what the stage has unlocked
        game.Seconds(1);
        Tour.Add("background-home");
        Assert.True(game.IsShown("TopResource/Diamond"));
        game.DismissNews();
        level.Open();

        Assert.Equal($"Stage {NewsStage + 1}", game.Text("Confirm/Level"));
    }, window: true);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Automatic_fights_continue_behind_another_tab(bool leavesFromResult) => Run(AutoStage, (level, game) =>
    {
        Fight(level, game);
        game.Click("BattleIn/HangUp");
        if (leavesFromResult) game.Within(90, () => game.IsShown(Win));
        level.Tab("Skill");

        game.Within(200, () => game.Player.Progress.Stage == AutoStage + 2 && Battle.IsFighting);
        game.Seconds(2);
        Assert.True(WndMgr.IsUIShow<UIMainCity>() && !game.IsShown(Win));

        level.Tab("Train");
        game.Seconds(2);
        Tour.Add("background-joined");
        Assert.Equal($"Stage {AutoStage + 2}", game.Text("Level/LevelText"));
        game.Click(Pause);
        game.Click("Pause/Quit");
        game.Within(2, IsOpen<UIHangUpReward>);
    }, window: true);

    [Fact]
    public void A_fight_that_is_still_being_announced_begins_behind_another_tab() => Run(25, (level, game) =>
    {
        level.With(Strong).OpenAndSkipAdvice();
        game.Click(Start);
        game.Seconds(.7f);
        Assert.True(game.IsShown("UIBossCome") && !Battle.IsInBattle);

        level.Tab("Skill");
        game.Seconds(3);
        Assert.True(Battle.IsFighting && Battle.IsBackgroundBattle && WndMgr.IsUIShow<UIMainCity>());

        level.Tab("Train");
        Assert.True(game.IsShown(Pause) && !game.IsShown("UIBossCome"));
    });

    /// <summary>A single soldier has already fallen when the automatic run is turned on.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    public void An_automatic_run_continues_after_a_defeat_behind_another_tab(int people) => Run(AutoStage, (level, game) =>
    {
        level.With([.. Enumerable.Repeat((long)Shield, people)]).OpenAndSkipAdvice().Fight();
        game.Seconds(.6f);
        game.Click("BattleIn/HangUp");
        level.Tab("Skill");
        game.Within(90, () => Battle.IsFightDone);
        game.Seconds(3);

        level.Tab("Train");
        game.Within(10, () => game.Recorder.All<AdventureStageStartReq>().Length > 1);
    });

    [Fact]
    public void A_player_who_is_sent_to_end_the_fight_finds_it_paused() => Run(Stage, (level, game) =>
    {
        Fight(level, game);
        level.Tab("Skill");

        Battle.IsNeedGuideExit = true;
        level.Tab("Train");

        Assert.True(game.IsShown("Pause/Quit") && Clock.Scale == 0);
    });

    /// <summary>The player was only sent back to see the result of the trial.</summary>
    [Fact]
    public void After_being_sent_to_end_a_trial_no_later_fight_is_paused() => Run(Stage, (level, game) =>
    {
        level.With(Unbeatable);
        game.Click("Chatpers/Button_special");
        game.Click("button_battle");
        level.Fight();
        level.Tab("Skill");
        game.Within(90, () => Battle.SettlementData != null);
        Battle.IsNeedGuideExit = true;
        level.Tab("Train");
        game.Click("Root/Button_ok", within: 10);
        game.Click("BG/CloseBtn");
        game.Seconds(1);

        Fight(level, game);
        level.Tab("Skill");
        level.Tab("Train");
        game.Seconds(.5f);

        Assert.False(game.IsShown("Pause/Quit"));
    });

    static bool IsHeroAutoCasting() => Dizi.Game.Data.FormationGameData.I.GetHeroArmyListFormation()[0].GetMatrixActors()[0]
        .Data.heroSkill!.AutoPlay;

    static void Fight(LevelScreen level, PlayDriver game)
    {
        level.With(Unbeatable).OpenAndSkipAdvice().Fight();
        game.Seconds(.6f);
    }
}
