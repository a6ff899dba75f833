namespace UI;

[Later("Alliance")]
[OverTab(ALLIANCE)]
public sealed class UIAllianceInfoPop : BasePopup
{
    /// <summary>Shows an alliance of which only the id is known.</summary>
    public static void Open(long allianceId) => PopupManager.I.ShowPanel<UIAllianceInfoPop>();
}
