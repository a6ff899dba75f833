namespace UI;

[Later("Alliance")]
public sealed class UIAllianceWarTerritoryList : BasePopup;
