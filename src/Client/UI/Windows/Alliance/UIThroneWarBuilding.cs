namespace UI;

[Later("Alliance")]
public sealed class UIThroneWarBuilding : HistoricPopup;
