namespace UI;

public sealed class UIAllianceMessageBoardData : PopupData
{
    /// <summary>The alliance to whom the board belongs.</summary>
    public long unionId;
}

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceMessageBoard : BasePopup;
