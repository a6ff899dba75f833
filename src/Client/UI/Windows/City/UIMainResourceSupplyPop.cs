namespace UI;

[Later("City")]
public sealed class UIMainResourceSupplyPop : HistoricPopup;

[Later("City")]
public sealed class UIMainResourcePopData : PopupData
{
    public List<CValTypId_isi> needList = [];
    public int pageIndex;
}
