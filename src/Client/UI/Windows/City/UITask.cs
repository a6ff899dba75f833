namespace UI;

/// <summary>
/// The tasks of the day under the chest that their points fill. When all are claimed, new ones can be bought before midnight.
/// </summary>
[Popup("Task/UINewTask")]
[OverTab(ALLIANCE)]
public sealed class UITask : HistoricPopup
{
    const string Top = "Root/Content/Top/", Plate = Top + "ChestBG", Chest = Plate + "/", Rows = "Root/Content/Scroll View/Viewport/";

    /// <summary>So few leave room for a picture below them on a broad page.</summary>
    const int TasksOverCamp = 2;

    const float BarSeconds = .3f, FlashSeconds = .4f;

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

    /// <summary>The chests can't be switched while points fly to one.</summary>
    bool canSiwtchChest;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public override bool PopBackEnabled => true;

    static QuestGameData Tasks => QuestGameData.I;

    Chest? ShownChest => isShowDayChest ? Tasks.GetDayChest() : Tasks.GetWeekChest();

    int ShownPoints => isShowDayChest ? Tasks.DailyIntegral : Tasks.WeekendIntegral;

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

    /// <summary>The points fly from the task into the bar, which then grows.</summary>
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

        float from = pointBar.Value, to = BarValue();
        Tween.Run(pointBar, BarSeconds, part => pointBar.Value = float.Lerp(from, to, part)).OnEnd(() =>
        {
            canSiwtchChest = true;
            if (IsShow) SetChestState();
        });
    }

    /// <summary>All makes way for the chest, also the alliance's own screen.</summary>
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

    float BarValue() =>
        CH<CQuestChest>.I(ShownChest?.chestId ?? 0) is { NeedQuestPoint: > 0 and var goal } ? Math.Min(1, (float)ShownPoints / goal) : 0;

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
        bool isReady = state == DailyChestType.ChestStateFinish;
        dayLook.Show(isShowDayChest ? state : null);
        weekLook.Show(isShowDayChest ? null : state);
        chestName.Value = LocalizationMgr.Get(isShowDayChest ? "Quest_Daily_Chest_Name" : "Quest_Weekly_Chest_Name");
        toDay.Active = !isShowDayChest;
        toWeek.Active = isShowDayChest && !showsBoth;
        readyHint.Active = sparkles.Active = isReady;
        chestGlow.Active = state != DailyChestType.ChestStateReward;

        int goal = CH<CQuestChest>.I(ShownChest?.chestId ?? 0)?.NeedQuestPoint ?? 0;
        pointBar.SceneObject.Active = !isReady;
        pointBar.Value = BarValue();
        pointText.Value = $"{Math.Min(goal, ShownPoints)}/{goal}";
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

/// <summary>One chest as it stands closed, ready or open.</summary>
sealed class ChestLook(SceneObject plate, string closed, string opened, string ready)
{
    readonly SceneObject closed = plate.Child(closed), opened = plate.Child(opened), ready = plate.Child(ready);

    /// <param name="state">Null hides it.</param>
    public void Show(DailyChestType? state)
    {
        closed.Active = state == DailyChestType.ChestStateGoOn;
        opened.Active = state == DailyChestType.ChestStateReward;
        ready.Active = state == DailyChestType.ChestStateFinish;
    }
}

/// <summary>The chest of the week on a broad page, where that of the day doesn't make way for it.</summary>
public sealed class WeekChest(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Points")] Slider points;
    [PopupField("Points/Text")] Text pointText;
    [PopupField("Hint")] SceneObject readyHint;

    ChestLook look = null!;

    public void Refresh()
    {
        var chest = QuestGameData.I.GetWeekChest();
        var state = chest?.state ?? DailyChestType.ChestStateGoOn;
        int goal = CH<CQuestChest>.I(chest?.chestId ?? 0)?.NeedQuestPoint ?? 0;
        int reached = Math.Min(goal, QuestGameData.I.WeekendIntegral);
        look.Show(state);
        readyHint.Active = state == DailyChestType.ChestStateFinish;
        points.SceneObject.Active = !readyHint.Active;
        points.Value = goal == 0 ? 0 : (float)reached / goal;
        pointText.Value = $"{reached}/{goal}";
    }

    protected override void OnInit() => look = new(rootObj, "Closed", "Opened", "Ready");
}

/// <summary>One task, with the way to where it is done or the button for its reward.</summary>
sealed class UITaskItem
{
    readonly Text title, progressText;
    readonly Slider progress;
    readonly Image icon;
    readonly SceneObject goButton, doneMark, rewards;

    public UITaskItem(SceneObject root)
    {
        Root = root;
        title = root.Get<Text>("Item/Title");
        icon = root.Get<Image>("Item/BG/BG2");
        progress = root.Get<Slider>("Item/Slider");
        progressText = root.Get<Text>("Item/Slider/TxtNum");
        doneMark = root.Child("Item/Slider/fill/fill_rect1");
        rewards = root.Child("Item/Reward/Reward2");
        goButton = root.Child("Item/GoButton");
        ClaimButton = root.Child("Item/GetButton");
        goButton.Get<Text>("Text").Value = LocalizationMgr.Get("Quest_Go_Btn");
        ClaimButton.Get<Text>("Text").Value = LocalizationMgr.Get("Quest_Collect_Btn");
        root.Active = true;
    }

    public SceneObject Root { get; }

    public SceneObject ClaimButton { get; }

    public void SetData(Quest quest)
    {
        if (CH<CQuestCommon>.I(quest.cfgID) is not { } row) return;

        int done = Math.Min(quest.curCnt, row.Value);
        bool isDone = quest.state == QuestStateFinish;
        title.Value = LocalizationMgr.Format(row.LcDesc, row.Value);
        progress.Value = (float)done / row.Value;
        progressText.Value = $"{done}/{row.Value}";
        doneMark.Active = ClaimButton.Active = isDone;
        goButton.Active = !isDone;
        if (CH<CQuestType>.I(row.QuestType) is { } kind) UIHelper.SetImage(icon, kind.DisplayKey, "Task");

        // The template has room for one reward beside the points.
        rewards.Active = row.RewardShow.Count == 1;
        rewards.Children[0].Get<Text>("Title").Value = $"x{row.RewardShow.FirstOrDefault()?.Val}";
        rewards.Children[1].Get<Text>("Title").Value = $"x{row.QuestPoint}";

        goButton.OnClick(() => GoTo(row));
        ClaimButton.OnClick(() => QuestGameData.I.GetQuestReward(row.Id));
    }

    public void Dispose() => Root.Destroy();

    static void GoTo(CQuestCommon row)
    {
        if (Refusal.IsClaiming) return;

        PopupManager.I.ClosePopup<UITask>();
        PopupManager.I.ClosePopup<UIDailyTask>();
        PopupManager.I.ClosePopup<UIAllianceMain>();
        TaskUtils.GoTo(row.QuestType, []);
    }
}

/// <summary>Stands where the tasks were: the time until the next ones, and a button that brings them now.</summary>
public sealed class UIGetTaskItem(SceneObject root) : UIWidgetBase(root)
{
    [PopupText("Left/Text", "Quest_Next_Task_Title")] Text leftText;
    [PopupText("Right/Text", "Quest_Get_Next_Task")] Text rightText;
    [PopupField("Left/Slider")] Slider nextTaskTimeSlider;
    [PopupField("Left/Slider/TxtNum")] Text nextTaskTimeText;
    [PopupField("Right/Button")] SceneObject getNextTaskBtn;
    [PopupField("Right/Button/Text")] Text nextTaskNeedGoldText;

    public void SetVisiable(bool visible)
    {
        rootObj.Active = visible;
        if (visible) OnRefreshTime();
    }

    /// <summary>New tasks come at midnight where the player is.</summary>
    public void OnRefreshTime()
    {
        var now = Skeln.Common.ConvertUnixTimeStampToDateTime(GameTime.Time);
        var left = now.Date.AddDays(1) - now;
        nextTaskTimeText.Value = UIHelper.GetFormatTime((long)left.TotalMilliseconds);
        nextTaskTimeSlider.Value = (float)left.TotalDays;
    }

    protected override void OnInit()
    {
        nextTaskNeedGoldText.Value = $"{MetaConfig.Get_Quest_Diamond}";
        LackColor.Show(nextTaskNeedGoldText, () => !PlayerAssetsMgr.I.HasDiamonds(MetaConfig.Get_Quest_Diamond));
        getNextTaskBtn.OnClick(GetNextTaskOnClick, unless: () => MessageMgr.Owes(typeof(RandomQuestAck)) ? "" : null);
    }

    static void GetNextTaskOnClick()
    {
        if (!QuestGameData.I.CheckCanGetNextTask()) return;

        if (PlayerAssetsMgr.I.HasDiamonds(MetaConfig.Get_Quest_Diamond))
            QuestGameData.I.GetRandomQuest();
        else
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, (int)MetaConfig.Get_Quest_Diamond);
    }
}
