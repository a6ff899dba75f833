namespace Testing;

public sealed class CampaignTests
{
    [Fact, Trait("Long", "yes")]
    public void A_new_player_gets_from_the_story_to_a_hero_on_the_board() => Play.AtStage(1, game =>
    {
        HashSet<string> seen = [];
        var player = new Newcomer(game)
        {
            BeforeAction = what =>
            {
                if (seen.Add($"{what}{game.Player.Progress.Stage}"))
                    game.Picture($"road/{seen.Count:00}-{game.Player.Progress.Stage}-{what.Replace('/', '-')}");
            },
        };

        player.PlayUntil(() => game.IsShown("HorizontalScrollHero") && !UIGuid.HaveWakeGuid(), seconds: 600);

        var level = new LevelScreen(game);
        level.Drag(game.PositionOf(LevelScreen.Card(0)), LevelScreen.PositionOf(game.Player.Camp.Cells.First(Board.IsSoldier)));

        Assert.Contains(level.Cells, Board.IsHero);
        Assert.Superset(new HashSet<string> { "guide sp_di", "guide DrawCard", "merge", "Exitbtn1" }, player.Trail.ToHashSet());
        Assert.DoesNotContain(Stage.Logged, line => line.Text.Contains("The guide gave up"));
    }, window: true);

    [Fact, Trait("Long", "yes")]
    public void A_player_who_ignores_all_guides_still_wins_their_first_heroes() => Play.AtStage(1, game =>
    {
        var player = new Newcomer(game, heeds: false);

        player.PlayUntil(() => game.Player.Progress.Stage == 6 && game.IsShown(LevelScreen.Start), seconds: 600);

        Assert.Superset(new HashSet<string> { "tasks", "draw", "merge", "Exitbtn1" }, player.Trail.ToHashSet());
    });

    /// <summary>
    /// Compares a careless player with a careful one, who rearranges the soldiers before each fight, with three random seeds each. Chance
    /// decides many single fights, but hardly affects the total losses.
    /// </summary>
    [Fact, Trait("Long", "yes")]
    public void From_the_fourth_stage_on_placement_affects_the_losses()
    {
        const int gentle = 3, last = 9;
        var careless = PlayBy(PlacementStyle.Unchanged);
        var careful = PlayBy(PlacementStyle.Adaptive);

        Assert.InRange(AverageFallen(careless.FindAll(fight => fight.Stage <= gentle)), 0, .1f);
        Assert.InRange(careful.Count(fight => !fight.Won), 0, 1);
        float fallen = AverageFallen(careless.FindAll(fight => fight.Stage > gentle));
        Assert.InRange(fallen, .25f, .65f);
        Assert.InRange(AverageFallen(careful.FindAll(fight => fight.Stage > gentle)), 0, fallen * .85f);

        static List<ScriptedPlayer.Fight> PlayBy(PlacementStyle placing)
        {
            List<ScriptedPlayer.Fight> fights = [];
            foreach (int seed in (int[])[1, 2, 3])
            {
                Stage.Run(() =>
                {
                    using var game = new PlayDriver(seed: seed);
                    game.StartSeeded();
                    var player = new ScriptedPlayer(game) { PlacementStyle = placing };
                    player.PlayThrough(last);
                    fights.AddRange(player.Fights);
                });
            }

            return fights;
        }

        static float AverageFallen(List<ScriptedPlayer.Fight> fights) => fights.Average(fight => fight.Fallen);
    }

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
    public void A_player_who_takes_part_in_everything_finds_all_features_unlocked_by_stage_30() => Play.AsNewPlayer(game =>
    {
        game.Seconds(3);
        var player = new ScriptedPlayer(game) { UsesSideFeatures = true };

        player.PlayThrough(lastStage: 30);

        var me = game.Player;
        Assert.Empty(Enum.GetValues<Deed>().Except(me.AllianceTasks.Tallies.Keys));
        Assert.True(me.Arena.HasFought);
        Assert.NotEqual(0, game.Feature<AllianceBookFeature>().AllianceIdOf(me.Id));
        Assert.InRange(player.Greetings.Count(greeting => greeting.Popup == nameof(UIGiftPopupPop)), 0, 1);
        Assert.DoesNotContain(Stage.Logged, line => line.IsError);
    });
}
