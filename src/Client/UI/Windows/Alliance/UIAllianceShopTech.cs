namespace UI;

[Later("Alliance")]
public sealed class UIAllianceShopTech : HistoricPopupLayer;
