namespace UI;

[Later("Map")]
public sealed class UIInvestigationResults : BasePopup;
