namespace UI;

/// <summary>Leaves the alliance. For the leader, disbands it or cancels the disbanding.</summary>
static class AllianceExit
{
    /// <summary>Text keys of the action's name in the member list and at the alliance's home, and of the confirmation question.</summary>
    public static (string Name, string NameAtHome, string Question) Texts
    {
        get
        {
            if (!LAllianceMgr.I.IsUnionLeader()) return ("UNION_manage_quit", "Update_Dynamic_Btn_Quit", "UNION_affirm_quit");

            return LAllianceMgr.I.IsDisbanding
                ? ("UNION_manage_keep", "UNION_manage_keep", "UNION_affirm_keep")
                : ("UNION_manage_dissolve", "Union_Disband_Btn_Cap", "UNION_affirm_dissolve");
        }
    }

    /// <summary>Asks for confirmation before leaving. The question warns a king that they will also lose the throne.</summary>
    public static void Confirm()
    {
        string question = LocalizationMgr.Get(Texts.Question);
        bool isKing = ThroneWarGameData.I.ThroneWarCityInfo is { IsThroneWarKing: true, IsSlefAllianceOccupy: true };
        if (isKing && !LAllianceMgr.I.IsDisbanding) question += $"\n{LocalizationMgr.Get("UNION_affirm_throne")}";

        Action leave = LAllianceMgr.I.IsUnionLeader() ? LAllianceMgr.I.DisbandUnionReq : LAllianceMgr.I.QuitUnionReq;
        UIMsgBox.Warn(LocalizationMgr.Get(Texts.Name), question, leave, EMsgBoxType.two);
    }
}
