using Cfg.G;

namespace LocalServer.Tests;

public sealed class EraTests
{
    const int FirstDraws = 2, BronzeDraws = 12, BronzeStage = 11;

    [Fact]
    public void A_task_of_the_first_era_is_paid_automatically_and_only_once()
    {
        var player = TestPlayer.New();
        long diamonds = player.Player.Assets.Diamonds;

        player.Player.Raise(new SoldiersDrawn(9));
        Assert.Equal((9, QuestStateGoOn), StateOf(player, FirstDraws));
        player.Player.Raise(new SoldiersDrawn(3));
        player.Restart();
        player.Player.Raise(new SoldiersDrawn(3));

        Assert.Equal((10, QuestStateFinish), StateOf(player, FirstDraws));
        Assert.Equal(diamonds + 10, player.Player.Assets.Diamonds);
    }

    [Fact]
    public void A_later_task_counts_earlier_progress_and_waits_to_be_claimed()
    {
        var player = TestPlayer.New();
        player.Player.Raise(new SoldiersDrawn(150));
        player.Player.Progress.Era = 1;
        Assert.Equal((150, QuestStateReward), StateOf(player, BronzeDraws));
        long diamonds = player.Player.Assets.Diamonds;

        ErrCode[] answers = [.. new[] { BronzeDraws, BronzeDraws, BronzeStage, FirstDraws }
            .Select(id => player.Ask(new ChapterQuestRewardReq { cfgID = id }).err)];

        Assert.Equal([ErrCodeSuccess, ErrCodeQuestIsRewarded, ErrCodeQuestCanNotAward, ErrCodeHasNoSuchQuest], answers);
        Assert.Equal(diamonds + 20, player.Player.Assets.Diamonds);
    }

    [Fact]
    public void The_client_cannot_declare_a_task_done()
    {
        var player = TestPlayer.New();

        player.Ask(new AdventureQuestSyncReq { questId = FirstDraws });

        Assert.Equal((0, QuestStateGoOn), StateOf(player, FirstDraws));
    }

    [Fact]
    public void Every_era_can_be_finished_and_none_follows_the_last()
    {
        var player = TestPlayer.New();
        Assert.Equal(ErrCodeCanNotRewardChapter, LevelUp(player).err);
        DoEverything(player.Player);

        List<ErrCode> answers = [];
        for (int era = 0; era < 3; era++)
        {
            foreach (var task in Era(player).chapterQuests)
                player.Ask(new ChapterQuestRewardReq { cfgID = task.cfgID });
            Assert.All(Era(player).chapterQuests, task => Assert.Equal(QuestStateFinish, task.state));
            answers.Add(LevelUp(player).err);
        }

        Assert.Equal([ErrCodeSuccess, ErrCodeSuccess, ErrCodeHasFinishAllChapter], answers);
        Assert.Equal([0, 1, 2], Era(player).list.Select(era => era.ID));
    }

    [Fact]
    public void The_end_of_a_chapter_also_pays_its_unclaimed_tasks()
    {
        const int Tasks = 160, HoursOfGold = 1041;
        var player = TestPlayer.New();
        player.Player.Progress.Era = 1;
        Assert.Equal(ErrCodeCanNotRewardChapter, player.Ask(new ChapterRewardReq()).err);
        DoEverything(player.Player);
        foreach (var row in player.Player.Tables.All<CChapterQuest>().Where(row => row.ChapterID == 1))
            player.Player.Eras.Task(row.Id).state = QuestStateReward;
        Assert.All(player.Ask(new QuestInfoReq()).cqInfo.chapterQuests, task => Assert.Equal(QuestStateFinish, task.state));
        long diamonds = player.Player.Assets.Diamonds;

        Assert.Equal(2, player.Ask(new ChapterRewardReq()).chapterID);

        Assert.Equal((diamonds + Tasks, 2), (player.Player.Assets.Diamonds, player.Player.Assets["item", HoursOfGold]));
    }

    [Fact]
    public void The_gift_of_an_era_that_was_reached_is_given_once()
    {
        var player = TestPlayer.New();
        player.Player.Progress.Era = 1;
        player.Player.Raise(new LoggedIn());
        long diamonds = player.Player.Assets.Diamonds;

        ErrCode[] answers = [.. new[] { (2, 202), (1, 202), (1, 201), (1, 201) }
            .Select(gift => player.Ask(new EraGetGiftReq { eraID = gift.Item1, giftID = gift.Item2 }).err)];

        Assert.Equal([ErrCodeChapterID, ErrCodeChapterCfg, ErrCodeSuccess, ErrCodeChapterIsRewarded], answers);
        Assert.Equal(diamonds + 100, player.Player.Assets.Diamonds);
        Assert.Equal([1], Era(player).list[1].claimed);
    }

    static void DoEverything(Player player)
    {
        player.Progress.Stage = 60;
        foreach (var step in player.Tables.All<CR8Tech>()) player.Techs.Levels[step.Type] = step.Level;
        foreach (var hero in player.Tables.All<CR8Hero>().Take(5)) player.Heroes.Add(hero.Id, 35);
        for (int i = 0; i < 5; i++) player.Raise(new IdleRewardCollected());
        player.Raise(new SoldiersDrawn(1000));
        player.Raise(new SoldiersMerged([.. new int[1000]]));
    }

    static EraLevelUpAck LevelUp(TestPlayer player) => player.Ask(new EraLevelUpReq());

    static EraInfo Era(TestPlayer player) => player.Ask(new QuestInfoReq()).eraInfo;

    static (long, QuestState) StateOf(TestPlayer player, int rowId) =>
        Era(player).chapterQuests.Where(task => task.cfgID == rowId).Select(task => (task.status, task.state)).Single();
}
