namespace UI;

[Later("Hero")]
public sealed class UIHeroRebornDetails : HistoricPopup;

public sealed class UIHeroRebornDetailsData : PopupData
{
    public HeroData? virtualHeroData;
}
