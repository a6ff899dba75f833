namespace UI;

[Later("Alliance")]
public sealed class UIAllianceMain : BasePopup;
