using LocalServer;

namespace Testing;

public class ChooseTroopTests
{
    [Fact]
    public void A_hero_joins_an_empty_line_up_but_not_one_that_still_recovers() => LevelScreen.Run(16, (level, game) =>
    {
        long leader = level.GiveHero(), joining = level.GiveHero();
        var troops = game.Player.Lineups.All;
        foreach (var troop in troops) troop.HeroIds = [];
        troops[0].HeroIds = [leader];
        game.Feature<LineupFeature>().Wound(game.Player, troops[0], .5, game.Player.NowMilliseconds);
        game.Feature<LineupFeature>().Tell(game.Player);
        game.Frames(3);

        DeepUI.PopupManager.I.ShowPanel<UIHero_Upgrade_ChooseTroop>(new UIHero_Upgrade_ChooseTroopData { heroID = joining });
        game.WaitFor<UIHero_Upgrade_ChooseTroop>();
        Tour.Add("hero-into-line-up");
        game.Click(game.All("item/Button")[0]);
        game.Seconds(1);
        Assert.NotNull(DeepUI.PopupManager.I.FindPopup<UIHero_Upgrade_ChooseTroop>());

        game.Click(game.All("item/GoInBattleBtn")[0]);
        game.Within(3, () => troops[1].HeroIds is [_] && DeepUI.PopupManager.I.FindPopup<UIHero_Upgrade_ChooseTroop>() == null);

        Assert.Equal((leader, joining), (troops[0].HeroIds.Single(), troops[1].HeroIds.Single()));
    }, window: true);
}
