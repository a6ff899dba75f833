namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceMessageBoard : BasePopup;

public sealed class UIAllianceMessageBoardData : PopupData
{
    public long unionId;
}
