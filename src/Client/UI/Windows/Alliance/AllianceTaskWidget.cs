namespace UI;

/// <summary>The alliance's tasks, under the chests of the day or of the week.</summary>
public sealed class AllianceTaskWidget(SceneObject root) : UIWidgetBase(root)
{
    const string Chests = "Top/";

    [PopupField("TaskGrid/ScrollView")] SkelnLoopListView loopListView;
    [PopupField(Chests + "FlyEffectAnchor")] SceneObject flyEffectAnchor;
    [PopupField(Chests + "FlyEffectAnchorIcon")] SceneObject flyEffectAnchorIcon;
    [PopupField(Chests + "Title")] Text titleText;
    [PopupField(Chests + "Today")] Text integral;
    [PopupField(Chests + "Time")] SceneObject time;
    [PopupField(Chests + "Time/BG/Text")] Text timeText;
    [PopupField(Chests + "DailyTask")] AllianceTaskChestModelWidget dailyChestWidget;
    [PopupField(Chests + "WeeklyTask")] AllianceTaskChestModelWidget weekChestWidget;
    [PopupField(Chests + "Arrow/LeftArrow")] SceneObject leftBtn;
    [PopupField(Chests + "Arrow/RightArrow")] SceneObject rightBtn;

    AllianceTaskEnum curTabEnum = AllianceTaskEnum.Day;

    /// <summary>The day for whose end the tasks have been asked for anew.</summary>
    long askedFor;

    static TaskGameData Tasks => TaskGameData.I;

    AllianceTaskChestModelWidget Track => curTabEnum == AllianceTaskEnum.Day ? dailyChestWidget : weekChestWidget;

    public void SetData(UIAllianceTaskData taskData, bool resetPos)
    {
        R8Quest[] quests = [.. taskData.quests.Where(quest => CH<CNewQuestCommon>.I(quest.cfgID) != null)
            .OrderBy(quest => quest.state.Order)
            .ThenByDescending(quest => CH<CNewQuestCommon>.I(quest.cfgID)!.Sortord)];
        loopListView.SetRows(
            quests, row => new AllianceTaskItemWidget(row, FlyPoints), (row, quest) => row.SetData(quest), resetPos);
        ShowChests(resetPos ? AllianceTaskEnum.Day : curTabEnum);
    }

    /// <summary>Counts down to the end of the day, and asks for the new tasks then.</summary>
    public void ShowTimeLeft()
    {
        long day = GameTime.Time / TimeSpan.MillisecondsPerDay;
        timeText.Value = UIHelper.GetFormatTime((day + 1) * TimeSpan.MillisecondsPerDay - GameTime.Time);
        if (askedFor != 0 && askedFor != day) TaskMgr.I.QuestInfoReq();
        askedFor = day;
    }

    public void ShowOpening(int chestId) => Track.ShowOpening(chestId);

    protected override void OnInit()
    {
        leftBtn.OnClick(() => ShowChests(AllianceTaskEnum.Day));
        rightBtn.OnClick(() => ShowChests(AllianceTaskEnum.Week));
    }

    void ShowChests(AllianceTaskEnum track)
    {
        bool isDay = track == AllianceTaskEnum.Day;
        curTabEnum = track;
        titleText.Value = LocalizationMgr.Get(isDay ? "Quest_Daily_Chest_Name" : "Quest_Weekly_Chest_Name");
        integral.Value = $"{Tasks.GetIntegralByType((int)track)}";
        ShowArrows(isDay);

        dailyChestWidget.SetRootVisible(isDay);
        weekChestWidget.SetRootVisible(!isDay);
        Track.SetData(Tasks.GetChestDatasByType((int)track) ?? [], track);

        time.Active = isDay;
        ShowTimeLeft();
    }

    void ShowArrows(bool isDay)
    {
        leftBtn.Active = !isDay;
        leftBtn.Child("Red").Active = Tasks.GetAllianceTaskHaveRedByType((int)AllianceTaskEnum.Day);
        rightBtn.Active = isDay;
        rightBtn.Child("Red").Active = Tasks.GetAllianceTaskHaveRedByType((int)AllianceTaskEnum.Week);
    }

    void FlyPoints(SceneObject icon)
    {
        GameAudio.PlayAudioInQ5R8(AudioID.UiGoldIn2);
        TaskUtils.FlyObj(flyEffectAnchorIcon, flyEffectAnchorIcon.Parent!.Transform, icon.Transform, flyEffectAnchor.Transform);
    }
}

/// <summary>One task, with the button that leads to it or claims its points.</summary>
public sealed class AllianceTaskItemWidget(SceneObject root, Action<SceneObject> onClaimed) : UIWidgetBase(root)
{
    [PopupField("Items/name")] Text nameText;
    [PopupField("Items/Check")] SceneObject checkImg;
    [PopupField("Items/RewardGrid/item/Icon")] Image icon;
    [PopupField("Items/RewardGrid/item/Text")] Text points;
    [PopupField("Items/ButtonYe")] SceneObject getBtn;
    [PopupField("Items/ButtonBlu")] SceneObject goBtn;

    public void SetData(R8Quest task)
    {
        var row = CH<CNewQuestCommon>.I(task.cfgID)!;
        UIHelper.SetImage(icon, "fx/star", "Common");
        points.Value = $"{row.QuestPoint}";
        nameText.Value = LocalizationMgr.Format(row.LcDesc, row.Count) + UIHelper.Aside($"{Math.Min(task.status, row.Count)}/{row.Count}");

        goBtn.Active = task.state == QuestStateGoOn;
        getBtn.Active = task.state == QuestStateFinish;
        checkImg.Active = task.state == QuestStateReward;
        goBtn.OnClick(() => GoTo(row));
        getBtn.OnClick(() => Claim(row), unless: Reason.None);
    }

    static void GoTo(CNewQuestCommon row)
    {
        if (Refusal.IsClaiming) return;

        PopupManager.I.ClosePopup<UIDailyTask>();
        TaskUtils.GoTo(row.QuestType, []);
    }

    void Claim(CNewQuestCommon row)
    {
        TaskMgr.I.DailyQuestRewardReq(row.Id);
        onClaimed(icon.SceneObject);
    }
}

/// <summary>Chests over a bar of points.</summary>
public sealed class AllianceTaskChestModelWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Slider")] Slider slider;
    [PopupField("ChestGrid")] SceneObject grid;

    List<Chest> shown = [];

    public void SetData(List<Chest> chestList, AllianceTaskEnum type)
    {
        shown = chestList;
        if (chestList is not [.., var last] || CH<CNewQuestChest>.I(last.chestId) is not { } lastRow) return;

        int held = TaskGameData.I.GetIntegralByType((int)type);
        slider.Value = (float)held / lastRow.NeedQuestPoint;
        foreach (var (node, chest) in grid.Children.Zip(chestList))
            Fill(node, chest, CH<CNewQuestChest>.I(chest.chestId)!, held);
    }

    public void ShowOpening(int chestId)
    {
        int place = shown.FindIndex(chest => chest.chestId == chestId);
        if (place >= 0) grid.Children[place].Child("ui_baoxiang_renwu_dakai").Active = true;
    }

    static void Fill(SceneObject node, Chest chest, CNewQuestChest row, int held)
    {
        bool isWaiting = chest.state == DailyChestType.ChestStateFinish;
        bool isOpened = chest.state == DailyChestType.ChestStateReward;
        node.Get<Text>("Level/Text").Value = $"{row.NeedQuestPoint}";
        node.Child("Point").Active = held >= row.NeedQuestPoint;
        node.Child("PointBlack").Active = held < row.NeedQuestPoint;

        node.Child("ChestOpen").Active = !isOpened;
        node.Child("ChestClose").Active = isOpened;
        UIHelper.SetImage(node.Get<Image>("ChestOpen"), row.DisplayKey, "NewItem");
        UIHelper.SetImage(node.Get<Image>("ChestClose"), row.DisplayKey, "Alliance");

        node.Child("Red").Active = isWaiting;
        node.Child("ui_baoxiang_renwu_loop").Active = isWaiting;
        node.Child("ui_baoxiang_renwu_dakai").Active = false;

        node.OnClick(() =>
        {
            if (isOpened)
                FloatTips.FloatKey("Quest_Chest_Already_Got");
            else if (isWaiting)
                TaskMgr.I.ChestRewardReq(chest.chestId);
            else
                ShopMgr.I.OnMakeRewardReq(row.RewardId, rewards => ShowContent(node, row, rewards));
        });
    }

    static void ShowContent(SceneObject node, CNewQuestChest row, List<TypIDVal> rewards)
    {
        if (node.Alive is not { IsActiveInScene: true }) return;

        UIBubbleTipsMgr.I.ShowTip(new()
        {
            title = LocalizationMgr.Get("Daily_Quest_Chest_Tips_Title"),
            desc = LocalizationMgr.Format("Daily_Quest_Chest_Tips_Desc", row.NeedQuestPoint),
            pos = node.Transform.Position,
            PosOffset = new(0, -80, 0),
            arrowDir = ArrowDir.Top,
            itemsServerData = rewards,
            refTransform = node.Transform,
        });
    }
}
