namespace UI;

[Later("Shop")]
public sealed class UIShopPop : HistoricPopupLayer;
