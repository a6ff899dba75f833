namespace UI;

[Later("City")]
public sealed class UIEraGift : BasePopup;
