namespace UI;

[Later("Alliance")]
public sealed class UIAllianceGift : HistoricPopupLayer;
