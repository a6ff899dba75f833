namespace UI;

[Later("Hero")]
public sealed class UIHero_Upgrade_RecruitHero : HistoricPopupLayer;

[Later("Hero")]
public sealed class UIHero_Upgrade_RecruitHeroData : PopupData
{
    public bool isGoToHero;
}
