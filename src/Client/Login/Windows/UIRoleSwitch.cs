namespace UI;

[Later("Login")]
public sealed class UIRoleSwitch : HistoricPopup;
