namespace UI;

[Later("Shop")]
public sealed class UIBuyGoldPop : HistoricPopup;
