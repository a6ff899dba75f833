namespace UI;

[Later("Map")]
public sealed class UICoordSearch : BasePopup;
