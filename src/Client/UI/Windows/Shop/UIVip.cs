namespace UI;

[Later("Shop")]
[Popup(Level = UIWidgetType.WT_Layer)]
public sealed class UIVip : HistoricPopupLayer;

[Later("Shop")]
public sealed class UIVipData : PopupData
{
    public int gotoVipLv;
}

[Later("Shop")]
public sealed class UIVipStore : HistoricPopupLayer;
