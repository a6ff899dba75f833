using static Testing.LevelScreen;

namespace Testing;

public sealed class LevelTour
{
    [Fact]
    public void Tour_of_the_board_and_the_bag() => Run(5, (level, game) =>
    {
        level.With([Shield + 1, Archer, Archer, Rider, Archer + 2], Archer, Archer, Shield, Shield + 6, Rider + 1, 111002, 105001, 106012)
            .OpenAndSkipAdvice();
        game.Player.Camp.BestLevels[102] = 3;
        Tour.Add("level-preparing");

        game.Drag(PositionOf(Archer), PositionOf(Archer, skip: 1));
        game.Seconds(.5f);
        Tour.Add("level-merge");

        game.Seconds(1.5f);
        game.Click(Draw);
        level.DismissDrawnCard();
        game.Seconds(.6f);
        Tour.Add("level-drawn");

        game.Seconds(1.5f);
        game.Click("New_troop/soldier_button");
        game.Seconds(.6f);
        Tour.Add("level-new-soldier");

        game.Click("BG/confirmBtn");
        level.OpenBag();
        Tour.Add("level-bag");

        game.Press(Card(5));
        game.MoveTo(game.PositionOf(Card(5)) - new Vector2(40, 30));
        game.Seconds(.4f);
        Tour.Add("level-bag-drag");

        game.Release();
        UI.WndMgr.Show<Dizi.UI.UISoldierMaxUpgrade>(new Dizi.UI.UISoldierMaxUpgrade.CreateData { CurID = Archer + 3, LastID = Archer + 2 });
        game.Seconds(1.2f);
        Tour.Add("level-best-soldier");

        game.Back();
        UI.WndMgr.Show<Dizi.UI.UISoldierUnlock>(new Dizi.UI.UISoldierUnlockUIData { id = Rider });
        game.Seconds(.7f);
        Tour.Add("level-soldier-unlocked");
    }, window: true);

    [Fact]
    public void Tour_of_a_late_stage() => Run(25, (level, game) =>
    {
        long[] front = [Rider + 5, Shield + 6, Shield + 7, Shield + 7, Shield + 6, Shield + 5, Rider + 5];
        level.With(
            [.. front, Archer + 5, Archer + 6, 105005, 111006, 106004, Archer + 5, Archer + 4, level.GiveHero(), level.GiveHero(1005002)]);
        level.GiveHero(1005003);
        level.Open();
        Tour.Add("level-late");
        Assert.Equal(Screen.IsWide, game.IsShown("Battle/Leader/Head/Icon")); // On a narrow screen, it would cover the era strip.

        level.OpenBag();
        game.Click("Hero_Page_Button");
        Tour.Add("level-bag-heroes");

        game.Back();
        game.Click(Start);
        game.Seconds(1);
        Tour.Add("level-announcement");

        game.Click("BattleIn/HangUp");
        game.Seconds(5.5f);
        Tour.Add("level-fight");

        game.Back();
        game.Seconds(.5f);
        Tour.Add("level-pause");
    }, window: true);
}
