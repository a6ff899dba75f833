namespace UI;

/// <summary>Lets the player gather at a point of the map, if that is open to him.</summary>
public static class UIGatherHelper
{
    /// <summary>Says so if gathering at a point isn't open to the player yet.</summary>
    /// <returns>True when nobody can be sent there.</returns>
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
