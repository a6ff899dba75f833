namespace UI;

[Later("Hero")]
public sealed class UIHeroMainPop : HistoricPopupLayer;

public sealed class UIHeroMainData : PopupData
{
    public long heroUniqueId;
    public ShowTabIndex tabIndex;
}

public enum ShowTabIndex { NONE, TAB_1, TAB_2, TAB_3, TAB_4 }
