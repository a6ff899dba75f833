namespace UI;

/// <summary>
/// Panel with the chests that the tasks' points fill. It flips between the daily and the weekly chest; a wide page shows both.
/// </summary>
sealed class TaskChestPanel(SceneObject root) : WindowPart<UITask>(root)
{
    const string Plate = "Top/ChestBG";
    const float BarSeconds = .3f;
    const float FlashSeconds = .4f;

    [PopupText("Top/Title", "Quest_Chest_Hint")] Text hint;
    [PopupField(Plate + "/Title")] Text chestName;
    [PopupField(Plate + "/fx_bg")] SceneObject chestGlow;
    [PopupField(Plate + "/fx_shanshuo")] SceneObject flash;
    [PopupField(Plate + "/fx_shanshuo_loop")] SceneObject sparkles;
    [PopupField(Plate + "/TipText")] SceneObject readyHint;
    [PopupField(Plate + "/Slider")] Slider pointBar;
    [PopupField(Plate + "/Slider/fill/TxtNum")] Text pointText;
    [PopupField(Plate + "/Slider/Icon")] SceneObject pointIcon;
    [PopupField(Plate + "/ScoreIconAnim")] SceneObject flyingPoint;
    [PopupField(Plate + "/Tab/SwitchBtnLeft")] SceneObject dayButton;
    [PopupField(Plate + "/Tab/SwitchBtnRight")] SceneObject weekButton;
    [PopupField("WeekChest")] WeekChest weekPanel;

    ChestLook dayLook = null!, weekLook = null!;
    bool isShowDayChest;

    /// <summary>False while points are flying to a chest, which must stay visible.</summary>
    bool canSwitchChest;

    TaskChest ShownChest => isShowDayChest ? TaskChest.Daily : TaskChest.Weekly;

    /// <summary>Animates a task's points, which fly to the bar and fill it.</summary>
    public void FlyPointsFrom(SceneObject task)
    {
        canSwitchChest = false;
        TaskUtils.FlyObj(flyingPoint, flyingPoint.Parent!.Transform, task.Transform, pointIcon.Transform, () =>
        {
            if (rootObj.Alive != null && Window.IsShow) ChestProgressAnim();
        });
    }

    protected override void OnLoad()
    {
        var plate = rootObj.Child(Plate);
        dayLook = new(plate, "fx_chest", "Chest1_Open", "Chest1_GetReward");
        weekLook = new(plate, "fx_chest2", "Chest2_Open", "Chest2_GetReward");
        plate.Child("Chest_Btn").OnClick(() => ChestBtnOnClick(ShownChest));
        weekPanel.rootObj.Child("Touch").OnClick(() => ChestBtnOnClick(TaskChest.Weekly));
        dayButton.OnClick(() => SwitchChest(toDayChest: true));
        weekButton.OnClick(() => SwitchChest(toDayChest: false));
    }

    protected override void OnShown()
    {
        canSwitchChest = true;
        isShowDayChest = TaskChest.Daily.State != DailyChestType.ChestStateReward;
        SetChestState();
    }

    static void ChestBtnOnClick(TaskChest clicked)
    {
        EventMgr.FireEvent(TEventType.HideTriggerGuide, "");
        if (clicked.Data is not { } chest) return;

        if (chest.state == DailyChestType.ChestStateFinish)
            QuestGameData.I.GetQuestChestReward(chest.chestId);
        else
            FloatTips.FloatKey(chest.state == DailyChestType.ChestStateReward ? "Daily_Quest_Chest_Done" : "Daily_Quest_Chest_Undone");
    }

    void SwitchChest(bool toDayChest)
    {
        if (!canSwitchChest) return;

        isShowDayChest = toDayChest;
        SetChestState();
    }

    [PopupEvent(TEventType.UpdateDailyQuestChestProgress)]
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnChanged()
    {
        if (canSwitchChest) SetChestState();
    }

    void SetChestState()
    {
        bool showsBoth = Columns.IsBroad(rootObj);
        isShowDayChest |= showsBoth;
        weekPanel.Refresh();

        var state = ShownChest.State;
        dayLook.Show(isShowDayChest ? state : null);
        weekLook.Show(isShowDayChest ? null : state);
        chestName.Value = LocalizationMgr.Get(isShowDayChest ? "Quest_Daily_Chest_Name" : "Quest_Weekly_Chest_Name");
        dayButton.Active = !isShowDayChest;
        weekButton.Active = isShowDayChest && !showsBoth;

        sparkles.Active = state == DailyChestType.ChestStateFinish;
        chestGlow.Active = state != DailyChestType.ChestStateReward;
        ShownChest.ShowPoints(pointBar, pointText, readyHint);
    }

    void ChestProgressAnim()
    {
        flash.Active = true;
        RoutineMgr.DelayTimeCall(FlashSeconds, () => flash.Alive?.Active = false);

        float from = pointBar.Value;
        float to = ShownChest.Share;
        Tween.Run(pointBar, BarSeconds, part => pointBar.Value = float.Lerp(from, to, part)).OnEnd(() =>
        {
            canSwitchChest = true;
            if (Window.IsShow) SetChestState();
        });
    }
}
