namespace UI;

[Later("Player")]
public sealed class UIGrade : HistoricPopup;
