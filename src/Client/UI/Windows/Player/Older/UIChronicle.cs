namespace UI;

/// <summary>Older list of the chronicle's chapters.</summary>
[Popup("KingdomOfChronicle/UIKingdomOfChronicle", Level = UIWidgetType.WT_Layer)]
public sealed class UIChronicle : BasePopupLayer
{
    [PopupField("Root/ScrollView")] SkelnLoopListView loopListView;

    /// <summary>True until the list is filled after opening, when it scrolls to the chapter that currently matters to the player.</summary>
    bool isOpening;

    protected override void OnOpenStart()
    {
        isOpening = true;
        SetData();
    }

    [PopupEvent(TEventType.GetServerHistoryAck)]
    [PopupEvent(TEventType.GetServerHistoryRewardAck)]
    void SetData()
    {
        var chapters = ChronicleGameData.I.GetShowData();
        loopListView.SetRows(chapters, root => new ChronicleItemWidget(root), (row, chapter) => row.SetData(chapter));

        int place = InitialIndex(chapters);
        if (isOpening && place >= 0) loopListView.MovePanelToItemIndex(place);
        isOpening = false;
    }

    static int InitialIndex(List<ChronicleDatas> chapters)
    {
        int claimable = chapters.FindIndex(chapter => chapter.status == ChronicleStatusEnum.CanGet);
        return claimable >= 0 ? claimable : chapters.FindLastIndex(chapter => chapter.status == ChronicleStatusEnum.Going);
    }
}

/// <summary>A chapter, with its goal, progress and rewards, and the currently possible action.</summary>
public sealed class ChronicleItemWidget(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Types of chapters, by who receives their rewards.</summary>
    const int AllianceReward = 2, FirstPlayerReward = 3;

    const int RefreshDelay = 10;

    [PopupField("Item/Title")] Text titleText;
    [PopupField("Item/Desc")] Text descText;
    [PopupField("Item/Reward/Title")] Text rewardText;
    [PopupField("Item/Reward/Title/TipBtn")] SceneObject tipBtn;
    [PopupField("Item/Reward/ScrollView")] ItemScrollWidget rewardWidget;
    [PopupField("Item/ExpSlider")] SliderBarWidget barWidget;
    [PopupField("Item/ViewList")] SceneObject viewBtn;
    [PopupField("Item/RightButtom/Failed")] SceneObject failedMark;
    [PopupField("Item/RightButtom/Achieved")] DoubleTextWidget achievedLabel;
    [PopupField("Item/RightButtom/Button")] SceneObject getBtn;
    [PopupField("Item/RightButtom/Time")] TimeTextWidget timeLabel;
    [PopupField("Item/RightButtom/Show")] TextWidget noteLabel;
    [PopupField("Item")] PopupUICompConfigurator uiComp;
    [PopupField("Item/ExpSlider")] PopupUICompConfigurator barComp;
    [PopupField("Item/Reward")] PopupUICompConfigurator rewardComp;

    public void SetData(ChronicleDatas data)
    {
        if (data.cfg is not { } row) return;

        titleText.Value = LocalizationMgr.Get(row.Name);
        descText.Value = LocalizationMgr.Format(row.Des, row.Count, row.Params);
        barWidget.SetData(data.processValue, $"{Math.Min(data.process, data.target)}/{data.target}");
        ShowPrizes(data, row);
        ShowState(data, row);
    }

    public override void Clear() => timeLabel.Clear();

    void ShowPrizes(ChronicleDatas data, CChronicle row)
    {
        bool saysForWhom = row.CollectionType is >= 1 and <= FirstPlayerReward;
        rewardText.Value = saysForWhom ? LocalizationMgr.Get($"chronicle_txt_{row.CollectionType + 1}") : "";
        tipBtn.Active = row.CollectionType == FirstPlayerReward;
        tipBtn.OnClick(() => ShowPrizesByRank(row));

        bool shines = data.status == ChronicleStatusEnum.CanGet
            || data is { taskStatus: TaskChronicleStateEnum.Achieve, status: ChronicleStatusEnum.LevelNotEnough };
        if (ChronicleGameData.I.GetFirstRankReward(row.RewardId) is { } best)
            rewardWidget.SetData(best.cfgRewards, showEffect: shines, count: best.originRewardCount);
    }

    void ShowState(ChronicleDatas data, CChronicle row)
    {
        bool hasBegun = data.status != ChronicleStatusEnum.None;
        bool isMissed = data is { status: ChronicleStatusEnum.Fail, taskStatus: not TaskChronicleStateEnum.Achieve };
        uiComp.SetImageGray(!hasBegun);
        if (hasBegun)
        {
            barComp.SetImageGray(isMissed);
            rewardComp.SetImageGray(isMissed);
        }

        string titleKey = isMissed ? "chronicle_txt_7" : "chronicle_txt_5";
        viewBtn.Active = hasBegun && row.ViewDes != "";
        viewBtn.OnClick(() => ChronicleMgr.I.GetServerHistoryRankReq(data, LocalizationMgr.Get(titleKey)));

        ShowNoteOrButton(data, row);
        ShowTime(data);
    }

    void ShowNoteOrButton(ChronicleDatas data, CChronicle row)
    {
        string? note = NoteKeyOf(data, row);
        noteLabel.rootObj!.Active = note != null;
        noteLabel.SetData(note == null ? "" : LocalizationMgr.Get(note));

        failedMark.Active = data.status == ChronicleStatusEnum.Fail && note == null;
        achievedLabel.rootObj!.Active = data.status == ChronicleStatusEnum.HasGet;
        achievedLabel.SetData(LocalizationMgr.Get("chronicle_txt_8"), UIHelper.GetDaysTime(data.finishTime, needYear: true));
        getBtn.Active = data.status is ChronicleStatusEnum.CanGet or ChronicleStatusEnum.LevelNotEnough;
        getBtn.OnClick(() => Claim(data, row));
    }

    /// <summary>Text key of a note about the chapter's state; null for none.</summary>
    static string? NoteKeyOf(ChronicleDatas data, CChronicle row) => data switch
    {
        { status: ChronicleStatusEnum.None } => "chronicle_txt_12",
        { status: ChronicleStatusEnum.Going, lastTime: < 1 } => "chronicle_txt_13",
        { status: ChronicleStatusEnum.Fail } when row.CollectionType == AllianceReward => "chronicle_txt_14",
        _ => null,
    };

    void ShowTime(ChronicleDatas data)
    {
        bool isRunning = data is { status: ChronicleStatusEnum.Going, lastTime: > 0 };
        timeLabel.rootObj!.Active = isRunning;
        timeLabel.Clear();
        if (isRunning) timeLabel.SetData(GameTime.Time + data.lastTime, callBack: _ => NTimer.CountDown(RefreshDelay, RequestHistory));

        static void RequestHistory() => ChronicleMgr.I.GetServerHistoryReq(showPanel: false);
    }

    static void Claim(ChronicleDatas data, CChronicle row)
    {
        if (data.status == ChronicleStatusEnum.LevelNotEnough)
            UIHelper.PopTips(LocalizationMgr.Format("chronicle_txt_17", row.CollectionLimit));
        else
            ChronicleMgr.I.GetServerHistoryRewardReq(data);
    }

    static void ShowPrizesByRank(CChronicle row)
    {
        if (ChronicleGameData.I.GetRewardsByGroupId(row.RewardId) is { Count: > 0 } bands)
        {
            PopupManager.I.ShowPanel<UIRewardPop>(
                new UIRewardPopData { title = LocalizationMgr.Get("chronicle_txt_16"), rewardsDatas = bands });
        }
    }
}

/// <summary>A label that consists of two texts.</summary>
public sealed class DoubleTextWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("LeftText")] Text left;
    [PopupField("RightText")] Text right;

    public void SetData(string leftTitle, string rightTitle)
    {
        left.Value = leftTitle;
        right.Value = rightTitle;
    }
}
