namespace UI;

[Later("Hero")]
public sealed class UIHeroSymbiontMainRemove : HistoricPopup;

public sealed class UIHeroSymbiontMainRemoveData : PopupData
{
    public long heroUniqueId;
}
