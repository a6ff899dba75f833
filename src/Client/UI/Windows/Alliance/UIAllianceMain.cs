namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceMain : BasePopup;

public sealed class UIAllianceMainData : PopupData
{
    /// <summary>1 shows the members.</summary>
    public int CurMenu;
}
