namespace LocalServer.Tests;

public class ChronicleTests
{
    const int Chapter = 1, Goal = 5000, LeftToPlayers = 20, FourDays = 4 * 86400, Day = 86400;

    [Fact]
    public void The_neighbours_leave_the_last_part_of_a_goal_to_the_players()
    {
        var player = TestPlayer.New().Reach(33);
        Assert.Equal((0, 1), Look(player));
        player.Pass(FourDays);
        Assert.Equal((Goal - LeftToPlayers, 1), Look(player));
        player.AssertRefused(new GetServerHistoryRewardReq { ServerHistotyCfgId = Chapter }, ErrCodeConditionFailed);

        player.Player.Raise(new DeedDone(Deed.StagesWon, LeftToPlayers));
        Assert.Contains(
            player.Got<GetServerHistoryAck>().infos, chapter => chapter is { ServerHistotyCfgId: Chapter, ServerHistoryStatus: 2 });
        Assert.Equal((Goal, 2), Look(player));
        player.AssertRefused(new GetServerHistoryRewardReq { ServerHistotyCfgId = Chapter }, ErrCodeConditionFailed);

        player.Feature<TechFeature>().SetLevels(player.Player, (_, _) => 5);
        var answer = player.Restart(Day).Ask(new GetServerHistoryRewardReq { ServerHistotyCfgId = Chapter });
        Assert.Equal((ErrCodeSuccess, 12), (answer.err, answer.RewardCfgId)); // Without an alliance, the player is in the last rank group.
        player.AssertRefused(new GetServerHistoryRewardReq { ServerHistotyCfgId = Chapter }, ErrCodeConditionFailed);
    }

    [Fact]
    public void A_player_who_did_their_part_is_told_when_the_neighbours_have_done_theirs()
    {
        var player = TestPlayer.New();
        player.Player.Raise(new DeedDone(Deed.StagesWon, LeftToPlayers));
        player.Pass(FourDays - 60);
        Assert.Empty(player.Received.OfType<GetServerHistoryAck>());

        player.Pass(61);
        Assert.Contains(
            player.Got<GetServerHistoryAck>().infos, chapter => chapter is { ServerHistotyCfgId: Chapter, ServerHistoryStatus: 2 });
    }

    [Fact]
    public void A_chapter_without_any_players_help_fails_and_the_next_one_starts()
    {
        var player = TestPlayer.New();
        player.Pass(FourDays + Day);

        var chapters = player.Ask(new GetServerHistoryReq()).infos;
        Assert.Equal(3, chapters.Find(chapter => chapter.ServerHistotyCfgId == Chapter)!.ServerHistoryStatus);
        Assert.Equal((2, 1), (chapters[^1].ServerHistotyCfgId, chapters[^1].ServerHistoryStatus));
        Assert.InRange(chapters[^1].LastTime, 1, 5 * Day * 1000L);
    }

    [Fact]
    public void A_goal_reached_while_nobody_is_online_counts()
    {
        var player = TestPlayer.New();
        player.Player.Raise(new DeedDone(Deed.StagesWon, LeftToPlayers - 1));
        player.Player.Schedule(new DeedDone(Deed.StagesWon, 1), player.Player.Now.AddDays(1)); // As when a line-up comes home at night.

        Assert.Equal((Goal, 2), Look(player.Restart(FourDays + 2 * Day)));
    }

    [Fact]
    public void Research_finished_before_the_chapter_that_asks_for_it_counts()
    {
        const int castles = 4;
        var player = TestPlayer.New();
        player.Feature<TechFeature>().SetLevels(player.Player, (_, _) => int.MaxValue);

        Assert.Equal(1, Look(player.Restart((castles - 1) * 5 * Day), castles).Status);
        player.Pass(FourDays);
        Assert.Equal(2, Look(player, castles).Status);
    }

    static (int Progress, int Status) Look(TestPlayer player, int id = Chapter)
    {
        var chapter = player.Ask(new GetServerHistoryReq()).infos.Find(chapter => chapter.ServerHistotyCfgId == id)!;
        return (chapter.Porcess, chapter.ServerHistoryStatus);
    }
}
