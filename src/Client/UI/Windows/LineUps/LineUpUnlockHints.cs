namespace UI;

/// <summary>Explains how to unlock further line-ups.</summary>
sealed class LineUpUnlockHints(SceneObject root) : UIWidgetBase(root)
{
    const int FirstHintRow = 10030, Ways = 3;

    [PopupField("List")] SceneObject list;

    public void Refresh() => UIHelper.FillList(list, Ways, (row, place) =>
    {
        var config = CH<CConstConfig>.I(FirstHintRow + place);
        row.Get<Text>("Text").Value = LocalizationMgr.Get(config?.Comment) ?? "";
        row.Child("Button").Active = config?.Quintuple is [_, ..];
        row.Child("Button").OnClick(GoToMap);
    });

    static void GoToMap()
    {
        UIMainPopup.I?.OnHideOperation();
        WndMgr.Hide<UICreateLineUp>();
        UIMainPopup.I?.OnChangeClick();
    }
}
