namespace Testing;

public sealed class CampaignTests
{
    [Fact, Trait("Long", "yes")]
    public void A_new_player_gets_from_the_story_to_a_hero_on_the_board_with_the_mouse_alone() => Play.AtStage(1, game =>
    {
        HashSet<string> seen = [];
        var player = new Newcomer(game)
        {
            Looking = what =>
            {
                if (seen.Add($"{what}{game.Player.Progress.Stage}"))
                    game.Picture($"road/{seen.Count:00}-{game.Player.Progress.Stage}-{what.Replace('/', '-')}");
            },
        };

        player.PlayUntil(() => game.Player.Progress.Stage == 6 && game.IsShown(LevelScreen.Start)
            && !UIGuid.HaveWakeGuid() && !PopupManager.I.AnyPopup, seconds: 600);

        var level = new LevelScreen(game);
        level.OpenBag();
        game.Click("Hero_Page_Button");
        game.Seconds(.5f);
        level.Drag(game.PlaceOf(LevelScreen.Card(0)), LevelScreen.PlaceOf(game.Player.Camp.Cells.First(Board.IsSoldier)));

        Assert.Contains(level.Cells, Board.IsHero);
        Assert.Superset(new HashSet<string> { "guide SkeletalTouchArea", "guide DrawCard", "merge", "Exitbtn1" }, player.Trail.ToHashSet());
        Assert.DoesNotContain(Stage.Logged, line => line.Text.Contains("The guide gave up"));
    }, window: true);

    [Fact, Trait("Long", "yes")]
    public void A_sensible_player_gets_into_the_second_era() => Play.AsNewPlayer(game =>
    {
        game.Seconds(3);
        var player = new ScriptedPlayer(game);

        player.PlayThrough(lastStage: 21);

        Assert.True(player.Fights[0].Won);
        Assert.Equal((1, 1), (game.Player.Progress.Era, Dizi.Game.Data.LevelGameData.I.CurrEra));
        Assert.Equal(game.Player.Assets.Gold, Dizi.Game.Data.CurrencyGameData.I.ResGold);
    });

    [Fact, Trait("Long", "yes")]
    public void Who_takes_part_in_everything_finds_all_of_it_open_by_stage_30() => Play.AsNewPlayer(game =>
    {
        game.Seconds(3);
        var player = new ScriptedPlayer(game) { TakesPart = true };

        player.PlayThrough(lastStage: 30);

        var me = game.Player;
        Assert.Empty(Enum.GetValues<Deed>().Except(me.AllianceTasks.Tallies.Keys));
        Assert.True(me.Arena.HasFought);
        Assert.NotEqual(0, game.Feature<AllianceBookFeature>().IdOf(me.Id));
        Assert.InRange(player.Greetings.Count(greeting => greeting.Popup == nameof(UIGiftPopupPop)), 0, 1);
        Assert.DoesNotContain(Stage.Logged, line => line.IsError);
    });
}
