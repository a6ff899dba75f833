namespace UI;

[Later("Map")]
public sealed class UIGatherPop : BasePopup;
