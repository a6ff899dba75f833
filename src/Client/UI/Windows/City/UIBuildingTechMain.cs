namespace UI;

[Later("City")]
public sealed class UIBuildingTechMain : BasePopup;
