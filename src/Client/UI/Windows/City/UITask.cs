namespace UI;

[Later("City")]
public sealed class UITask : BasePopup;
