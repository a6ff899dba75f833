namespace UI;

// Refining, which is possible for some technologies after the last level.
public sealed partial class UIBuildingTechLevelUp
{
    const string LappingKey = "Unlock_Comminution";

    [PopupField("Root/tc/max")] SceneObject objLevelMax;
    [PopupField("Root/tc/Fine_grinding")] SceneObject lapping;
    [PopupField("Root/tc/Fine_grinding/Unmet")] SceneObject objUnmet;
    [PopupField("Root/tc/Fine_grinding/Unmet/tltle/lab")] Text labLappingProcess;
    [PopupField("Root/tc/Fine_grinding/Unmet/buff")] Text labLappingBuff;
    [PopupField("Root/tc/Fine_grinding/Unmet/button1")] SceneObject objBtnGoToLapping;
    [PopupField("Root/tc/Fine_grinding/Unmet/Des")] Text objLabGoToLappingDes;
    [PopupField("Root/tc/Fine_grinding/Max")] SceneObject objMax;
    [PopupField("Root/tc/Fine_grinding/Max/buff")] Text labMaxBuff;

    void UpdateLapping()
    {
        var row = CurrentStep == Step.Last ? CH<CR8TechLapping>.I(curTechTypeID) : null;
        objLevelMax.Active = CurrentStep == Step.Last && row == null;
        lapping.Active = row != null;
        if (row == null) return;

        string bonus = Refinement.LastBonusText(row);
        objMax.Active = Tech.IsLapping;
        labMaxBuff.Value = bonus;

        int done = TechLappingData.I.GetTaskCompleteNum(curTechTypeID);
        objUnmet.Active = !Tech.IsLapping;
        labLappingBuff.Value = bonus;
        labLappingProcess.Value = LocalizationMgr.Format("Tech_Lapping_3", done, TechLappingData.MAX_TASK);

        bool isOpen = MenuOepnUtils.CheckFuncOpenState(LappingKey);
        string era = TaskGameData.GetEraName(MenuOepnUtils.GetFuncOpenChapterId(LappingKey));
        objBtnGoToLapping.Active = isOpen;
        objLabGoToLappingDes.SceneObject.Active = !isOpen;
        objLabGoToLappingDes.Value = LocalizationMgr.Format("Arena_Unlock_Conditions_1", era);
    }

    void GoToLapping()
    {
        if (MenuOepnUtils.CheckFuncOpenState(LappingKey, isShowFalseTips: true))
            PopupManager.I.ShowDialog<UITchLappingTask>(new UITchLappingTask.CreateData { TechTypeID = curTechTypeID });
    }
}
