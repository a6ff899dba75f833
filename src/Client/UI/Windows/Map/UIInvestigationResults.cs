namespace UI;

[Later("Map")]
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIInvestigationResults : BasePopup;
