namespace UI;

[Later("Map")]
public sealed class UIAttackAlert : BasePopup;
