namespace UI;

[Later("Hero")]
public sealed class UIHeroRebornSucc : HistoricPopup;

public sealed class UIHeroRebornSuccData : PopupData
{
    public cspb.HeroData? servHeroData;
}
