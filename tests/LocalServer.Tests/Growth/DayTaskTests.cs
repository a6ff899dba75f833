namespace LocalServer.Tests;

public class DayTaskTests
{
    const int DayChest = 1, WeekChest = 2;

    [Fact]
    public void The_fourth_daily_task_fills_the_daily_chest_and_the_fifth_day_the_weekly_one()
    {
        var player = AtStage(20);
        for (int day = 1; day <= 5; day++)
        {
            var tasks = player.Player.DayTasks.Tasks;
            Assert.Equal(5, tasks.Select(task => Row(player, task).QuestType).Distinct().Count());
            foreach (var task in tasks.Take(4).ToList()) Finish(player, task);

            Assert.Equal(DailyChestType.ChestStateFinish, player.Got<R8ChestNtf>().chests.Find(chest => chest.chestId == DayChest)!.state);
            Assert.NotEmpty(player.Ask(new GetQuestChestRewardReq { cfgID = DayChest }).typIdVal);
            player.AssertRefused(new GetQuestChestRewardReq { cfgID = DayChest }, ErrCodeQuestCanNotAward);
            if (day < 5)
                player.AssertRefused(new GetQuestChestRewardReq { cfgID = WeekChest }, ErrCodeQuestCanNotAward);
            if (day < 5) player.Pass(86400);
        }

        Assert.NotEmpty(player.Ask(new GetQuestChestRewardReq { cfgID = WeekChest }).typIdVal);
    }

    [Fact]
    public void New_tasks_arrive_by_themselves_at_the_players_midnight()
    {
        var player = AtStage(20);
        Finish(player, player.Player.DayTasks.Tasks[0]);
        var untilMidnight = player.Player.Now.ToLocalTime().Date.AddDays(1) - player.Player.Now.ToLocalTime().DateTime;
        player.Pass(untilMidnight.TotalSeconds - 1);
        Assert.DoesNotContain("QuestAndChestNtf", player.Names);
        player.Pass(1);

        var notice = player.Got<QuestAndChestNtf>();
        Assert.Equal((0, 25), (notice.dailyIntegral, notice.weekendIntegral));
        Assert.All(notice.quests, quest => Assert.Equal((0, QuestStateGoOn), (quest.curCnt, quest.state)));
        Assert.Equal(5, player.Restart().Player.DayTasks.Tasks.Count);
    }

    [Fact]
    public void After_two_nights_asleep_the_tasks_that_are_shown_stay_for_the_day()
    {
        var player = AtStage(20);
        player.Pass(2 * 86400);
        var shown = player.Received.OfType<QuestAndChestNtf>().Last().quests.ConvertAll(task => task.cfgID);

        player.Player.Raise(new DeedDone(Deed.StagesWon, 1));
        Assert.Equal(shown, player.Player.DayTasks.Tasks.ConvertAll(task => task.cfgID));
    }

    [Fact]
    public void After_a_flight_west_the_tasks_stay_until_the_next_midnight_there()
    {
        var tasks = new DayTasks();
        var inAuckland = new DateTimeOffset(new(2026, 10, 6, 9, 0, 0));
        var inLosAngeles = inAuckland.AddDays(-1);
        tasks.BeginDay(inAuckland);

        tasks.Follow(inLosAngeles);
        Assert.False(tasks.IsOver(inLosAngeles));
        Assert.True(tasks.IsOver(DayTasks.MidnightAfter(inLosAngeles)));
    }

    [Fact]
    public void Unclaimed_rewards_of_finished_tasks_arrive_by_letter()
    {
        var player = AtStage(20);
        foreach (var row in player.Player.DayTasks.Tasks.Take(4).Select(task => Row(player, task)).ToList())
            player.Player.Raise(new DeedDone((Deed)row.QuestType, row.Value));
        player.Pass(86400);

        var letter = Assert.Single(player.Letters(EventFeature.UnclaimedLetter));
        Assert.True(letter.haveAttachment);
        Assert.Equal((0, 100), (player.Player.DayTasks.PointsOfDay, player.Player.DayTasks.PointsOfWeek));
    }

    [Fact]
    public void New_tasks_are_sold_when_all_are_claimed()
    {
        var player = AtStage(20);
        player.Grant(Amount.Diamonds(100));
        player.AssertRefused(new RandomQuestReq(), ErrCodeConditionFailed);
        foreach (var task in player.Player.DayTasks.Tasks.ToList()) Finish(player, task);
        long before = player.Player.Assets.Diamonds;

        Assert.Equal(ErrCodeSuccess, player.Ask(new RandomQuestReq()).errCode);
        Assert.Equal(["AssetNtf", "QuestAndChestNtf", "RandomQuestAck"], player.Names);
        Assert.Equal(25, before - player.Player.Assets.Diamonds);
    }

    /// <summary>The task's deed isn't in this list any more, but in another one.</summary>
    [Fact]
    public void An_outdated_task_of_an_earlier_save_is_replaced_and_stays_done()
    {
        const int gone = 16;
        var player = AtStage(20);
        var tasks = player.Player.DayTasks.Tasks;
        tasks[1] = new() { cfgID = gone, curCnt = 5, state = QuestStateFinish };
        tasks[3] = new() { cfgID = gone + 1, curCnt = 1 };

        player = player.Restart();

        tasks = player.Player.DayTasks.Tasks;
        Assert.Equal(5, tasks.Select(task => Row(player, task).QuestType).Distinct().Count());
        // The first task was completed before the player saw the list.
        var done = tasks.FindAll(task => task.state == QuestStateFinish);
        Assert.Equal(2, done.Count);
        Assert.All(done, task => Assert.Equal(ErrCodeSuccess, player.Ask(new GetQuestRewardReq { cfgID = task.cfgID }).errCode));
    }

    [Fact]
    public void Shortening_a_training_counts_as_using_a_speed_up()
    {
        var player = AtStage(60);
        player.Grant(new Amount("vm", Cfg.CfgConst.FoodId, 2000), new Amount("vm", TableSet.SpeedUpId, 100));
        long before = player.Player.Eras.Tallies.GetValueOrDefault(Deed.SpeedUps);

        Assert.Equal(ErrCodeSuccess, player.Ask(new SlgCampProduceReq { Count = 40 * player.Player.Techs.CastleLevel }).err);
        Assert.Equal(ErrCodeSuccess, player.Ask(new SlgCampProduceAccuReq { Seconds = 60 }).err);
        Assert.Equal(before + 1, player.Player.Eras.Tallies.GetValueOrDefault(Deed.SpeedUps));
    }

    static void Finish(TestPlayer player, Quest task)
    {
        var row = Row(player, task);
        if (task.state == QuestStateGoOn)
            player.AssertRefused(new GetQuestRewardReq { cfgID = row.Id }, ErrCodeQuestCanNotAward);
        player.Player.Raise(new DeedDone((Deed)row.QuestType, row.Value));
        Assert.Equal(ErrCodeSuccess, player.Ask(new GetQuestRewardReq { cfgID = row.Id }).errCode);
    }

    static Cfg.G.CQuestCommon Row(TestPlayer player, Quest task) => player.Player.Tables.Get<Cfg.G.CQuestCommon>(task.cfgID);

    static TestPlayer AtStage(int stage)
    {
        var player = TestPlayer.New().Reach(stage);
        player.Player.Raise(new StageWon(stage - 1));
        return player;
    }
}
