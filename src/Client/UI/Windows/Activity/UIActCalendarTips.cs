namespace UI;

[Later("Activity")]
public sealed class UIActCalendarTips : HistoricPopup;

public sealed record UIActCalendarTipsData(
    string title, string titleDesc, bool showContent, string contentTitle, string contentDesc, string bottomDesc, bool showRewards, Vector3 pos,
    string rewardsTitle, List<TypIDVal>? rewards, bool showBtn, Action? btnCallBack);
