namespace UI;

[Later("Arena")]
public sealed class UIArenaMain : HistoricPopupLayer;
