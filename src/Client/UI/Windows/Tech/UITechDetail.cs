namespace UI;

[Later("City")]
public sealed class UITechDetail : BasePopup;
