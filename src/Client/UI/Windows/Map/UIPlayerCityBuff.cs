namespace UI;

[Later("Map")]
public sealed class UIPlayerCityBuff : BasePopup;
