namespace UI;

// The entries beside the alliance's card.
public sealed partial class UIAllianceMain
{
    /// <summary>A leader who has closed the alliance can only wait, or let somebody else go on with it.</summary>
    public static string? ReasonAgainstLeaving =>
        LAllianceMgr.I.IsUnionLeader() && LAllianceMain.I.Own.disbandTimestamp > GameTime.Time ? "Union_Dismiss_Again" : null;

    static string WayOut => LAllianceMgr.I.IsUnionLeader() ? "UNION_manage_dissolve" : "UNION_manage_quit";

    void BindMenu()
    {
        (string Icon, Action Open, Func<Reason?>? Unless)[] entries =
        [
            ("Icon1",
                () => PopupManager.I.ShowPanel<UIAllianceSettings>(new UIAllianceSettingArgs { status = UIAllianceSettingStatus.Modify }),
                null),
            ("Icon2", () =>
                PopupManager.I.ShowPanel<UIAllianceListPop_q5>(new UIAllianceListPopArgs_q5 { status = UIAllianceListPopStatus_q5.View }),
                null),
            ("Icon3", ShowRequests, () => ReasonAgainstRequests),
            ("Icon4", AllianceHome.OpenRallies, () => MenuOepnUtils.WhyNoRallies),
            ("Icon5", ConfirmLeaving, () => ReasonAgainstLeaving),
        ];
        foreach (var (icon, open, unless) in entries) menu.Child(icon).OnClick(open, unless);
    }

    /// <summary>A member leaves, a leader closes the alliance; both are asked first.</summary>
    public static void ConfirmLeaving()
    {
        bool isLeader = LAllianceMgr.I.IsUnionLeader();
        Ask(
            WayOut,
            LocalizationMgr.Get(isLeader ? "UNION_affirm_dissolve" : "UNION_affirm_quit"),
            isLeader ? LAllianceMgr.I.DisbandUnionReq : LAllianceMgr.I.QuitUnionReq);
    }

    static void Ask(string title, string question, Action confirmed) =>
        UIMsgBox.Push(EMsgBoxType.two, LocalizationMgr.Get(title), question,
            new(LocalizationMgr.Get("MENU_confirm_cap"), confirmed), new(LocalizationMgr.Get("MENU_cancel_cap")), ButtonColorGroup.RedBlue);
}
