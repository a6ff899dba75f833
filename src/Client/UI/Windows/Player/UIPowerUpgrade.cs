namespace UI;

[Later("Player")]
public sealed class UIPowerUpgrade : HistoricPopup;
