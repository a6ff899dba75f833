namespace UI;

[Later("Hero")]
public sealed class UIHeroRebornSkillLvUp : HistoricPopup;

public sealed class UIHeroRebornSkillLvUpData : PopupData
{
    public HeroData? virtualHeroData;
}
