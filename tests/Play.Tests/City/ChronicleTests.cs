using LocalServer;
using UI;
using Xunit;

namespace Testing.City;

/// <summary>The chronicle of the server, from its building.</summary>
public sealed class ChronicleTests
{
    [Fact]
    public void A_chapter_ends_through_the_players_own_deeds_and_pays() => Play.AtStage(34, game =>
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
        Assert.Equal("4,980/5,000", game.Text("Slider/Text"));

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
