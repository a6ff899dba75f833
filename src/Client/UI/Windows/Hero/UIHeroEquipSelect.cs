namespace UI;

[Later("Hero")]
public sealed class UIHeroEquipSelect : HistoricPopup;

public sealed class UIHeroEquipSelectData : PopupData
{
    public long heroId;
    public int partId;
}
