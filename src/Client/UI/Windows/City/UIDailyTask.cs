using Game.Data;

namespace UI;

public sealed class UIDailyTaskData : PopupData
{
    public int taskType;
    public UIAllianceTaskData? allianceTaskData;
}

/// <summary>The alliance's tasks, with a tab that leads to the player's own of the day. Those of the chapter are among the eras.</summary>
[Popup("DailyTask/UIDailyTask")]
[OverTab(ALLIANCE)]
public sealed class UIDailyTask : HistoricPopup
{
    const string Tabs = "Root/TopBar/Tab/tabs/";

    [PopupField("Root/AllianceTask")] AllianceTaskWidget alliance;

    public Text? dragonLevelText => null;

    protected override void OnLoad()
    {
        sceneObject.Child(Tabs + "1").Active = false;
        sceneObject.Child(Tabs + "3").OnClick(OpenOwnTasks);
        sceneObject.Child("Root/TopBar/CloseBtn").OnClick(() => Close());
        sceneObject.Child("Root/TopBar/TipBtn").OnClick(() => PopupManager.I.ShowPanel<UIAllianceGiftRule>(new UIAllianceGiftRuleData { rules = "Quest_Chest_Hint" }));
    }

    protected override void OnShown()
    {
        Show(resetPos: true);
        Every(1, alliance.ShowTimeLeft);
    }

    protected override void OnHidden() => EventMgr.FireEvent(TEventType.EnterTaskPanel);

    /// <summary>They have a window of their own, which lies over this one.</summary>
    void OpenOwnTasks() => PopupManager.I.ShowPanel<UITask>();

    [PopupEvent(TEventType.QuestInfoAck)]
    [PopupEvent(TEventType.ChestChangeNtf)]
    void OnChanged() => Show(resetPos: false);

    [PopupEvent(TEventType.QuestChangeNtf)]
    void OnTaskChanged(QuestChangeNtf _) => Show(resetPos: false);

    [PopupEvent(TEventType.ChestRewardAck)]
    void OnOpened(int chestId) => alliance.ShowOpening(chestId);

    void Show(bool resetPos)
    {
        var tasks = GameData.I.TaskData.allianceTaskData ?? new();
        alliance.SetData(new() { quests = tasks.dailyTaskList, chests = tasks.chestsList }, resetPos);
    }
}
