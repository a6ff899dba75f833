namespace UI;

[Later("Heroes")]
public sealed class HeroShowView : BasePopup;
