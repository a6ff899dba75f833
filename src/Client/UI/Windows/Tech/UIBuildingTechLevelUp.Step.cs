using Cfg;

namespace UI;

// The step to the next level: what stands in its way, what it costs or how far it is, and the buttons for each case.
public sealed partial class UIBuildingTechLevelUp
{
    [PopupField("Root/tc/Lock")] SceneObject m_ObjBaseLimit;
    [PopupField("Root/tc/Lock/LabDesc")] Text m_LabBaseLimit;
    [PopupField("Root/tc/LevelLimit")] SceneObject m_ObjLevelLimit;
    [PopupField("Root/tc/LevelLimit/lab")] Text m_LabLevelLimitDes;
    [PopupField("Root/tc/buy")] SceneObject m_ObjNormal;
    [PopupField("Root/tc/buy/Free")] SceneObject noCost;
    [PopupField("Root/tc/buy/Scroll_rect")] SkelnScrollRect m_Scroll_rect;
    [PopupField("Root/tc/buy/Scroll_rect/mask/Grid")] UIGrid m_CostGrid;
    [PopupField("Root/tc/time")] SceneObject m_ObjTakeUp;
    [PopupField("Root/tc/time/Slider")] Slider m_TimeSlider;
    [PopupField("Root/tc/time/Slider/Text")] Text m_LabTime;

    [PopupField("Root/tc/Normal")] SceneObject idleButtons;
    [PopupField("Root/tc/Normal/btnJumpToTech")] SceneObject m_ObjBtnJumpToBase;
    [PopupField("Root/tc/Normal/btnJumpToLevel")] SceneObject m_ObjBtnJumpToLevel;
    [PopupField("Root/tc/Normal/button5")] SceneObject m_ObjBtnGetRes;
    [PopupField("Root/tc/Normal/button1")] SceneObject m_ObjBtnLevelUp1;
    [PopupField("Root/tc/Normal/button2")] SceneObject m_ObjBtnLevelUp2;
    [PopupField("Root/tc/Normal/button2/sp_di/lab")] Text m_LabCostTime;
    [PopupField("Root/tc/Normal/button")] SceneObject m_ObjBtnFastLevelUp;
    [PopupField("Root/tc/Normal/button/sp_di/lab")] Text m_LabCost;
    [PopupField("Root/tc/TakeUp")] SceneObject runningButtons;
    [PopupField("Root/tc/TakeUp/button4/sp_di/lab")] Text m_LabBtnFastFinish;

    enum Step { NeedsCastle, Running, NeedsStage, Open, Last }

    Step CurrentStep =>
        Tech.NextRow == null ? Step.Last
        : Research.Castle.CurLevel < Tech.BaseLimitLevel ? Step.NeedsCastle
        : Tech.IsRunning ? Step.Running
        : Tech.CheckLevelLimit() ? Step.Open
        : Step.NeedsStage;

    long StudyTime => SpeedUpHelper.CatulateStudyTime(Tech.FullTime);

    int InstantPrice => SpeedUpHelper.PriceNow(Tech.Row.Costs, StudyTime);

    bool LacksResources => UIMainResourceSupplyPop.Shortfalls(Tech.Row.Costs).Any();

    static void SayConditionsAreMissing() => FloatTips.FloatKey("Build_Seat_Desc_12");

    void BindButtons()
    {
        m_ObjBtnJumpToBase.OnClick(() => JumpToTech(TechType.Castle));
        m_ObjBtnJumpToLevel.OnClick(TaskUtils.ShowChapter);
        m_ObjBtnGetRes.OnClick(OnBtnClickGetRes);
        m_ObjBtnLevelUp1.OnClick(OnBtnClickLevelUp);
        m_ObjBtnLevelUp2.OnClick(OnBtnClickLevelUp);
        m_ObjBtnFastLevelUp.OnClick(OnBtnClickFastLevelUp);
        runningButtons.Child("button3").OnClick(OnBtnClickSpeedUp);
        runningButtons.Child("button4").OnClick(() => Tech.AskToFinish());
    }

    void UpdateCond()
    {
        var (step, row) = (CurrentStep, Tech.Row);
        m_ObjBaseLimit.Active = step == Step.NeedsCastle;
        m_ObjLevelLimit.Active = step == Step.NeedsStage;
        m_ObjTakeUp.Active = step == Step.Running;
        m_ObjNormal.Active = step == Step.Open;
        m_LabBaseLimit.Value = LocalizationMgr.Format("Build_Seat_Desc_20", Tech.BaseLimitLevel);
        m_LabLevelLimitDes.Value = LocalizationMgr.Format("Build_Seat_Desc_15", row.Limit);

        m_CostGrid.Clear();
        foreach (int id in row.TechCondition) AddCondition(new(BuildingTechCondItem.Kind.Tech, ID: id));
        foreach (var cost in row.Costs) AddCondition(new(BuildingTechCondItem.Kind.Cost, ItemData: new(cost)));
        noCost.Active = m_CostGrid.MList.Count == 0;
        m_Scroll_rect.Normalized = Vector2.Zero;
    }

    void AddCondition(BuildingTechCondItem.Data condition) => m_CostGrid.AddItem<BuildingTechCondItem>().InitData(condition);

    void UpdateBtn()
    {
        var step = CurrentStep;
        bool takesTime = step == Step.Open && Tech.FullTime > 0, isInstant = step == Step.Open && !takesTime;
        runningButtons.Active = step == Step.Running;
        idleButtons.Active = step is not (Step.Running or Step.Last);
        m_ObjBtnJumpToBase.Active = step == Step.NeedsCastle;
        m_ObjBtnJumpToLevel.Active = step == Step.NeedsStage;
        m_ObjBtnGetRes.Active = isInstant && !Tech.CheckRssCond();
        m_ObjBtnLevelUp1.Active = isInstant && Tech.CheckRssCond();
        m_ObjBtnLevelUp2.Active = m_ObjBtnFastLevelUp.Active = takesTime;
        if (!takesTime) return;

        m_LabCostTime.Value = UIHelper.GetFormatTime(StudyTime);
        m_LabCost.Value = $"{InstantPrice}";
        LackColor.Show(m_LabCost, PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond) < InstantPrice);
    }

    void RefreshTime()
    {
        if (!Tech.IsRunning) return;

        Tech.ShowProgress(m_TimeSlider, m_LabTime);
        m_LabBtnFastFinish.Value = $"{SpeedUpHelper.CalcTimeCost(Tech.TimeLeft)}";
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
            SayConditionsAreMissing();
        }
    }

    void OnBtnClickFastLevelUp()
    {
        var tech = Tech;
        if (tech.MeetsConditions)
            UIHelper.CostGoldToDo(Buy, InstantPrice, openComfirmBtn: true);
        else
            SayConditionsAreMissing();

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
