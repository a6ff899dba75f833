namespace UI;

[Later("Map")]
[OverTab(WORLD)]
public sealed class UIGatherPop : BasePopup;

public static class UIGatherHelper
{
    public static void ShowUIGather(long entityId) => PopupManager.I.ShowPanel<UIGatherPop>();
}
