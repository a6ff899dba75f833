namespace UI;

/// <summary>A row in a damage ranking.</summary>
static class DamageRow
{
    public static void Fill(SceneObject row, RankItem entry, int place)
    {
        new RankSign(row.Child("RankIcon"), row.Get<Text>("RankText")).Show(place, $"{place}");
        row.Child("Self").Active = entry.ID == LPlayer.I.PlayerID;
        row.Get<Text>("Name").Value = UIHelper.PlainName(RankNewMgr.GetPlayerName(entry));
        row.Get<Text>("Attack/Num").Value = $"{entry.score}";
        RankNewMgr.ShowAvatar(new PlayerIconWidget(row.Child("Head_q5")), entry);

        string alliance = RankNewMgr.GetAllianceName(entry) ?? "";
        var flag = row.Child("IconAllianceSymbol_q5");
        row.Get<Text>("Alliance_name").Value = UIHelper.PlainName(alliance);
        flag.Active = alliance != "";
        if (flag.Active) UIHelper.SetAllianceFlag(flag, RankNewMgr.GetAllianceFlag(entry));
    }
}
