namespace UI;

[Later("City")]
[OverTab(ALLIANCE)]
public sealed class UIDailyTask : HistoricPopup
{
    public Text? dragonLevelText => null;
}

[Later("City")]
public sealed class UIDailyTaskData : PopupData
{
    public int taskType;
    public UIAllianceTaskData? allianceTaskData;
}

[Later("Alliance")]
public sealed class UIAllianceTaskData
{
    public List<Chest> chests = [];
    public List<R8Quest> quests = [];
}
