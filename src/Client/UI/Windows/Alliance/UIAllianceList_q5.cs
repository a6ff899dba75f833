namespace UI;

[Later("Alliance")]
public sealed class UIAllianceList_q5 : BasePopup;
