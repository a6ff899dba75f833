namespace UI;

[Later("Activity")]
public sealed class UIActivityPassLevelRankReward : BasePopup;
