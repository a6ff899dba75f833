namespace UI;

[Later("Alliance")]
public sealed class UIAllianceMessageBoard : BasePopup;
