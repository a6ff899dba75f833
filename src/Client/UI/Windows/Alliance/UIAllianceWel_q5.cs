namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceWel_q5 : BasePopup;
