namespace UI;

[Later("Player")]
public sealed class UIPlayerReName : HistoricPopup;
