namespace UI;

/// <summary>The main screen's button for tasks. Shows the day's points and the number of rewards to claim, and opens the window.</summary>
public sealed class ChaperTaskUIMainRedPoint : Component
{
    static readonly TEventType[] changes =
    [
        TEventType.QuestInfoAck, TEventType.QuestChangeNtf, TEventType.ChestChangeNtf, TEventType.EnterTaskPanel, TEventType.AddDailyQuest,
        TEventType.UpdateDailyQuestProgress, TEventType.UpdateDailyQuestChestProgress, TEventType.GetRewardDailyQuest,
        TEventType.GetRewardDailyQuestChest, TEventType.GameLevelChange, TEventType.AllianceJoining, TEventType.AllianceExitSuccess,
    ];

    public Text numText;
    public Image? dragonIcon;
    public SceneObject redPointGa;
    public SceneObject slider;

    protected override void OnStart() => SceneObject.OnClick(TaskMgr.I.OpenTasks);

    protected override void OnEnable()
    {
        foreach (var change in changes) EventMgr.RegisterEvent(change, RefreshNum, this);
        RefreshNum();
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void RefreshNum()
    {
        const int day = (int)AllianceTaskEnum.Day;
        int waiting = QuestGameData.I.ClaimableCount;
        if (TaskMgr.OpensAllianceTasks)
        {
            waiting += TaskGameData.I.GetTaskRedCount();
            ShowPoints(TaskGameData.I.GetIntegralByType(day), TaskGameData.GoalOf(AllianceTaskEnum.Day));
        }
        else
        {
            var chests = CH<CQuestChest>.RawList().Where(row => row.ChestType == day);
            ShowPoints(QuestGameData.I.DailyIntegral, chests.Max(row => row.NeedQuestPoint));
        }

        numText.Value = $"{waiting}";
        redPointGa.Active = waiting > 0;
    }

    /// <param name="goal">Points needed for the day's last chest.</param>
    void ShowPoints(int points, int goal)
    {
        slider.Active = true;
        slider.Get<Slider>().Value = (float)points / goal;
        slider.Get<Text>("Text").Value = $"{points}/{goal}";
    }
}
