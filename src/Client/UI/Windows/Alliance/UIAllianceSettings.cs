namespace UI;

[Later("Alliance")]
public sealed class UIAllianceSettings : BasePopup;
