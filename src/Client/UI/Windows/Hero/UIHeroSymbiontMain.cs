namespace UI;

[Later("Hero")]
public sealed class UIHeroSymbiontMain : HistoricPopup;

public sealed class UIHeroSymbiontMainData : PopupData
{
    public long heroUniqueId;
}
