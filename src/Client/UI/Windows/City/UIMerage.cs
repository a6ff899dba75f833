namespace UI;

[Later("City")]
public sealed class UIMerage : BasePopup;
