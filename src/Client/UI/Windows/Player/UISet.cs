namespace UI;

[Later("Player")]
public sealed class UISet : BasePopup;

public sealed class UISetData : PopupData;
