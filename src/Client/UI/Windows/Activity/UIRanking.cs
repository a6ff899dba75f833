namespace UI;

[Later("Activity")]
public sealed class UIRanking : BasePopup;
