namespace UI;

[Later("Activity")]
public sealed class UIActivityRules : BasePopup;
