namespace UI;

[Later("Alliance")]
public sealed class UIAllianceListPop_q5 : BasePopup;
