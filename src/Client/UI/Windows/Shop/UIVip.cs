namespace UI;

[Later("Shop")]
public sealed class UIVip : HistoricPopupLayer;

[Later("Shop")]
public sealed class UIVipData : PopupData
{
    public int gotoVipLv;
}
