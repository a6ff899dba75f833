namespace UI;

// The entries beside the alliance's card.
public sealed partial class UIAllianceMain
{
    static string WayOut =>
        !LAllianceMgr.I.IsUnionLeader() ? "UNION_manage_quit"
        : IsClosing ? "UNION_manage_keep"
        : "UNION_manage_dissolve";

    /// <summary>The leader has closed the alliance, and has a day to think better of it.</summary>
    public static bool IsClosing => LAllianceMgr.I.GetUnionInfo() is { disbandTimestamp: > 0 };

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
            ("Icon5", ConfirmLeaving, null),
        ];
        foreach (var (icon, open, unless) in entries) menu.Child(icon).OnClick(open, unless);
    }

    /// <summary>A member leaves, a leader closes the alliance or keeps it open after all; both are asked first.</summary>
    public static void ConfirmLeaving()
    {
        bool isLeader = LAllianceMgr.I.IsUnionLeader();
        string question = LocalizationMgr.Get(!isLeader ? "UNION_affirm_quit" : IsClosing ? "UNION_affirm_keep" : "UNION_affirm_dissolve");
        bool isKing = ThroneWarGameData.I.ThroneWarCityInfo is { IsThroneWarKing: true, IsSlefAllianceOccupy: true };
        Ask(
            WayOut,
            isKing && !IsClosing ? $"{question}\n{LocalizationMgr.Get("UNION_affirm_throne")}" : question,
            isLeader ? LAllianceMgr.I.DisbandUnionReq : LAllianceMgr.I.QuitUnionReq);
    }

    static void Ask(string title, string question, Action confirmed) =>
        UIMsgBox.Warn(LocalizationMgr.Get(title), question, confirmed, EMsgBoxType.two);
}
