using Game.Data;
using static cspb.QuestState;

namespace Testing.Chapter;

public sealed class TaskTests
{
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
    public void Only_a_level_that_was_won_announces_what_it_opens() => Stage.Run(() =>
    {
        List<UnLockType> panels = [];
        EventMgr.RegisterEvent(TEventType.ShowUnLockPanel, panels.Add, this);
        GameData.I.LevelData.CurrGameLevel = 2;
        UnLockGameData atLogin = new() { MaxLevel = 2 }, inPlay = new() { MaxLevel = 1 };
        atLogin.ShowUnlcok();
        Assert.Empty(panels);

        inPlay.MaxLevel = 2;
        inPlay.ShowUnLockPanel(isClosePanel: true);

        Assert.Equal([UnLockType.city, UnLockType.hero], panels);
    });

    static R8Quest Task(int rowId) => TaskGameData.CreatNewTask(rowId, rowId, 0, QuestStateGoOn, QuestType.QuestTypeMain);
}
