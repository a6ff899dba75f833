namespace UI;

[Later("Shop")]
public sealed class UIBuyItemPop : HistoricPopup;
