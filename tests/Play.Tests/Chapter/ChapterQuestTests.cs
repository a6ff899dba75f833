namespace Testing;

public sealed class ChapterQuestTests
{
    [Fact]
    public void A_soldier_won_at_a_stage_flies_to_the_hero_tab() => Play.AtStage(7, game =>
    {
        var award = new CLevel
        {
            Award =
            [
                new() { Typ = "vm", Id = Cfg.CfgConst.GoldId, Val = 800 }, new() { Typ = "item", Id = 1031, Val = 2 },
                new() { Typ = "formasoldier", Id = 102003, Val = 5 },
            ],
        };
        PopupManager.I.ShowPanel<UIChapterBoxAwardPop>(new UIChapterAwardData { levelCfg = award });
        game.Within(2, () => game.IsShown("Cards/0"));
        game.Seconds(.6f);
        Tour.Add("prize-flights");
        Assert.False(game.IsShown("Root/Coin"));

        game.Seconds(.8f);
        Assert.InRange(Vector2.Distance(game.PositionOf("Cards/0"), game.PositionOf("Menu/Hero")), 0, Screen.Width / 20f);
        game.Within(2, () => !PopupManager.I.AnyPopup);
    }, window: true);
}
