namespace UI;

[Later("Map")]
[OverTab(TRAIN, WORLD, Until = Until.TabClicked)]
public sealed class UIPlayerCityBuff : BasePopup;
