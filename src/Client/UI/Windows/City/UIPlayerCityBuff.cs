namespace UI;

[Later("City")]
public sealed class UIPlayerCityBuff : HistoricPopup;
