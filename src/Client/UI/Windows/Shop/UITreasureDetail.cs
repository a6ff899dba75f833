namespace UI;

[Later("Shop")]
public sealed class UITreasureDetail : BasePopup;
