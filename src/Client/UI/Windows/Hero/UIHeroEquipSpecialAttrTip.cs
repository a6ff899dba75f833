namespace UI;

[Later("Hero")]
public sealed class UIHeroEquipSpecialAttrTip : HistoricPopup;

public sealed class UIHeroEquipSpecialAttrTipData : PopupData
{
    public int partId;
    public Vector3 pos;
}
