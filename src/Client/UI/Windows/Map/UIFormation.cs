namespace UI;

[Later("Map")]
public sealed class UIFormation : BasePopup;
