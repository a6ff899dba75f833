namespace UI;

[Later("Alliance")]
public sealed class UIAllianceWarBuilding : HistoricPopup;
