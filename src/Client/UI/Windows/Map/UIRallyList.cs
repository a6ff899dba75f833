namespace UI;

[Later("Rallies")]
public sealed class UIRallyList : HistoricPopupLayer;
