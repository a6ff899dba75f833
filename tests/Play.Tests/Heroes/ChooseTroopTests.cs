namespace Testing;

public class ChooseTroopTests
{
    const string Flag = "TopRight/LineUpBtn";

    [Fact]
    public void A_hero_can_join_an_empty_line_up_but_not_one_that_has_marched_off() => LevelScreen.Run(16, (level, game) =>
    {
        const int gravedigger = 1005009;
        long leader = level.GiveHero(), joining = level.GiveHero(gravedigger);
        var troops = game.Player.Lineups.All;
        foreach (var troop in troops) troop.HeroIds = [];
        troops[0].HeroIds = [leader];
        game.Feature<LineupHealthFeature>().ApplyLosses(game.Player, troops[0], .5, game.Player.NowMilliseconds, isDeadly: false);
        game.Feature<LineupFeature>().Notify(game.Player);

        OpenPageOf(game, joining);
        Tour.Add("hero-without-line-up");
        game.Click(Flag);
        game.WaitFor<UIHero_Upgrade_ChooseTroop>();
        Tour.Add("hero-into-line-up");

        // In the meantime the other line-up recovers and starts a march.
        game.Seconds(16);
        troops[0].State = LineupStateOutCity;
        game.Feature<LineupFeature>().Notify(game.Player);
        game.Seconds(1);
        game.Click(game.All("item/Button")[0]);
        game.Seconds(1);
        Assert.NotNull(PopupManager.I.FindPopup<UIHero_Upgrade_ChooseTroop>());

        game.Click(game.All("item/GoInBattleBtn")[0]);
        game.Within(3, () => troops[1].HeroIds is [_] && !PopupManager.I.IsOnTop<UIHero_Upgrade_ChooseTroop>());

        Assert.Equal((leader, joining), (troops[0].HeroIds.Single(), troops[1].HeroIds.Single()));
        Assert.False(game.IsShown(Flag));
    }, window: true);

    [Fact]
    public void A_new_leader_keeps_the_rest_of_the_line_up_and_releases_the_former_one() => LevelScreen.Run(16, (level, game) =>
    {
        long joining = level.GiveHero();
        var troop = game.Player.Lineups.All[0];
        long[] others = [.. game.Player.Heroes.All.Select(hero => hero.heroId).Where(id => id != joining).Take(2)];
        foreach (var each in game.Player.Lineups.All) each.HeroIds = [];
        troop.HeroIds = [.. others];
        game.Feature<LineupFeature>().Notify(game.Player);

        OpenPageOf(game, joining);
        game.Click(Flag);
        game.WaitFor<UIHero_Upgrade_ChooseTroop>();
        game.Click(game.All("item/Button")[0]);

        game.Within(3, () => troop.HeroIds.SequenceEqual([joining, others[1]]));
        OpenPageOf(game, others[0]);
        Assert.True(game.IsShown(Flag));
    });

    /// <summary>Opens the hero's page from the hero tab, using the arrows.</summary>
    static void OpenPageOf(PlayDriver game, long hero)
    {
        if (!PopupManager.I.IsOnTop<UIHeroMainPop>())
        {
            GuideConfig.SaveGuideRecord($"{TriggerGuideEnum.FirstEnterHeroList}_0");
            game.Click("Menu/Hero");
            game.Seconds(.6f);
            game.Click("0-0/Hero1");
            game.WaitFor<UIHeroMainPop>();
        }

        for (int step = 0; PopupManager.I.FindPopup<UIHeroMainPop>()!.GetCurHeroData()!.HeroId != hero; step++)
        {
            Assert.InRange(step, 0, 20);
            game.Click("Arrow/RightArrow");
            game.Seconds(.2f);
        }
    }
}
