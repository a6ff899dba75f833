namespace UI;

[Later("Hero")]
public sealed class UIHeroSymbiontTips : HistoricPopup;

public sealed class UIHeroSymbiontTipsData : PopupData
{
    public long heroUniqueId;
}
