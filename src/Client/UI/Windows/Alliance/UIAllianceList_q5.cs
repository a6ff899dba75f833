namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceList_q5 : BasePopup;
