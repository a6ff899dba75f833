namespace LocalServer.Tests;

public class NeighbourTests
{
    const int Day = 24 * 60 * 60;

    [Theory]
    [InlineData(60, 0)] // all stages without a pause
    [InlineData(10, Day)]
    [InlineData(3, Day)]
    [InlineData(5, 9 * Day)]
    public void An_active_player_always_has_neighbours_ahead_and_behind(int stagesInOneGo, int pause)
    {
        var player = TestPlayer.New();
        var neighbours = player.Feature<NeighbourFeature>();

        for (int stage = 1; stage < Neighbour.LastStage; stage++)
        {
            WinStage(player, stage);
            player.Pass(stage % stagesInOneGo == 0 ? pause : 200);
            if (stage < 8) continue;

            long own = Neighbour.AveragePower(stage).Total;
            long[] others = [.. neighbours.All.Select(neighbour => neighbour.PowerAt(player.World.Now).Total).Order()];
            long next = others.First(power => power > own);
            Assert.True(others.Count(power => power > own) >= 10, $"Too few neighbours are ahead at stage {stage}.");
            Assert.True(others.Count(power => power < own) >= 10, $"Too few neighbours are behind at stage {stage}.");
            Assert.True(next < own * 1.3, $"At stage {stage}, the next neighbour has {next}, the player {own}.");
        }
    }

    [Fact]
    public void No_neighbour_ever_loses_power_whatever_the_players_do()
    {
        var player = TestPlayer.New();
        var neighbours = player.Feature<NeighbourFeature>();
        var season = new Contest("season", player.World.Now, Days: 7, ActiveScore: 1000);
        long[] before = Figures();

        for (int stage = 1; stage <= 62; stage++)
        {
            if (stage % 7 != 0) WinStage(player, stage);
            player.Pass(stage * 4000);

            long[] now = Figures();
            Assert.All(before.Zip(now), pair => Assert.True(pair.First <= pair.Second));
            before = now;
        }

        long[] Figures()
        {
            var time = player.World.Now;
            return [.. neighbours.All.SelectMany(one =>
                new[] { one.StageAt(time), one.CastleAt(time), one.PowerAt(time).Total, one.ScoreAt(season, time) })];
        }
    }

    [Fact]
    public void A_month_away_brings_the_neighbours_three_days_closer_and_saves_nothing()
    {
        var player = TestPlayer.New();
        for (int stage = 1; stage <= 30; stage++) WinStage(player, stage);
        var own = Neighbour.AveragePower(30).Total;
        int ahead = Ahead(player);
        string saved = player.World.Shared.ToText();
        Assert.Equal(ahead, Ahead(player));
        Assert.Equal(saved, player.World.Shared.ToText());

        player.Restart(3 * Day);
        int afterThreeDays = Ahead(player);
        player.Restart(27 * Day);

        Assert.True(afterThreeDays > ahead);
        Assert.Equal(afterThreeDays, Ahead(player));

        int Ahead(TestPlayer someone) => someone.Feature<NeighbourFeature>().All.Count(one => one.PowerAt(someone.World.Now).Total > own);
    }

    [Fact]
    public void A_game_started_at_a_later_stage_has_neighbours_at_matching_stages()
    {
        var player = TestPlayer.AtStage(45);
        int[] stages = Stages();

        player.Pass(3 * Day);

        Assert.Equal(stages, Stages());

        int[] Stages() => [.. player.Feature<NeighbourFeature>().All.Select(one => one.StageAt(player.World.Now))];
    }

    [Fact]
    public void Alliances_have_20_to_28_neighbours_and_no_cities_of_neighbours_touch()
    {
        var neighbours = TestPlayer.New().Feature<NeighbourFeature>();

        Assert.Equal(10, neighbours.Alliances.Count);
        Assert.All(neighbours.Alliances, alliance => Assert.InRange(neighbours.Of(alliance.Id).Count(), 20, 28));
        Assert.Equal(60, neighbours.All.Count(neighbour => neighbour.Alliance == null));
        Assert.Equal(neighbours.All[17], neighbours.Find(neighbours.All[17].Id));

        foreach (var (index, one) in neighbours.All.Index())
        {
            Assert.All(neighbours.All.Skip(index + 1), other =>
                Assert.True(Math.Abs(one.Home.X - other.Home.X) + Math.Abs(one.Home.Z - other.Home.Z) > 25_000));
        }
    }

    static void WinStage(TestPlayer player, int stage)
    {
        player.Player.Progress.Stage = stage + 1;
        player.Player.Raise(new StageWon(stage));
    }
}
