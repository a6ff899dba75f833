using Game.Data;
using UI.Utils;

namespace UI;

// After the last level: some technologies can still be refined.
public sealed partial class UIBuildingTechLevelUp
{
    const string LappingKey = "Unlock_Comminution";

    [PopupField("Root/tc/max")] SceneObject m_ObjLevelMax;
    [PopupField("Root/tc/Fine_grinding")] SceneObject m_Lapping;
    [PopupField("Root/tc/Fine_grinding/Unmet")] SceneObject m_ObjUnmet;
    [PopupField("Root/tc/Fine_grinding/Unmet/tltle/lab")] Text m_LabLappingProcess;
    [PopupField("Root/tc/Fine_grinding/Unmet/buff")] Text m_LabLappingBuff;
    [PopupField("Root/tc/Fine_grinding/Unmet/button1")] SceneObject m_ObjBtnGoToLapping;
    [PopupField("Root/tc/Fine_grinding/Unmet/Des")] Text m_ObjLabGoToLappingDes;
    [PopupField("Root/tc/Fine_grinding/Max")] SceneObject m_ObjMax;
    [PopupField("Root/tc/Fine_grinding/Max/buff")] Text m_LabMaxBuff;

    /// <summary>There is room for one bonus: the last of the row.</summary>
    static string LappingBonus(CR8TechLapping row)
    {
        if (row.AddBuffProperty is not [.., var id]) return "";

        int last = row.AddBuffProperty.Count - 1;
        string sign = row.BuffShow.ElementAtOrDefault(last) is { } key and not "0" ? LocalizationMgr.Get(key) : "";
        return $"{Research.PropertyName(id)} {UIHelper.Colored(sign + Research.ValueText(id, row.AddBuffPropertyValue[last]), "good")}";
    }

    void UpdateLapping()
    {
        var row = CurrentStep == Step.Last ? CH<CR8TechLapping>.I(m_CurTechTypeID) : null;
        m_ObjLevelMax.Active = CurrentStep == Step.Last && row == null;
        m_Lapping.Active = row != null;
        if (row == null) return;

        bool isOpen = MenuOepnUtils.CheckFuncOpenState(LappingKey);
        int done = GameData.I.TechLapping.GetTaskCompleteNum(m_CurTechTypeID);
        string era = UIEra.GetEraName(MenuOepnUtils.GetFuncOpenChapterId(LappingKey));
        m_ObjMax.Active = Tech.IsLapping;
        m_ObjUnmet.Active = !Tech.IsLapping;
        m_LabMaxBuff.Value = m_LabLappingBuff.Value = LappingBonus(row);
        m_LabLappingProcess.Value = LocalizationMgr.Format("Tech_Lapping_3", done, TechLappingData.MAX_TASK);
        m_ObjBtnGoToLapping.Active = isOpen;
        m_ObjLabGoToLappingDes.SceneObject.Active = !isOpen;
        m_ObjLabGoToLappingDes.Value = LocalizationMgr.Format("Arena_Unlock_Conditions_1", era);
    }

    void GoToLapping()
    {
        if (MenuOepnUtils.CheckFuncOpenState(LappingKey, isShowFalseTips: true))
            PopupManager.I.ShowDialog<UITchLappingTask>(new UITchLappingTask.CreateData { TechTypeID = m_CurTechTypeID });
    }
}
