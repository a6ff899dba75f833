namespace UI;

// The upgrade to the next level: its requirements, its price or progress, and the buttons for each state.
public sealed partial class UIBuildingTechLevelUp
{
    [PopupField("Root/tc/Lock")] SceneObject objBaseLimit;
    [PopupField("Root/tc/Lock/LabDesc")] Text labBaseLimit;
    [PopupField("Root/tc/LevelLimit")] SceneObject objLevelLimit;
    [PopupField("Root/tc/LevelLimit/lab")] Text labLevelLimitDes;
    [PopupField("Root/tc/buy")] SceneObject objNormal;
    [PopupField("Root/tc/buy/Free")] SceneObject noCost;
    [PopupField("Root/tc/buy/Scroll_rect")] SkelnScrollRect scrollRect;
    [PopupField("Root/tc/buy/Scroll_rect/mask/Grid")] UIGrid costGrid;
    [PopupField("Root/tc/time")] SceneObject objTakeUp;
    [PopupField("Root/tc/time/Slider")] Slider timeSlider;
    [PopupField("Root/tc/time/Slider/Text")] Text labTime;

    [PopupField("Root/tc/Normal")] SceneObject idleButtons;
    [PopupField("Root/tc/Normal/btnJumpToTech")] SceneObject objBtnJumpToBase;
    [PopupField("Root/tc/Normal/btnJumpToLevel")] SceneObject objBtnJumpToLevel;
    [PopupField("Root/tc/Normal/button5")] SceneObject objBtnGetRes;
    [PopupField("Root/tc/Normal/button1")] SceneObject objBtnLevelUp1;
    [PopupField("Root/tc/Normal/button2")] SceneObject objBtnLevelUp2;
    [PopupField("Root/tc/Normal/button2/sp_di/lab")] Text labCostTime;
    [PopupField("Root/tc/Normal/button")] SceneObject objBtnFastLevelUp;
    [PopupField("Root/tc/Normal/button/sp_di/lab")] Text labCost;
    [PopupField("Root/tc/TakeUp")] SceneObject runningButtons;
    [PopupField("Root/tc/TakeUp/button4/sp_di/lab")] Text labBtnFastFinish;

    enum Step { NeedsCastle, Running, NeedsStage, Open, Last }

    Step CurrentStep
    {
        get
        {
            if (Tech.NextRow == null) return Step.Last;
            if (Research.Castle.CurLevel < Tech.BaseLimitLevel) return Step.NeedsCastle;
            if (Tech.IsRunning) return Step.Running;
            return Tech.CheckLevelLimit() ? Step.Open : Step.NeedsStage;
        }
    }

    long StudyTime => SpeedUpHelper.CatulateStudyTime(Tech.FullTime);

    int InstantPrice => SpeedUpHelper.CalcTimeCost(StudyTime) + SpeedUpHelper.CalcItem(Tech.Row.UpgradeCost);

    bool LacksResources => PlayerAssetsMgr.I.Shortfalls(Tech.Row.Costs).Any();

    static void ShowUnmetConditionsTip() => FloatTips.FloatKey("Build_Seat_Desc_12");

    void BindButtons()
    {
        objBtnJumpToBase.OnClick(Research.Castle.OpenLevelUp);
        objBtnJumpToLevel.OnClick(TaskUtils.ShowChapter);
        objBtnGetRes.OnClick(OnBtnClickGetRes);
        runningButtons.Child("button3").OnClick(OnBtnClickSpeedUp);
        runningButtons.Child("button4").OnClick(() => Tech.ConfirmFinish());

        // Until the answer arrives, the window still shows the old level.
        objBtnLevelUp1.OnClick(OnBtnClickLevelUp, unless: Reason.WhilePending<ResearchCityTechAck>);
        objBtnLevelUp2.OnClick(OnBtnClickLevelUp, unless: Reason.WhilePending<ResearchCityTechAck>);
        objBtnFastLevelUp.OnClick(OnBtnClickFastLevelUp, unless: Reason.WhilePending<ResearchCityTechAck>);
    }

    void UpdateCond()
    {
        var step = CurrentStep;
        var row = Tech.Row;
        objBaseLimit.Active = step == Step.NeedsCastle;
        objLevelLimit.Active = step == Step.NeedsStage;
        objTakeUp.Active = step == Step.Running;
        objNormal.Active = step == Step.Open;
        labBaseLimit.Value = LocalizationMgr.Format("Build_Seat_Desc_20", Tech.BaseLimitLevel);
        labLevelLimitDes.Value = LocalizationMgr.Format("Build_Seat_Desc_15", row.Limit);
        ListConditions(row);
    }

    void ListConditions(CR8Tech row)
    {
        costGrid.Clear();
        foreach (int id in row.TechCondition) AddCondition(new(BuildingTechCondItem.Kind.Tech, ID: id));
        foreach (var cost in row.Costs)
            AddCondition(new(BuildingTechCondItem.Kind.Cost, ItemData: new(cost)));
        noCost.Active = costGrid.MList.Count == 0;
        scrollRect.Normalized = Vector2.Zero;
    }

    void AddCondition(BuildingTechCondItem.Data condition) => costGrid.AddItem<BuildingTechCondItem>().InitData(condition);

    void UpdateBtn()
    {
        var step = CurrentStep;
        bool takesTime = step == Step.Open && Tech.FullTime > 0;
        bool isInstant = step == Step.Open && !takesTime;
        runningButtons.Active = step == Step.Running;
        idleButtons.Active = step is not (Step.Running or Step.Last);

        objBtnJumpToBase.Active = step == Step.NeedsCastle;
        objBtnJumpToLevel.Active = step == Step.NeedsStage;
        objBtnGetRes.Active = isInstant && !Tech.CheckRssCond();
        objBtnLevelUp1.Active = isInstant && Tech.CheckRssCond();
        objBtnLevelUp2.Active = takesTime;
        objBtnFastLevelUp.Active = takesTime;
        if (!takesTime) return;

        labCostTime.Value = UIHelper.GetFormatTime(StudyTime);
        labCost.Value = $"{InstantPrice}";
        ShortageColor.Show(labCost, !PlayerAssetsMgr.I.HasDiamonds(InstantPrice));
    }

    void RefreshTime()
    {
        if (!Tech.IsRunning) return;

        Tech.ShowProgress(timeSlider, labTime);
        UIHelper.ShowTimeCost(labBtnFastFinish, Tech.TimeLeft);
    }

    void OnBtnClickLevelUp()
    {
        if (!Research.Techs.HasFreeQueue())
        {
            Close();
            Tech.OpenQueues();
        }
        else if (Tech.CanStart)
        {
            Tech.Start();
        }
        else if (LacksResources)
        {
            OnBtnClickGetRes();
        }
        else
        {
            ShowUnmetConditionsTip();
        }
    }

    void OnBtnClickFastLevelUp()
    {
        var tech = Tech;
        if (tech.MeetsConditions)
            UIHelper.CostGoldToDo(Buy, InstantPrice, openComfirmBtn: true);
        else
            ShowUnmetConditionsTip();

        void Buy(bool agreed)
        {
            if (agreed) tech.Start(autoBuy: true);
        }
    }

    void OnBtnClickGetRes()
    {
        if (LacksResources)
            PopupManager.I.ShowDialog<UIMainResourceSupplyPop>(new UIMainResourcePopData { needList = Tech.Row.Costs });
        else
            PlayerAssetsMgr.I.HaveAssetsToGO(Tech.Row.Costs);
    }

    void OnBtnClickSpeedUp()
    {
        Tech.OpenSpeedUp();
        Close();
    }
}
