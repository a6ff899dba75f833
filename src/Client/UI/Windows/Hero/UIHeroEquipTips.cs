namespace UI;

[Later("Hero")]
public sealed class UIHeroEquipTips : HistoricPopup;

public sealed class UIHeroEquipTipsData : PopupData
{
    public long heroId;
    public int equipId;
}
