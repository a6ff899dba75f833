namespace UI;

[Later("City")]
public sealed class UIDragonTechDetail : BasePopup;
