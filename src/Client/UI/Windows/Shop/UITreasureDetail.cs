namespace UI;

[Later("Shop")]
public sealed class UITreasureDetail : BasePopup;

public sealed class UITreasureDetailData : PopupData
{
    public List<TreasureDetailData> detailDatas = [];
    public TreasureTypeEnum openTab;
}
