namespace UI;

[Later("City")]
[Popup(Level = UIWidgetType.WT_Layer)]
public sealed class UIBuildingTechMain : BasePopup;
