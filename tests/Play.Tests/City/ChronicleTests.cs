namespace Testing;

/// <summary>The chronicle of the server, opened from its building.</summary>
public sealed class ChronicleTests
{
    const int NestGuard = 1;

    [Fact]
    public void A_chapter_shows_the_monster_it_unlocks() => Play.AtStage(34, game =>
    {
        // Change all chapters, whichever is currently running.
        foreach (var chapter in TableSet.Current.All<CChronicle>()) chapter.EventId.Add(NestGuard);

        game.Click("Menu/Skill");
        game.Seconds(1);
        game.Click("BuildingTouch_9");
        game.WaitFor<UIMainWorldSituationPopup>();
        game.Seconds(1);
        Tour.Add("chronicle-monster");
        game.Click(game.All("Boss/Info").First(button => button.IsActiveInScene));
        game.WaitFor<UIMainWorldSituationBoss>();
        Tour.Add("chronicle-monster-details");

        int guard = TableSet.Current.Get<CEvent>(NestGuard).UnlockInfo;
        Assert.Equal($"{TableSet.Current.Get<CNpcTroopPower>(guard).BeginNum}", game.Text("info/title/fight"));
    }, window: true);

    [Fact]
    public void A_slow_ranking_requested_twice_opens_only_once() => Play.AtStage(34, game =>
    {
        game.Click("Menu/Skill");
        game.Seconds(1);
        game.Click("BuildingTouch_9");
        game.WaitFor<UIMainWorldSituationPopup>();
        game.Script.Delay<GetServerHistoryRankAck>(1.5f, times: 2);
        game.Click("Ranking");
        game.Seconds(.5f);
        game.Click("Ranking");
        game.Seconds(3);

        game.Back();
        game.Seconds(1);

        Assert.False(PopupManager.I.IsOnTop<UIMainWorldSituationRank>());
    });

    [Fact]
    public void A_ranking_that_is_asked_for_again_from_the_reopened_window_opens() => Play.AtStage(34, game =>
    {
        game.Script.Delay<GetServerHistoryRankAck>(5);
        game.Click("Menu/Skill");
        game.Seconds(1);
        for (int visit = 1; visit <= 2; visit++)
        {
            game.Click("BuildingTouch_9");
            game.WaitFor<UIMainWorldSituationPopup>();
            game.Click("Ranking");
            game.Seconds(.5f);
            if (visit == 1) game.Back();
            game.Seconds(.5f);
        }

        game.WaitFor<UIMainWorldSituationRank>();
    });

    /// <summary>One of the ways to get a hero. None of the current heroes has it, so the test creates it directly.</summary>
    [Fact]
    public void Going_to_the_nest_points_at_its_monster() => Play.AtStage(34, game =>
    {
        List<ComplementPopData> ways = [];
        HeroGameData.I.GetComplementPopDataByTypeId("11", ref ways);

        ways[0].click();
        game.Within(5, () => LevelScreen.GuideTarget != null);
        game.Seconds(2);
        Tour.Add("chronicle-way-to-nest");
        game.Click("UIGuide(Clone)/content/guide");

        game.WaitFor<UIMainWorldSituationBoss>();
        Assert.False(UIGuid.HaveWakeGuid());
    }, window: true);

    [Fact]
    public void A_chapter_is_completed_by_the_players_own_actions_and_pays() => Play.AtStage(34, game =>
    {
        game.Feature<TechFeature>().SetLevels(game.Player, (type, level) => type == 1 ? 12 : level);
        game.Player.World.Shared.Get<Opening>().Milliseconds -= (long)(4.5 * 86_400_000);
        game.Player.World.Shared.Get<Chronicle>().Deeds.Clear();
        game.Player.World.Shared.Get<Chronicle>().Finished.Clear();
        game.Click("Menu/Skill");
        game.Seconds(1);
        game.Click("BuildingTouch_9");
        game.WaitFor<UIMainWorldSituationPopup>();
        game.Seconds(1);
        Tour.Add("chronicle");
        Assert.Equal("4980/5000", game.Text("Slider/Text"));

        game.Player.Raise(new DeedDone(Deed.StagesWon, 20));
        game.Back();
        game.Seconds(1);
        game.Click("BuildingTouch_9");
        game.WaitFor<UIMainWorldSituationPopup>();
        game.Seconds(1);
        game.Click("Ranking");
        game.WaitFor<UIMainWorldSituationRank>();
        Tour.Add("chronicle-ranking");
        game.Back();
        game.Seconds(1);
        game.Click("Style1/Reward/Tiers");
        game.WaitFor<UIMainWorldSituationRewardRank>();
        Tour.Add("chronicle-prizes");
        game.Back();
        game.Seconds(1);

        long diamonds = game.Player.Assets.Diamonds;
        game.Click("CanGet/Button");
        game.WaitFor<UIGetRewardList>();
        Assert.True(game.Player.Assets.Diamonds > diamonds);
        game.Back();
        game.Within(5, () => game.IsShown("Get/Date"));
        Tour.Add("chronicle-claimed");
    }, window: true);
}
