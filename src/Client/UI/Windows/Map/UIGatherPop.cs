namespace UI;

[Later("Map")]
[OverTab(WORLD)]
public sealed class UIGatherPop : BasePopup;
