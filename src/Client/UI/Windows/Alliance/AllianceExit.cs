namespace UI;

/// <summary>The way out of the alliance: a member leaves it; a leader closes it, or keeps it open after all.</summary>
static class AllianceExit
{
    /// <summary>The keys of what it is called in the list of members and at the alliance's home, and of the question before it.</summary>
    public static (string Name, string NameAtHome, string Question) Texts
    {
        get
        {
            if (!LAllianceMgr.I.IsUnionLeader()) return ("UNION_manage_quit", "Update_Dynamic_Btn_Quit", "UNION_affirm_quit");

            return LAllianceMgr.I.IsClosing
                ? ("UNION_manage_keep", "UNION_manage_keep", "UNION_affirm_keep")
                : ("UNION_manage_dissolve", "Union_Disband_Btn_Cap", "UNION_affirm_dissolve");
        }
    }

    /// <summary>Asks the player before he takes it. A king who does also loses the throne.</summary>
    public static void Confirm()
    {
        string question = LocalizationMgr.Get(Texts.Question);
        bool isKing = ThroneWarGameData.I.ThroneWarCityInfo is { IsThroneWarKing: true, IsSlefAllianceOccupy: true };
        if (isKing && !LAllianceMgr.I.IsClosing) question += $"\n{LocalizationMgr.Get("UNION_affirm_throne")}";

        Action leave = LAllianceMgr.I.IsUnionLeader() ? LAllianceMgr.I.DisbandUnionReq : LAllianceMgr.I.QuitUnionReq;
        UIMsgBox.Warn(LocalizationMgr.Get(Texts.Name), question, leave, EMsgBoxType.two);
    }
}
