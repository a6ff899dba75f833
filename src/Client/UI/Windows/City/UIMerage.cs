namespace UI;

[Later("City")]
[OverTab(TRAIN)]
public sealed class UIMerage : BasePopup;
