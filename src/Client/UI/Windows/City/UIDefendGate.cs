namespace UI;

[Later("City")]
public sealed class UIDefendGate : HistoricPopupLayer;
