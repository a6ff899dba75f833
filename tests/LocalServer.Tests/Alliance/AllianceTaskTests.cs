using Cfg;
using static cspb.DailyChestType;

namespace LocalServer.Tests;

public sealed class AllianceTaskTests
{
    const int Day = 24 * 3600, Donations = 1, Gifts = 3, Levels = 8, Rallies = 11, FirstChest = 1;

    [Fact]
    public void Claimed_tasks_bring_points_that_open_a_chest_once_a_day()
    {
        var player = TestPlayer.InAlliance();
        Assert.Equal(ErrCodeQuestCanNotAward, Claim(player, Gifts));
        player.Player.Raise(new GiftsClaimed(3));
        player.Player.Raise(new DeedDone(Deed.HeroLevels, 3));
        Assert.Equal(ErrCodeQuestCanNotAward, Open(player).err);

        Assert.Equal(
            (ErrCodeSuccess, ErrCodeSuccess, ErrCodeQuestIsRewarded), (Claim(player, Gifts), Claim(player, Levels), Claim(player, Gifts)));
        Assert.Equal((40, 40), (List(player).dailyIntegral, List(player).weekendIntegral));
        Assert.Equal(ChestStateFinish, List(player).chests[0].state);

        Assert.NotEmpty(Open(player).assets);
        Assert.Equal(ErrCodeQuestCanNotAward, Open(player).err);

        player = player.Restart(secondsDown: Day);
        Assert.All(List(player).dailyQuests, task => Assert.Equal((QuestStateGoOn, 0), (task.state, task.status)));
        Assert.Equal((0, ChestStateGoOn), (List(player).dailyIntegral, List(player).chests[0].state));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Unclaimed_rewards_arrive_by_letter_the_next_day_or_when_the_player_leaves(bool leaves)
    {
        var player = TestPlayer.InAlliance();
        player.Player.Raise(new GiftsClaimed(3));
        player.Player.Raise(new DeedDone(Deed.HeroLevels, 3));

        if (leaves)
            player.Ask(new QuitUnionReq());
        else
            player = player.Restart(secondsDown: Day);
        Assert.True(Assert.Single(TaskLetters()).haveAttachment);
        Assert.Equal(40, List(player).weekendIntegral);

        player = player.Restart(secondsDown: Day);
        Assert.Single(TaskLetters());

        List<Mail> TaskLetters() =>
            player.Player.Mailbox.Letters.FindAll(letter => letter.title.headline.args.Exists(arg => arg.strv == "Quest_tab_alliance"));
    }

    [Fact]
    public void Tasks_ask_for_rallies_from_the_day_after_they_are_unlocked()
    {
        var player = TestPlayer.InAlliance();
        Assert.True(Has(Levels));
        Assert.False(Has(Rallies));

        player.Player.Progress.Stage = 23;
        Assert.True(Has(Levels));
        Assert.False(Has(Rallies));

        player = player.Restart(secondsDown: Day);
        Assert.False(Has(Levels));
        Assert.True(Has(Rallies));
        bool Has(int task) => List(player).dailyQuests.Exists(quest => quest.cfgID == task);
    }

    [Fact]
    public void Progress_from_the_last_moment_of_yesterday_doesnt_start_the_day_again()
    {
        var player = TestPlayer.InAlliance();
        var techs = player.Feature<AllianceBookFeature>().OpenAllianceOf(player.Id)!.Techs;
        foreach (var last in player.Player.Tables.All<CUnionTech>()) techs[last.GroupId] = new() { Level = last.MaxLv };
        player.Pass(Day);
        player.Ask(new QuestInfoReq());
        int paid = player.Letters(EventFeature.UnclaimedLetter).Count();

        long midnight = player.Player.Day * Day * 1000L;
        player.Player.World.RunAt(midnight - 1, () => player.Player.Raise(new Gathered(120_000)));
        player.Ask(new QuestInfoReq());

        Assert.Equal(paid, player.Letters(EventFeature.UnclaimedLetter).Count());
    }

    [Fact]
    public void Donations_count_as_done_when_no_technology_accepts_any_more()
    {
        var player = TestPlayer.InAlliance();
        Assert.Equal(ErrCodeQuestCanNotAward, Claim(player, Donations));

        var techs = player.Feature<AllianceBookFeature>().OpenAllianceOf(player.Id)!.Techs;
        foreach (var last in player.Player.Tables.All<CUnionTech>()) techs[last.GroupId] = new() { Level = last.MaxLv };
        Assert.Equal(ErrCodeSuccess, Claim(player, Donations));
    }

    static DailyQuestInfo List(TestPlayer player) => player.Ask(new QuestInfoReq()).dqinfo;

    static ErrCode Claim(TestPlayer player, int task) => player.Ask(new DailyQuestRewardReq { cfgID = task }).err;

    static ChestRewardAck Open(TestPlayer player) => player.Ask(new ChestRewardReq { cfgID = FirstChest });
}
