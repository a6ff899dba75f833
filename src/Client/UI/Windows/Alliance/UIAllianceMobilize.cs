namespace UI;

public sealed class UIAllianceMobilizeData : PopupData
{
    public AllianceActionEnum tabType = AllianceActionEnum.Task;
}

/// <summary>The round in which alliances compete for points: the player's tasks, the rankings, and the rewards for points.</summary>
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/UIAllianceAction")]
public sealed class UIAllianceMobilize : HistoricPopupLayer
{
    const string Top = "Root/Top/";
    const string Bar = "Root/TopBar/";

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

    /// <summary>Refreshes the whole window.</summary>
    public void SetData()
    {
        var alliance = LAllianceMgr.I.GetUnionInfo();
        allianceName.Value = Formula.GetUnionFullName(alliance?.NickName, alliance?.Name);
        if (alliance != null) UIHelper.SetAllianceFlag(allianceIconObj, alliance.Flag);
        timeTextWidget.SetData(
            Round.endTimestamp, "Alliance_Challenge_Countdown_Text", _ => AllianceMobilizeMgr.I.OpenAllianceAction(curTabType));
        ShowTab(curTabType);
    }

    protected internal override void OnDataUpdated(object? data) => SetData();

    protected override void OnLoad()
    {
        sceneObject.Child(Bar + "TipBtn")
            .OnClick(() => UIActivityRules.Explain("Alliance_Challenge_Tips_Title", "Alliance_Challenge_Tips"));
        taskChangeBtn.SetData(LocalizationMgr.Get("Alliance_Challenge_Refresh_Btn"));
        taskChangeBtn.SetBtnClickCallBack(OpenSwapSelection);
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

    /// <summary>Whether a tab's page is visible. A wide window shows all pages side by side.</summary>
    bool IsTabVisible(AllianceActionEnum tab) => tab == curTabType || Columns.IsBroad(sceneObject);

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnArranged() => ShowTab(curTabType);

    void ShowTab(AllianceActionEnum tab)
    {
        curTabType = tab;
        taskChangeBtn.SetRootVisible(IsTabVisible(AllianceActionEnum.Task));
        moTaskWidget.SetRootVisible(IsTabVisible(AllianceActionEnum.Task));
        moRankWidget.SetRootVisible(IsTabVisible(AllianceActionEnum.Rank));
        moMilestoneWidget.SetRootVisible(IsTabVisible(AllianceActionEnum.Milestone));
        if (IsTabVisible(AllianceActionEnum.Rank)) moRankWidget.OnShow();

        // The points may have changed since the last request, and the alliance's place is shown above every page.
        RankNewMgr.I.ReqMobilizeRankData();
        SetPanelData(resetPos: true);
    }

    [PopupEvent(TEventType.ChestChangeNtf)]
    [PopupEvent(TEventType.MilestoneRewardAck)]
    void OnChanged() => SetPanelData(resetPos: false);

    [PopupEvent(TEventType.RankListAck)]
    void OnRankingReceived(RankType type, long _)
    {
        if (type is RankTypeUnionMobilize or RankTypePlayerMobilize) OnChanged();
    }

    void SetPanelData(bool resetPos)
    {
        ShowRank();
        taskDescText.Value = LocalizationMgr.Format("Alliance_Challenge_Questtime_Text", Tasks?.GetNowQuestCount());

        ShowDot(AllianceActionEnum.Task, TaskGameData.I.GetTaskHaveRedByType((int)DailyTaskEnum.MoBilizeTask));
        ShowDot(AllianceActionEnum.Milestone, Round.GetMilestoneRedCount() > 0);

        if (IsTabVisible(AllianceActionEnum.Task)) moTaskWidget.SetData(resetPos);
        if (IsTabVisible(AllianceActionEnum.Rank)) moRankWidget.SetData(resetPos);
        if (IsTabVisible(AllianceActionEnum.Milestone)) moMilestoneWidget.SetData(resetPos);
    }

    void ShowRank()
    {
        const RankType alliances = RankTypeUnionMobilize;
        var own = RankNewMgr.I.GetSelfRank(alliances);
        bool hasPlace = own != null && MobilizeRankWidget.HasRank(own, alliances);
        rankText.Value = LocalizationMgr.Format("Alliance_Challenge_Rank_Text", hasPlace ? $"{own!.place}" : "-");
    }

    void ShowDot(AllianceActionEnum tab, bool isShown) => tabs.Children[(int)tab - 1].Child("Red").Active = isShown;

    static void OpenSwapSelection() => AllianceMobilizeMgr.I.OpenSelectPopWin(new UIAllianceMobilizePopData
    {
        title = LocalizationMgr.Get("Alliance_Challenge_Refresh_Title"),
        desc1 = LocalizationMgr.Get("Alliance_Challenge_Refresh_Text1"),
        desc2 = LocalizationMgr.Get("Alliance_Challenge_Refresh_Text2"),
        desc3 = LocalizationMgr.Format("Alliance_Challenge_Questtime_Text", Tasks?.GetNowQuestCount()),
        toggleData = AllianceMobilizeMgr.I.toggleData,
        cost = new VMData(ConfigID.VM_Diamond, MetaConfig.Mobilization_Quests_Refresh_Gems),
        clickTipCallBack = () => UIActivityRules.Explain("Alliance_Challenge_Refresh_Title", "Alliance_Challenge_Refresh_Tips"),
        clickCostCallBack = Swap,
    });

    static void Swap(List<ToggleItemData> qualities) => AllianceMobilizeMgr.I.MobilizeQuestRandomReq(
        [.. qualities.Where(quality => !quality.isSelect && quality.count > 0).Select(quality => quality.index)]);
}
