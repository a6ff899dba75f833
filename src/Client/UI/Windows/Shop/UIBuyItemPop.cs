namespace UI;

[Later("Shop")]
public sealed class UIBuyItemPop : HistoricPopup;

public sealed class UIBuyItemPopData : PopupData
{
    public CItem? Item;
    public int NeedNum;
}
