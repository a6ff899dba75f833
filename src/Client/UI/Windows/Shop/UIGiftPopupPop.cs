namespace UI;

[Later("Shop")]
public sealed class UIGiftPopupPop : BasePopup;
