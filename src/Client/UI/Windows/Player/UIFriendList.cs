namespace UI;

[Later("Social")]
public sealed class UIFriendList : HistoricPopup;
