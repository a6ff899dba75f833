namespace UI;

[Later("Alliance")]
public sealed class UIAllianceReview : BasePopup;
