namespace UI;

[Later("Shop")]
public sealed class UIChangeSkin : BasePopup;
