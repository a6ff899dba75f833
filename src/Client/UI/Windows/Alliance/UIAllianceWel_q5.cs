namespace UI;

[Later("Alliance")]
public sealed class UIAllianceWel_q5 : BasePopup;
