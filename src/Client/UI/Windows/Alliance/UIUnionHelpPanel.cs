namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIUnionHelpPanel : BasePopup;
