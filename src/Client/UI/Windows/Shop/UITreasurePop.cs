namespace UI;

[Later("Shop")]
public sealed class UITreasurePop : BasePopup;
