using Cfg;

namespace LocalServer.Tests;

public sealed class MobilizationTests
{
    const int Day = 24 * 3600, Quests = 20, FirstMilestone = 101, AllianceCoin = CfgConst.AllianceCoinId, Diamond = CfgConst.DiamondId;

    /// <summary>Letters that can arrive after a round.</summary>
    const int PlayerRankLetter = 17111661, AllianceRankLetter = 17111662, UnclaimedLetter = 17111663;

    [Fact]
    public void Without_a_round_nothing_is_open()
    {
        var player = Member();

        var info = Show(player);
        Assert.Equal((0, 0, 0), (info.startTimestamp, info.endTimestamp, info.mobilizeQuests.Count));
        Assert.Equal(ErrCodeCannotJoinCurActv, player.Ask(new MilestoneRewardReq { cfgID = FirstMilestone }).err);
    }

    [Fact]
    public void Tasks_bring_points_and_points_bring_rewards()
    {
        var player = MemberInRound();
        var tasks = Show(player).mobilizeQuests;
        Assert.Equal(Quests, tasks.DistinctBy(task => task.cfgID).Count());
        Assert.Equal(ErrCodeQuestCanNotAward, Claim(player, tasks[0]).err);
        Assert.Equal(ErrCodeMilestoneCannotReward, Milestone().err);

        Finish(player);
        long coins = player.Player.Assets["vm", AllianceCoin];
        var answer = tasks.Select(task => Claim(player, task)).ToArray()[^1];

        long expected = tasks.Sum(task => player.Player.World.Tables.Get<CMobilizationCommon>(task.cfgID).QuestPoint);
        Assert.Equal((ErrCodeSuccess, expected), (answer.err, answer.selfScore));
        Assert.True(answer.totalScore >= expected && player.Player.Assets["vm", AllianceCoin] > coins);
        Assert.Equal(ErrCodeQuestIsRewarded, Claim(player, tasks[0]).err);
        Assert.NotEmpty(Milestone().assets);
        Assert.Equal(ErrCodeMilestoneCannotReward, Milestone().err);
        Assert.Equal(expected, Ranking(player, RankTypePlayerMobilize, player.Player.Describe().unifyInfo.unionID).selfRank.score);

        MilestoneRewardAck Milestone() => player.Ask(new MilestoneRewardReq { cfgID = FirstMilestone });
    }

    [Fact]
    public void Actions_count_for_the_tasks_that_ask_for_them()
    {
        var player = MemberInRound();
        var tables = player.Player.World.Tables;
        var task = Show(player).mobilizeQuests[0];
        var row = tables.Get<CMobilizationCommon>(task.cfgID);

        player.Player.Raise(new DeedDone((Deed)row.QuestType, row.Count - 1));
        Assert.Equal((row.Count - 1, QuestStateGoOn), (Now().status, Now().state));
        player.Player.Raise(new DeedDone((Deed)row.QuestType, 5));
        Assert.Equal((row.Count, QuestStateFinish), (Now().status, Now().state));

        R8Quest Now() => Show(player).mobilizeQuests.Single(each => each.cfgID == task.cfgID);
    }

    [Fact]
    public void Progress_made_before_the_end_counts_even_if_the_server_was_down()
    {
        var player = MemberInRound();
        int task = Show(player).mobilizeQuests[0].cfgID;
        var row = player.Player.World.Tables.Get<CMobilizationCommon>(task);
        player.Player.Schedule(new DeedDone((Deed)row.QuestType, row.Count), player.Player.Now.AddDays(1));

        player = player.Restart(secondsDown: 2 * Day + 60);

        Assert.True(player.Player.Mobilized.Find(task)!.IsClaimed);
    }

    [Fact]
    public void Swapping_replaces_only_the_chosen_qualities_and_costs_diamonds_per_task()
    {
        const int diamonds = 500, price = 5;
        var player = MemberInRound();
        int[] common = [.. Rows(quality: 1)], others = [.. Rows(2, 3, 4)];
        player.Player.Assets["vm", Diamond] = 0;
        Assert.NotEqual(ErrCodeSuccess, Swap().err);

        player.Player.Assets["vm", Diamond] = diamonds;
        Assert.Equal(ErrCodeSuccess, Swap().err);

        int[] now = [.. Show(player).mobilizeQuests.Select(task => task.cfgID)];
        Assert.Equal(Quests, now.Length);
        Assert.Empty(now.Intersect(common));
        Assert.Equal(others.Order(), now.Intersect(others).Order());
        Assert.Equal(diamonds - price * common.Length, player.Player.Assets["vm", Diamond]);

        MobilizeQuestRandomAck Swap() => player.Ask(new MobilizeQuestRandomReq { quality = [1] });
        IEnumerable<int> Rows(params int[] quality) => Show(player).mobilizeQuests.Select(task => task.cfgID)
            .Where(row => quality.Contains(player.Player.World.Tables.Get<CMobilizationCommon>(row).Rarity));
    }

    [Fact]
    public void At_the_end_finished_tasks_count_and_unclaimed_rewards_arrive_by_letter()
    {
        var player = MemberInRound();
        Finish(player);

        player = player.Restart(secondsDown: 2 * Day + 60);

        Assert.Equal([PlayerRankLetter, AllianceRankLetter, UnclaimedLetter], Letters(player));
        Assert.Empty(Show(player).mobilizeQuests);
        Assert.True(Ranking(player, RankTypeUnionMobilize).rankList.Count > 5);
    }

    [Fact]
    public void A_member_who_joins_during_a_round_waits_for_the_next()
    {
        var player = TestPlayer.New().ReachAllianceStage();
        UpgradeCastle(player);
        player.Feature<MobilizationFeature>().Begin();
        player.Pass(60);
        player.Ask(new QuickJoinUnionReq());

        var info = Show(player);
        Assert.True(info.joinTimes > info.startTimestamp);
        Assert.Empty(info.mobilizeQuests);
    }

    [Fact]
    public void A_member_who_leaves_and_returns_gets_no_further_rewards()
    {
        var player = MemberInRound();
        Finish(player);
        long id = player.Player.Describe().unifyInfo.unionID;
        player.Ask(new QuitUnionReq());
        player.Pass(Day);
        player.Ask(new JoinUnionReq { unionID = id });
        Assert.Equal(id, player.Player.Describe().unifyInfo.unionID);

        player = player.Restart(secondsDown: Day);

        Assert.Empty(Letters(player));
    }

    static TestPlayer Member()
    {
        var player = TestPlayer.InAlliance();
        UpgradeCastle(player);
        player.Pass(1);
        return player;
    }

    static TestPlayer MemberInRound()
    {
        var player = Member();
        player.Feature<MobilizationFeature>().Begin();
        player.Pass(1);
        return player;
    }

    static void UpgradeCastle(TestPlayer player) =>
        player.Feature<TechFeature>().SetLevels(player.Player, (kind, now) => kind == TechType.Castle ? 10 : now);

    static void Finish(TestPlayer player) => player.Feature<MobilizationFeature>().FinishAll(player.Player);

    static IEnumerable<int> Letters(TestPlayer player) => player.Player.Mailbox.Letters
        .Select(letter => letter.title.mailCfgID)
        .Where(row => row is PlayerRankLetter or AllianceRankLetter or UnclaimedLetter)
        .Order();

    static MobilizeQuestInfo Show(TestPlayer player) => player.Ask(new MobilizeInitReq()).mqInfo;

    static MobilizeQuestRewardAck Claim(TestPlayer player, R8Quest task) => player.Ask(new MobilizeQuestRewardReq { cfgID = task.cfgID });

    static RankListAck Ranking(TestPlayer player, RankType type, long owner = 0) =>
        player.Ask(new RankListReq { key = new RankKey { typ = type, ID = owner } });
}
