namespace UI;

public sealed class UIMailBattleReportPara : UIMailDetailPara;

[Later("Reports")]
public partial class UIMailBattleReport : BasePopup;
