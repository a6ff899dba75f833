namespace UI;

/// <summary>
/// The tasks of the day under the chest that their points fill. When all are claimed, new ones can be bought before midnight.
/// </summary>
[Popup("Task/UINewTask")]
[OverTab(ALLIANCE)]
public sealed class UITask : HistoricPopup
{
    const string Top = "Root/Content/Top/";
    const string Rows = "Root/Content/Scroll View/Viewport/";
    const string Plate = Top + "ChestBG";
    const string Chest = Plate + "/";

    /// <summary>Up to so many tasks leave room for a picture below them on a broad page.</summary>
    const int TasksOverCamp = 2;

    const float BarSeconds = .3f;
    const float FlashSeconds = .4f;

    [PopupText("Root/Content/TitleBar/Title", "Daily_Quest_Title")] Text title;
    [PopupText(Top + "Title", "Quest_Chest_Hint")] Text hint;
    [PopupField(Rows + "ItemTemplate")] SceneObject taskItemTemplate;
    [PopupField(Rows + "Content")] SceneObject taskItemContent;
    [PopupField(Rows + "GetTaskItem")] UIGetTaskItem getTaskItem;
    [PopupField(Chest + "Title")] Text chestName;
    [PopupField(Chest + "fx_bg")] SceneObject chestGlow;
    [PopupField(Chest + "fx_shanshuo")] SceneObject flash;
    [PopupField(Chest + "fx_shanshuo_loop")] SceneObject sparkles;
    [PopupField(Chest + "TipText")] SceneObject readyHint;
    [PopupField(Chest + "Slider")] Slider pointBar;
    [PopupField(Chest + "Slider/fill/TxtNum")] Text pointText;
    [PopupField(Chest + "Slider/Icon")] SceneObject pointIcon;
    [PopupField(Chest + "ScoreIconAnim")] SceneObject flyingPoint;
    [PopupField(Chest + "Tab/SwitchBtnLeft")] SceneObject toDay;
    [PopupField(Chest + "Tab/SwitchBtnRight")] SceneObject toWeek;
    [PopupField("Root/Content/WeekChest")] WeekChest weekBeside;

    [PopupField("Root/Content/Camp")] SceneObject camp;

    readonly Dictionary<int, UITaskItem> taskItemsDic = [];
    ChestLook dayLook = null!, weekLook = null!;
    bool isShowDayChest;

    /// <summary>False while points fly to a chest, which must stay in sight.</summary>
    bool canSiwtchChest;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public override bool PopBackEnabled => true;

    static QuestGameData Tasks => QuestGameData.I;

    Chest? ShownChest => isShowDayChest ? Tasks.GetDayChest() : Tasks.GetWeekChest();

    int ShownPoints => isShowDayChest ? Tasks.DailyIntegral : Tasks.WeekendIntegral;

    /// <summary>How many points the chest takes.</summary>
    int ShownGoal => CH<CQuestChest>.I(ShownChest?.chestId ?? 0)?.NeedQuestPoint ?? 0;

    protected override void OnLoad()
    {
        var plate = sceneObject.Child(Plate);
        dayLook = new(plate, "fx_chest", "Chest1_Open", "Chest1_GetReward");
        weekLook = new(plate, "fx_chest2", "Chest2_Open", "Chest2_GetReward");
        taskItemTemplate.Active = false;
        sceneObject.Child(Chest + "Chest_Btn").OnClick(() => ChestBtnOnClick(ShownChest));
        weekBeside.rootObj.Child("Touch").OnClick(() => ChestBtnOnClick(Tasks.GetWeekChest()));
        toDay.OnClick(() => SwitchChest(toDayChest: true));
        toWeek.OnClick(() => SwitchChest(toDayChest: false));
    }

    protected override void OnShown()
    {
        canSiwtchChest = true;
        isShowDayChest = Tasks.GetDayChest()?.state != DailyChestType.ChestStateReward;
        Every(1, getTaskItem.OnRefreshTime);
        ShowTasks();
        SetChestState();
    }

    protected override void OnHidden()
    {
        foreach (var row in taskItemsDic.Values) row.Dispose();
        taskItemsDic.Clear();
    }

    [PopupEvent(TEventType.AddDailyQuest)]
    [PopupEvent(TEventType.UpdateDailyQuestProgress)]
    void ShowTasks()
    {
        var open = Tasks.Quests.Where(quest => quest.state != QuestStateReward)
            .OrderBy(quest => quest.state != QuestStateFinish).ToList();
        foreach (int gone in taskItemsDic.Keys.Except(open.Select(quest => quest.cfgID)).ToList())
            RemoveTaskItem(gone);

        foreach (var (place, quest) in open.Index())
        {
            var row = taskItemsDic.GetOrAdd(quest.cfgID, _ => new(taskItemTemplate.Clone(taskItemContent)));
            row.SetData(quest);
            row.Root.SiblingIndex = place;
        }

        bool isDone = Tasks.CheckCanGetNextTask();
        getTaskItem.SetVisiable(isDone);
        camp.Active = !isDone && open.Count <= TasksOverCamp;
    }

    void RemoveTaskItem(int cfgId)
    {
        if (taskItemsDic.Remove(cfgId, out var row)) row.Dispose();
    }

    [PopupEvent(TEventType.UpdateDailyQuestChestProgress)]
    void OnUpdateDailyQuestChestProgress()
    {
        ShowTasks();
        if (canSiwtchChest) SetChestState();
    }

    /// <summary>Lets the points fly from the task into the bar, which then grows.</summary>
    [PopupEvent(TEventType.GetRewardDailyQuest)]
    void OnGetRewardDailyQuest(Quest quest)
    {
        if (!taskItemsDic.TryGetValue(quest.cfgID, out var row)) return;

        canSiwtchChest = false;
        TaskUtils.FlyObj(flyingPoint, flyingPoint.Parent!.Transform, row.ClaimButton.Transform, pointIcon.Transform, () =>
        {
            if (sceneObject.Alive != null && IsShow) ChestProgressAnim();
        });
        ShowTasks();
    }

    void ChestProgressAnim()
    {
        flash.Active = true;
        RoutineMgr.DelayTimeCall(FlashSeconds, () => flash.Alive?.Active = false);

        float from = pointBar.Value;
        float to = BarValue();
        Tween.Run(pointBar, BarSeconds, part => pointBar.Value = float.Lerp(from, to, part)).OnEnd(() =>
        {
            canSiwtchChest = true;
            if (IsShow) SetChestState();
        });
    }

    /// <summary>Closes all that would cover the opened chest, also the alliance's own screen.</summary>
    [PopupEvent(TEventType.GetRewardDailyQuestChest)]
    void OnGetRewardDailyQuestChest()
    {
        WndMgr.Hide<UIChat>();
        Close();
        PopupManager.I.ClosePopup<UIAllianceMain>();
    }

    void SwitchChest(bool toDayChest)
    {
        if (!canSiwtchChest) return;

        isShowDayChest = toDayChest;
        SetChestState();
    }

    float BarValue() => ShownGoal > 0 ? Math.Min(1, (float)ShownPoints / ShownGoal) : 0;

    [PopupEvent(TEventType.ScreenArranged)]
    void OnArranged()
    {
        if (canSiwtchChest) SetChestState();
    }

    void SetChestState()
    {
        bool showsBoth = Columns.IsBroad(sceneObject);
        isShowDayChest |= showsBoth;
        weekBeside.Refresh();

        var state = ShownChest?.state ?? DailyChestType.ChestStateGoOn;
        dayLook.Show(isShowDayChest ? state : null);
        weekLook.Show(isShowDayChest ? null : state);
        chestName.Value = LocalizationMgr.Get(isShowDayChest ? "Quest_Daily_Chest_Name" : "Quest_Weekly_Chest_Name");
        toDay.Active = !isShowDayChest;
        toWeek.Active = isShowDayChest && !showsBoth;

        bool isReady = state == DailyChestType.ChestStateFinish;
        readyHint.Active = isReady;
        sparkles.Active = isReady;
        chestGlow.Active = state != DailyChestType.ChestStateReward;
        ShowPoints(isReady);
    }

    /// <summary>A chest that is ready has no bar, since there is nothing left to fill.</summary>
    void ShowPoints(bool isReady)
    {
        pointBar.SceneObject.Active = !isReady;
        pointBar.Value = BarValue();
        pointText.Value = $"{Math.Min(ShownGoal, ShownPoints)}/{ShownGoal}";
    }

    void ChestBtnOnClick(Chest? clicked)
    {
        EventMgr.FireEvent(TEventType.HideTriggerGuide, "");
        if (clicked is not { } chest) return;

        if (chest.state == DailyChestType.ChestStateFinish)
            Tasks.GetQuestChestReward(chest.chestId);
        else
            FloatTips.FloatKey(chest.state == DailyChestType.ChestStateReward ? "Daily_Quest_Chest_Done" : "Daily_Quest_Chest_Undone");
    }
}
