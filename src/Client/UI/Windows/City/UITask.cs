namespace UI;

[Later("City")]
[OverTab(ALLIANCE)]
public sealed class UITask : BasePopup;
