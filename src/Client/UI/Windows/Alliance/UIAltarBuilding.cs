namespace UI;

[Later("Alliance")]
public sealed class UIAltarBuilding : HistoricPopup;
