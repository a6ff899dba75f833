namespace UI;

[Later("Board")]
public sealed class UnLockPanel : HistoricPopup;
