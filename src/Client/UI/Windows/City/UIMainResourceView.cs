namespace UI;

[Later("City")]
public sealed class UIMainResourceView : BasePopup;
