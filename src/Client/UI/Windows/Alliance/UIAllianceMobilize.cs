namespace UI;

public sealed class UIAllianceMobilizeData : PopupData
{
    public AllianceActionEnum tabType = AllianceActionEnum.Task;
}

/// <summary>The round in which alliances gather points: the player's tasks, the rankings, and what the points bring.</summary>
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Alliance/UIAllianceAction")]
public sealed class UIAllianceMobilize : HistoricPopupLayer
{
    const string Top = "Root/Top/", Bar = "Root/TopBar/";

    [PopupField(Bar + "Time")] TimeTextWidget timeTextWidget;
    [PopupField(Top + "IconAllianceSymbol_q5")] SceneObject allianceIconObj;
    [PopupField(Top + "Title/Name")] Text allianceName;
    [PopupField(Top + "Title/Rank")] Text rankText;
    [PopupField(Top + "Quests/Text")] Text taskDescText;
    [PopupField(Top + "ButtonYe")] BtnDescWidget taskChangeBtn;
    [PopupField("Root/Tab/tabs")] SceneObject tabs;
    [PopupField("Root/QuestsPanel")] MobilizeTaskWidget moTaskWidget;
    [PopupField("Root/RankPanel")] MobilizeRankWidget moRankWidget;
    [PopupField("Root/RewardPanel")] MobilizeMilestoneWidget moMilestoneWidget;

    AllianceActionEnum curTabType;

    public override bool LFullScreen => true;

    static AllianceMobilizeGameData Round => AllianceMobilizeGameData.I;
    static MobilizeTask? Tasks => TaskGameData.I.allianceMobilizeTaskData;

    /// <summary>Shows all of it anew.</summary>
    public void SetData()
    {
        var alliance = LAllianceMgr.I.GetUnionInfo();
        allianceName.Value = Formula.GetUnionFullName(alliance?.NickName, alliance?.Name);
        if (alliance != null) UIHelper.SetAllianceFlag(allianceIconObj, alliance.Flag);
        timeTextWidget.SetData(
            Round.endTimestamp, "Alliance_Challenge_Countdown_Text", _ => AllianceMobilizeMgr.I.OpenAllianceAction(curTabType));
        ShowTab(curTabType);
    }

    protected internal override void OnRefill(object? data) => SetData();

    protected override void OnLoad()
    {
        sceneObject.Child(Bar + "TipBtn").OnClick(() => ShowRules("Alliance_Challenge_Tips_Title", "Alliance_Challenge_Tips"));
        taskChangeBtn.SetData(LocalizationMgr.Get("Alliance_Challenge_Refresh_Btn"));
        taskChangeBtn.SetBtnClickCallBack(AskWhatToSwap);
        foreach (var (index, tab) in tabs.Children.Index())
            tab.Get<SkelnTab>().AddTabClickEvent(() => ShowTab((AllianceActionEnum)(index + 1)));
    }

    protected override void OnShown()
    {
        curTabType = ((UIAllianceMobilizeData)Data!).tabType;
        tabs.Get<SkelnTabGroup>().TurnTabOn(tabs.Children[(int)curTabType - 1].Get<SkelnTab>());
        SetData();
    }

    protected override void OnHidden() => timeTextWidget.Clear();

    /// <summary>A broad page shows all of them beside each other.</summary>
    bool IsInSight(AllianceActionEnum tab) => tab == curTabType || Columns.IsBroad(sceneObject);

    [PopupEvent(TEventType.ScreenArranged)]
    void OnArranged() => ShowTab(curTabType);

    void ShowTab(AllianceActionEnum tab)
    {
        curTabType = tab;
        taskChangeBtn.SetRootVisible(IsInSight(AllianceActionEnum.Task));
        moTaskWidget.SetRootVisible(IsInSight(AllianceActionEnum.Task));
        moRankWidget.SetRootVisible(IsInSight(AllianceActionEnum.Rank));
        moMilestoneWidget.SetRootVisible(IsInSight(AllianceActionEnum.Milestone));
        if (IsInSight(AllianceActionEnum.Rank)) moRankWidget.OnShow();

        // Points have been won since they were last asked for, and the alliance's place stands above each page.
        RankNewMgr.I.ReqMobilizeRankData();
        SetPanelData(resetPos: true);
    }

    [PopupEvent(TEventType.ChestChangeNtf)]
    [PopupEvent(TEventType.MilestoneRewardAck)]
    void OnChanged() => SetPanelData(resetPos: false);

    [PopupEvent(TEventType.RankListAck)]
    void OnRanking(RankType type, long _)
    {
        if (type is RankTypeUnionMobilize or RankTypePlayerMobilize) OnChanged();
    }

    void SetPanelData(bool resetPos)
    {
        const RankType alliances = RankTypeUnionMobilize;
        var own = RankNewMgr.I.GetSelfRank(alliances);
        bool hasPlace = own != null && MobilizeRankWidget.HasPlace(own, alliances);
        rankText.Value = LocalizationMgr.Format("Alliance_Challenge_Rank_Text", hasPlace ? $"{own!.place}" : "-");
        taskDescText.Value = LocalizationMgr.Format("Alliance_Challenge_Questtime_Text", Tasks?.GetNowQuestCount());
        ShowDot(AllianceActionEnum.Task, TaskGameData.I.GetTaskHaveRedByType((int)DailyTaskEnum.MoBilizeTask));
        ShowDot(AllianceActionEnum.Milestone, Round.GetMilestoneRedCount() > 0);
        if (IsInSight(AllianceActionEnum.Task)) moTaskWidget.SetData(resetPos);
        if (IsInSight(AllianceActionEnum.Rank)) moRankWidget.SetData(resetPos);
        if (IsInSight(AllianceActionEnum.Milestone)) moMilestoneWidget.SetData(resetPos);
    }

    void ShowDot(AllianceActionEnum tab, bool isShown) => tabs.Children[(int)tab - 1].Child("Red").Active = isShown;

    static void ShowRules(string title, string rules) =>
        PopupManager.I.ShowDialog<UIActivityRules>(new UIActivityRuleData { title = title, rules = rules });

    static void AskWhatToSwap() => AllianceMobilizeMgr.I.OpenSelectPopWin(new UIAllianceMobilizePopData
    {
        title = LocalizationMgr.Get("Alliance_Challenge_Refresh_Title"),
        desc1 = LocalizationMgr.Get("Alliance_Challenge_Refresh_Text1"),
        desc2 = LocalizationMgr.Get("Alliance_Challenge_Refresh_Text2"),
        desc3 = LocalizationMgr.Format("Alliance_Challenge_Questtime_Text", Tasks?.GetNowQuestCount()),
        toggleData = AllianceMobilizeMgr.I.toggleData,
        cost = new VMData(ConfigID.VM_Diamond, MetaConfig.Mobilization_Quests_Refresh_Gems),
        clickTipCallBack = () => ShowRules("Alliance_Challenge_Refresh_Title", "Alliance_Challenge_Refresh_Tips"),
        clickCostCallBack = Swap,
    });

    static void Swap(List<ToggleItemData> qualities) => AllianceMobilizeMgr.I.MobilizeQuestRandomReq(
        [.. qualities.Where(quality => !quality.isSelect && quality.count > 0).Select(quality => quality.index)]);
}

/// <summary>The page with the player's tasks.</summary>
public sealed class MobilizeTaskWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("ScrollView")] SkelnLoopListView list;

    public void SetData(bool resetPos)
    {
        var tasks = TaskGameData.I.allianceMobilizeTaskData;
        tasks?.SortQuest();
        MobilizeData[] shown = [.. (tasks?.mobilizeQuests ?? []).Where(task => task.cfg != null)];
        list.SetRows(shown, row => new MoBilizeTaskItemWidget(row), (row, task) => row.SetData(task), resetPos);
    }
}

/// <summary>A task on a band in the colour of its quality.</summary>
public sealed class MoBilizeTaskItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("TitleIcon")] Image recommended;
    [PopupField("name")] Text nameText;
    [PopupField("BGTitle")] Image band;
    [PopupField("RewardGrid")] SceneObject rewardGrid;
    [PopupField("Btn")] BtnGetGoWidget button;

    IconTextWidget[] rewards = [];

    public void SetData(MobilizeData task)
    {
        var row = task.cfg!;
        nameText.Value = LocalizationMgr.Format(row.LcDesc, row.Count) + UIHelper.Aside($"{Math.Min(task.quest.status, row.Count)}/{row.Count}");
        nameText.Color = Theme.Color(row.Rarity <= (int)UIHelper.QualityEnum.Quality_Purple ? "cream" : "ink");
        UIHelper.SetQualityPaper(band, row.Rarity);
        recommended.Enabled = row.Recommend == 1;
        foreach (var (widget, reward) in rewards.Zip(task.reward)) widget.SetData(reward);
        button.SetData(task.quest.state, _ => Act(task));
    }

    protected override void OnInit() => rewards = [.. rewardGrid.Children.Select(child => new IconTextWidget(child))];

    static void Act(MobilizeData task)
    {
        if (task.quest.state == QuestStateFinish)
        {
            TaskMgr.I.MobilizeQuestRewardReq(task.quest.cfgID);
            return;
        }
        if (Refusal.IsClaiming) return;

        PopupManager.I.ClosePopup<UIAllianceMobilize>();
        TaskUtils.GoTo(task.cfg!.QuestType);
    }
}

/// <summary>The page with the milestones: the player's own on the left, those of the alliance on the right.</summary>
public sealed class MobilizeMilestoneWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Top/Left/Integral/Text")] Text ownPoints;
    [PopupField("Top/Right/Integral/Text")] Text alliancePoints;
    [PopupField("ScrollView")] SkelnLoopListView list;

    public void SetData(bool resetPos)
    {
        var round = AllianceMobilizeGameData.I;
        ownPoints.Value = UIStringUtils.ExchangeCostValue(round.selfScore);
        alliancePoints.Value = UIStringUtils.ExchangeCostValue(round.totalScore);
        var lines = round.milestoneDatas;
        list.SetRows(lines, row => new MobilizeMilestoneItemWidget(row), (row, milestone) => row.SetData(milestone), resetPos);
    }

    protected override void OnInit()
    {
        UIHelper.SetText(rootObj, "Top/Left/Title/Text", LocalizationMgr.Get("Alliance_Challenge_Personal_Title"));
        UIHelper.SetText(rootObj, "Top/Right/Title/Text", LocalizationMgr.Get("Alliance_Challenge_Alliance_Title"));
    }
}

public sealed class MobilizeMilestoneItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Left")] MobilizeMilestoneTypeItemWidget own;
    [PopupField("Right")] MobilizeMilestoneTypeItemWidget ofAlliance;

    public void SetData(MilestoneData line)
    {
        own.SetData(line.personMilestone);
        ofAlliance.SetData(line.allianceMilestone);
    }
}

/// <summary>A milestone. The whole cell claims it.</summary>
public sealed class MobilizeMilestoneTypeItemWidget(SceneObject root) : BaseBtnWidget(root)
{
    [PopupField("Num")] Text needed;
    [PopupField("Black")] Image cover;
    [PopupField("Get")] Image claimedMark;
    [PopupField("Red")] SceneObject dot;
    [PopupField("Reward")] SceneObject rewards;

    public void SetData(MilestoneTypeData? milestone)
    {
        SetRootVisible(milestone != null);
        if (milestone == null) return;

        bool isReached = AllianceMobilizeGameData.I.IsReached(milestone);
        cover.Enabled = !isReached;
        claimedMark.Enabled = milestone.isReward;
        needed.Enabled = !milestone.isReward;
        needed.Value = LocalizationMgr.Format("Alliance_Challenge_Needscore_Text", milestone.needPoint);
        bool isWaiting = dot.Active = isReached && !milestone.isReward;
        UIHelper.FillList(rewards, milestone.rewards, (cell, reward) =>
        {
            var item = new ItemNewWidget(cell);
            item.SetData(reward, needTips: !isWaiting);
            if (isWaiting) item.SetBtnClickCallBack(() => Claim(milestone));
        });
        SetBtnClickCallBack(() => Claim(milestone), isReached);
    }

    static void Claim(MilestoneTypeData milestone)
    {
        if (milestone.isReward)
            FloatTips.FloatKey("Daily_Quest_Chest_Done");
        else
            AllianceMobilizeMgr.I.MilestoneRewardReq(milestone.id);
    }
}
