namespace UI;

[Later("Alliance")]
public sealed class UIAllianceInvite : BasePopup;
