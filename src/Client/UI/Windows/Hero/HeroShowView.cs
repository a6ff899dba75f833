namespace UI;

[Later("Heroes")]
[OverTab(HERO)]
public sealed class HeroShowView : BasePopup;
