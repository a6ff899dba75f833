namespace UI;

[Later("Mail")]
[OverTab(ALLIANCE)]
public sealed class UIMail : BasePopup;
