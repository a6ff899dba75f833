namespace UI;

[Later("Mail")]
public sealed class UIMail : BasePopup;
