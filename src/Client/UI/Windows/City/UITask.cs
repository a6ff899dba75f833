namespace UI;

/// <summary>The daily tasks and the chests that their points fill. Once all are claimed, new ones can be bought before midnight.</summary>
[Popup("Task/UINewTask")]
[OverTab(ALLIANCE)]
public sealed class UITask : HistoricPopup
{
    const string Rows = "Root/Content/Scroll View/Viewport/";

    /// <summary>Maximum number of tasks that leave room for a picture below them on a wide page.</summary>
    const int MaxTasksWithPicture = 2;

    [PopupText("Root/Content/TitleBar/Title", "Daily_Quest_Title")] Text title;
    [PopupField("Root/Content")] TaskChestPanel chests;
    [PopupField(Rows + "ItemTemplate")] SceneObject taskItemTemplate;
    [PopupField(Rows + "Content")] SceneObject taskItemContent;
    [PopupField(Rows + "GetTaskItem")] UIGetTaskItem getTaskItem;
    [PopupField("Root/Content/Camp")] SceneObject camp;

    readonly Dictionary<int, UITaskItem> taskItemsDic = [];

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() => taskItemTemplate.Active = false;

    protected override void OnShown()
    {
        Every(1, getTaskItem.OnRefreshTime);
        ShowTasks();
    }

    protected override void OnHidden()
    {
        foreach (var row in taskItemsDic.Values) row.Dispose();
        taskItemsDic.Clear();
    }

    [PopupEvent(TEventType.AddDailyQuest)]
    [PopupEvent(TEventType.UpdateDailyQuestProgress)]
    [PopupEvent(TEventType.UpdateDailyQuestChestProgress)]
    void ShowTasks()
    {
        var open = QuestGameData.I.Quests.Where(quest => quest.state != QuestStateReward)
            .OrderBy(quest => quest.state != QuestStateFinish).ToList();
        foreach (int removedId in taskItemsDic.Keys.Except(open.Select(quest => quest.cfgID)).ToList())
            RemoveTaskItem(removedId);

        foreach (var (place, quest) in open.Index())
        {
            var row = taskItemsDic.GetOrAdd(quest.cfgID, _ => new(taskItemTemplate.Clone(taskItemContent)));
            row.SetData(quest);
            row.Root.SiblingIndex = place;
        }

        bool isDone = QuestGameData.I.CheckCanGetNextTask();
        getTaskItem.SetVisiable(isDone);
        camp.Active = !isDone && open.Count <= MaxTasksWithPicture;
    }

    void RemoveTaskItem(int cfgId)
    {
        if (taskItemsDic.Remove(cfgId, out var row)) row.Dispose();
    }

    [PopupEvent(TEventType.GetRewardDailyQuest)]
    void OnGetRewardDailyQuest(Quest quest)
    {
        if (!taskItemsDic.TryGetValue(quest.cfgID, out var row)) return;

        chests.FlyPointsFrom(row.ClaimButton);
        ShowTasks();
    }

    /// <summary>Closes the tasks, along with the alliance's screens behind them.</summary>
    [PopupEvent(TEventType.GetRewardDailyQuestChest)]
    void OnGetRewardDailyQuestChest()
    {
        WndMgr.Hide<UIChat>();
        Close();
        PopupManager.I.ClosePopup<UIAllianceMain>();
    }
}
