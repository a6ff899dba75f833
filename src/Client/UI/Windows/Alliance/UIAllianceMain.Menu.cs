namespace UI;

// The entries beside the alliance's card.
public sealed partial class UIAllianceMain
{
    /// <summary>A member can leave; a leader closes the alliance, or keeps it open after all. Both are keys of texts.</summary>
    static (string Name, string Question) WayOut
    {
        get
        {
            if (!LAllianceMgr.I.IsUnionLeader()) return ("UNION_manage_quit", "UNION_affirm_quit");

            return IsClosing
                ? ("UNION_manage_keep", "UNION_affirm_keep")
                : ("UNION_manage_dissolve", "UNION_affirm_dissolve");
        }
    }

    /// <summary>The leader has closed the alliance, and has a day to think better of it.</summary>
    public static bool IsClosing => LAllianceMgr.I.GetUnionInfo() is { disbandTimestamp: > 0 };

    void BindMenu()
    {
        menu.Child("Icon1").OnClick(ShowSettings);
        menu.Child("Icon2").OnClick(ShowOtherAlliances);
        menu.Child("Icon3").OnClick(ShowRequests, unless: () => ReasonAgainstRequests);
        menu.Child("Icon4").OnClick(AllianceHome.OpenRallies, unless: () => MenuOepnUtils.WhyNoRallies);
        menu.Child("Icon5").OnClick(ConfirmLeaving);
    }

    static void ShowSettings() =>
        PopupManager.I.ShowPanel<UIAllianceSettings>(new UIAllianceSettingArgs { status = UIAllianceSettingStatus.Modify });

    static void ShowOtherAlliances() =>
        PopupManager.I.ShowPanel<UIAllianceListPop_q5>(new UIAllianceListPopArgs_q5 { status = UIAllianceListPopStatus_q5.View });

    /// <summary>Asks the player before he takes the way out. A king who takes it also loses the throne.</summary>
    public static void ConfirmLeaving()
    {
        string question = LocalizationMgr.Get(WayOut.Question);
        bool isKing = ThroneWarGameData.I.ThroneWarCityInfo is { IsThroneWarKing: true, IsSlefAllianceOccupy: true };
        if (isKing && !IsClosing) question += $"\n{LocalizationMgr.Get("UNION_affirm_throne")}";

        Action leave = LAllianceMgr.I.IsUnionLeader() ? LAllianceMgr.I.DisbandUnionReq : LAllianceMgr.I.QuitUnionReq;
        Ask(WayOut.Name, question, leave);
    }

    static void Ask(string title, string question, Action confirmed) =>
        UIMsgBox.Warn(LocalizationMgr.Get(title), question, confirmed, EMsgBoxType.two);
}
