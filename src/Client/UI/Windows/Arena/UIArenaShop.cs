namespace UI;

[Later("Arena")]
public sealed class UIArenaShop : HistoricPopupLayer;
