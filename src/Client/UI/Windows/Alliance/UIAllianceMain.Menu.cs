namespace UI;

// The menu beside the alliance's card.
public sealed partial class UIAllianceMain
{
    void BindMenu()
    {
        menu.Child("Icon1").OnClick(AllianceNavigation.OpenSettings);
        menu.Child("Icon2").OnClick(ShowOtherAlliances);
        menu.Child("Icon3").OnClick(ShowRequests, unless: () => RequestsRefusal);
        menu.Child("Icon4").OnClick(AllianceNavigation.OpenRallies, unless: () => MenuOepnUtils.RallyLockReason);
        menu.Child("Icon5").OnClick(AllianceExit.Confirm);
    }

    static void ShowOtherAlliances() =>
        PopupManager.I.ShowPanel<UIAllianceListPop_q5>(new UIAllianceListPopArgs_q5 { status = UIAllianceListPopStatus_q5.View });
}
