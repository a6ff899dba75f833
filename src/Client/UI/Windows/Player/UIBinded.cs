namespace UI;

[Later("Settings")]
public sealed class UIBinded : HistoricPopup;
