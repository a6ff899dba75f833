namespace UI;

[Later("Shop")]
public sealed class UIPhysicalPowerPop : HistoricPopup;
