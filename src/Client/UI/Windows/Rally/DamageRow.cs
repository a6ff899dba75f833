namespace UI;

/// <summary>A place in a ranking of damage.</summary>
static class DamageRow
{
    public static void Fill(SceneObject row, RankItem entry, int place)
    {
        new PlaceSign(row.Child("RankIcon"), row.Get<Text>("RankText")).Show(place, $"{place}");
        row.Child("Self").Active = entry.ID == LPlayer.I.PlayerID;
        row.Get<Text>("Name").Value = UIHelper.PlainName(RankNewMgr.GetPlayerName(entry));
        row.Get<Text>("Alliance_name").Value = UIHelper.PlainName(RankNewMgr.GetAllianceName(entry));
        row.Get<Text>("Attack/Num").Value = $"{entry.score}";
        UIHelper.SetAllianceFlag(row.Child("IconAllianceSymbol_q5"), RankNewMgr.GetAllianceFlag(entry));
        RankNewMgr.ShowHead(new PlayerIconWidget(row.Child("Head_q5")), entry);
    }
}
