namespace UI;

[Later("Map")]
public sealed class UIDragonNestGuardPopup : BasePopup;
