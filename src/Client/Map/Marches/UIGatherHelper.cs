namespace UI;

/// <summary>Opens the window for gathering at a resource point, if the player has unlocked it.</summary>
public static class UIGatherHelper
{
    /// <summary>If the player hasn't unlocked gathering at this resource point yet, tells them how.</summary>
    /// <returns>True if gathering isn't possible.</returns>
    public static bool ShowGathterTip(long entityId)
    {
        if (LGatherInfo.I.GetGatherableNpc(entityId) is not { } point) return true;
        if (CH<CUnlockConfig>.I(point.UnlockTech) is not { } rule) return false;
        if (MenuOepnUtils.CheckFuncCfgOpenState(rule, isShowFalseTips: false, isFirst: false)) return false;

        if (!string.IsNullOrEmpty(rule.Tips))
            UIHelper.PopTips(LocalizationMgr.Format(rule.Tips, TaskGameData.GetEraName((int)rule.ChapterId)));
        return true;
    }

    public static void ShowUIGather(long entityId)
    {
        if (!ShowGathterTip(entityId))
            PopupManager.I.ShowPanel<UIGatherPop>(new HistoricMovingPopupData { EntityId = entityId });
    }
}
