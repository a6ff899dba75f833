namespace UI;

[Later("Shop")]
[OverTab(HERO)]
public sealed class UITreasurePop : BasePopup;
