namespace UI;

[Later("Alliance")]
public sealed class UIAllianceInfoPop : BasePopup;
