namespace UI;

[Later("Hero")]
public sealed class UIHeroEquipCompoundMain : HistoricPopupLayer;
