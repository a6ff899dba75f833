namespace UI;

[Later("Player")]
public sealed class UIPlayerMain : HistoricPopupLayer;
