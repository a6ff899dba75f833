namespace UI;

[Later("Hero")]
public sealed class UIDragon : HistoricPopupLayer;
