namespace UI;

[Later("City")]
public sealed class UIMainResource : HistoricPopup;
