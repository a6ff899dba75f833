namespace Client.Tests;

public sealed class TaskTests
{
    public TaskTests() => PType.RegisterAll();

    [Fact]
    public void A_task_that_can_be_claimed_moves_to_the_top_and_a_claimed_one_to_the_end() => Stage.Run(() =>
    {
        var tasks = new TaskGameData();
        tasks.UpdateEraTaskData(new EraInfo { curID = 1, chapterQuests = [Task(11), Task(13), Task(12)] });
        Assert.Equal([12, 13, 11], Order());

        tasks.UpdateEraTaskData(13, 350, QuestStateReward);
        Assert.Equal([13, 12, 11], Order());

        tasks.UpdateEraTaskData(13, 350, QuestStateFinish);
        Assert.Equal([12, 11, 13], Order());

        IEnumerable<int> Order() => tasks.EraTaskData!.chapterQuests.Select(task => task.cfgID);
    });

    [Fact]
    public void A_finished_era_task_is_announced_and_daily_updates_dont_affect_it() => Stage.Run(() =>
    {
        const int row = 11;
        List<int> announced = [];
        EventMgr.RegisterEvent(TEventType.EraTaskAckCfg, announced.Add, this);
        TaskMgr.I.InitData();
        var tasks = TaskGameData.I;
        ChapterTaskGameData.I.Take(new() { isUnlock = true, chapterQuests = [Task(row)] });
        tasks.UpdateEraTaskData(new EraInfo { curID = 1, chapterQuests = [Task(row)] });

        Change(QuestTypeDaily, QuestStateFinish);
        Assert.Equal((QuestStateGoOn, 0), (tasks.EraTaskData!.chapterQuests.Single().state, announced.Count));

        Change(QuestTypeMain, QuestStateReward);
        Change(QuestTypeMain, QuestStateFinish);
        Assert.Equal([row], announced);

        static void Change(QuestType kind, QuestState state) =>
            MessageMgr.Notify(typeof(QuestChangeNtf), new QuestChangeNtf { id = row, cfgID = row, questType = kind, state = state });
    });

    [Fact]
    public void Two_chests_opened_in_a_row_each_get_their_own_answer() => WindowStage.Run(_ =>
    {
        List<int> opened = [];
        EventMgr.RegisterEvent(TEventType.ChestRewardAck, opened.Add, opened);
        TaskMgr.I.InitData();
        int[] chests = [.. CH<CNewQuestChest>.RawList().Take(2).Select(chest => chest.Id)];

        foreach (int chest in chests) TaskMgr.I.ChestRewardReq(chest);
        for (int i = 0; i < chests.Length; i++)
            MessageMgr.Notify(typeof(ChestRewardAck), new ChestRewardAck());

        Assert.Equal(chests, opened);
    });

    [Fact]
    public void The_server_is_asked_once_about_a_task_that_should_be_done() => Stage.Run(() =>
    {
        const int row = 11;
        List<int> asked = [];
        MessageMgr.Trace = (_, message) =>
        {
            if (message is AdventureQuestSyncReq request) asked.Add(request.questId);
        };
        ChapterTaskGameData.I.Take(new() { isUnlock = true, chapterQuests = [Task(row)] });

        int goal = CH<CChapterQuest>.I(row)!.Count;
        foreach (int count in (int[])[goal - 1, goal, goal])
            TaskGameData.I.UpdateChapterTask(row, row, count, QuestStateGoOn);

        Assert.Single(Stage.TakeErrors());
        Assert.Equal([row], asked);
    });

    [Fact]
    public void Claimable_challenge_tasks_come_first_and_claimed_ones_last() => Stage.Run(() =>
    {
        const int common = 4001, better = 4101;
        var tasks = new MobilizeTask([Entry(common, QuestStateGoOn), Entry(
            better + 1, QuestStateReward), Entry(common + 2, QuestStateFinish), Entry(better, QuestStateGoOn)]);
        Assert.Equal([common + 2, common, better, better + 1], tasks.mobilizeQuests.Select(task => task.quest.cfgID));
        Assert.Equal(
            (1, 0, 2), (tasks.GetQuestStateRewardCount(), tasks.GetQuestCountByQuality(3, false), tasks.GetQuestCountByQuality(2, true)));

        static R8Quest Entry(int row, QuestState state) => TaskGameData.CreatNewTask(row, row, 0, state, QuestTypeMobilize);
    });

    [Fact]
    public void Only_winning_a_stage_announces_what_it_unlocks() => Stage.Run(() =>
    {
        List<UnLockType> panels = [];
        EventMgr.RegisterEvent(TEventType.ShowUnLockPanel, panels.Add, this);
        LevelGameData.I.CurrGameLevel = 3;
        UnLockGameData atLogin = new();
        atLogin.RefreshData(3);
        atLogin.ShowUnlcok();
        Assert.Empty(panels);

        UnLockGameData inPlay = new();
        inPlay.RefreshData(2);
        inPlay.Reach(3);
        Assert.True(inPlay.IsNews("OpenCity"));
        do inPlay.ShowUnlcok();
        while (inPlay.FinishNews(panels[^1]));

        Assert.Equal([UnLockType.city, UnLockType.hero], panels);
        Assert.False(inPlay.IsNews("OpenCity"));
    });

    [Fact]
    public void A_castle_upgrade_announces_what_it_unlocks() => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Shipped();
        Dizi.Game.Data.BuildingTechData.I.InitData();
        var castle = Dizi.Game.Data.BuildingTechData.I.Find(TechType.Castle)!;
        UnLockGameData unlocks = new();
        castle.CurLevel = 9;
        unlocks.AnnounceCastle();
        Assert.False(unlocks.HasNews);

        castle.CurLevel = 10;
        unlocks.AnnounceCastle();
        Assert.True(unlocks.IsNews("City_Barrack"));
    });

    static R8Quest Task(int rowId) => TaskGameData.CreatNewTask(rowId, rowId, 0, QuestStateGoOn, QuestTypeMain);
}
