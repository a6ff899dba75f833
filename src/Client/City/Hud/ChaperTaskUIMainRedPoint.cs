namespace UI;

/// <summary>On the main screen's button for tasks: the day's points, how many rewards wait, and the way to the window.</summary>
public sealed class ChaperTaskUIMainRedPoint : Component
{
    static readonly TEventType[] changes =
    [
        TEventType.QuestInfoAck, TEventType.QuestChangeNtf, TEventType.ChestChangeNtf, TEventType.EnterTaskPanel, TEventType.AddDailyQuest,
        TEventType.UpdateDailyQuestProgress, TEventType.UpdateDailyQuestChestProgress, TEventType.GetRewardDailyQuest,
        TEventType.GetRewardDailyQuestChest, TEventType.GameLevelChange, TEventType.AllianceJoining, TEventType.AllianceExitSuccess,
    ];

    public Text numText = null!;
    public Image? dragonIcon;
    public SceneObject redPointGa = null!, slider = null!;

    protected override void OnStart() => SceneObject.OnClick(TaskMgr.I.OpenTasks);

    protected override void OnEnable()
    {
        foreach (var change in changes) EventMgr.RegisterEvent(change, RefreshNum, this);
        RefreshNum();
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void RefreshNum()
    {
        var daily = QuestGameData.I;
        var alliance = TaskGameData.I;
        bool showsAlliance = TaskMgr.LeadsToAlliance;
        int waiting = daily.WaitingCount + (showsAlliance ? alliance.GetTaskRedCount() : 0);
        numText.Value = $"{waiting}";
        redPointGa.Active = waiting > 0;

        // Full means that the day's last chest can be opened.
        const int day = (int)AllianceTaskEnum.Day;
        int points = showsAlliance ? alliance.GetIntegralByType(day) : daily.DailyIntegral;
        int goal = showsAlliance
            ? CH<CNewQuestChest>.RawList().Where(row => row.ChestType == day).Max(row => row.NeedQuestPoint)
            : CH<CQuestChest>.RawList().Where(row => row.ChestType == day).Max(row => row.NeedQuestPoint);
        slider.Active = true;
        slider.Get<Slider>().Value = (float)points / goal;
        slider.Get<Text>("Text").Value = $"{points}/{goal}";
    }
}
