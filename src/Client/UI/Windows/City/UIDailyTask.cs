namespace UI;

public sealed class UIDailyTaskData : PopupData
{
    public int taskType;
    public UIAllianceTaskData? allianceTaskData;
}

/// <summary>Tasks of the chapter and the alliance, with a tab that leads to the player's daily tasks.</summary>
[Popup("DailyTask/UIDailyTask")]
[OverTab(ALLIANCE)]
[CloseOn(TEventType.AllianceExiting)]
public sealed class UIDailyTask : HistoricPopup
{
    const string Tabs = "Root/TopBar/Tab/tabs/";

    [PopupField("Root/AllianceTask")] AllianceTaskWidget alliance;
    [PopupField("Root/ChapterTask")] ChapterTaskWidget chapter;
    [PopupField("Root/TopBar/Tab/tabs")] SkelnTabGroup tabs;
    [PopupField("Root/TopBar/Tab/tab2")] SceneObject allianceLock;
    [PopupField("Root/ChapterTask/Top/Slider/fill/TxtNum")] public Text? dragonLevelText;

    /// <summary>Target for flying dragon experience; null if the window isn't loaded.</summary>
    public static Vector3? DragonLevelPosition =>
        PopupManager.I.FindPopupFromPool<UIDailyTask>()?.dragonLevelText.Alive?.Transform.Position;

    SkelnTab AllianceTab => sceneObject.Get<SkelnTab>(Tabs + "2");

    protected override void OnLoad()
    {
        sceneObject.Child(Tabs + "3").OnClick(OpenOwnTasks);
        allianceLock.OnClick(() => MenuOepnUtils.CheckFuncOpenState("Task_open", isShowFalseTips: true));
        sceneObject.Child("Root/TopBar/TipBtn")
            .OnClick(() => PopupManager.I.ShowPanel<UIAllianceGiftRule>(new UIAllianceGiftRuleData { rules = "Quest_Chest_Hint" }));
    }

    protected override void OnShown()
    {
        tabs.TurnTabOn(AllianceTab);
        Show(resetPos: true);
        chapter.OnShow();
        Every(1, alliance.OnSecond);
    }

    protected override void OnHidden()
    {
        chapter.Clear();
        EventMgr.FireEvent(TEventType.EnterTaskPanel);
    }

    void OpenOwnTasks() => PopupManager.I.ShowPanel<UITask>();

    [PopupEvent(TEventType.QuestInfoAck)]
    [PopupEvent(TEventType.ChestChangeNtf)]
    [PopupEvent(TEventType.QuestChangeNtf)]
    void OnChanged() => Show(resetPos: false);

    [PopupEvent(TEventType.ChestRewardAck)]
    void OnOpened(int chestId) => alliance.ShowOpening(chestId);

    [PopupEvent(TEventType.ChapterQuestStateChange)]
    [PopupEvent(TEventType.ChapterQuestInfo)]
    [PopupEvent(TEventType.ChapterReward)]
    [PopupEvent(TEventType.UpdateDailyQuestProgress)]
    [PopupEvent(TEventType.UpdateDailyQuestChestProgress)]
    [PopupEvent(TEventType.GetRewardDailyQuestChest)]
    void OnTaskRed()
    {
        sceneObject.Child(Tabs + "1/Red").Active = TaskGameData.I.GetTaskHaveRedByType((int)DailyTaskEnum.Chapter);
        sceneObject.Child(Tabs + "2/Red").Active = TaskGameData.I.GetTaskHaveRedByType((int)DailyTaskEnum.Alliance);
        sceneObject.Child(Tabs + "3/Red").Active = QuestGameData.I.ClaimableCount > 0;
    }

    void Show(bool resetPos)
    {
        var tasks = TaskGameData.I.allianceTaskData ?? new();
        alliance.SetData(new() { quests = tasks.dailyTaskList, chests = tasks.chestsList }, resetPos);
        AllianceTab.Interactable = TaskMgr.I.CheckTaskOpen((int)DailyTaskEnum.Alliance);
        allianceLock.Active = !AllianceTab.Interactable;
        OnTaskRed();
    }
}
