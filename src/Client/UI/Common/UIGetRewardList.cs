namespace UI;

[Later("Widgets")]
public sealed class UIGetRewardList : HistoricPopup;

public sealed class UIGetRewardListData : PopupData;
