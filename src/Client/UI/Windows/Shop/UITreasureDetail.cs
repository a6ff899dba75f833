namespace UI;

[Later("Shop")]
[OverTab(HERO)]
public sealed class UITreasureDetail : BasePopup;

public sealed class UITreasureDetailData : PopupData
{
    public List<TreasureDetailData> detailDatas = [];
    public TreasureTypeEnum openTab;
}
