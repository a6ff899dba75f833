namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceListPop_q5 : BasePopup;
