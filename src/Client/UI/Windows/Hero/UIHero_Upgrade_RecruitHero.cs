namespace UI;

[Later("Hero")]
[Popup(Level = UIWidgetType.WT_Layer)]
public sealed class UIHero_Upgrade_RecruitHero : HistoricPopupLayer;

[Later("Hero")]
public sealed class UIHero_Upgrade_RecruitHeroData : PopupData
{
    public bool isGoToHero;
}
