namespace UI;

/// <summary>All who have worn down a guard, best first, under what is left of it.</summary>
public abstract class DamageRanking() : ListPopup<RankItem>("Root/RankList", "Root/Nobody")
{
    [PopupField("Root/Top/name")] protected Text guardName;
    [PopupField("Root/Top/head_di")] protected SceneObject guardLevel;
    [PopupField("Root/Top/Slider")] protected SceneObject guardPower;

    public override bool PopBackEnabled => true;

    protected override void Fill(SceneObject row, RankItem entry, int place) => DamageRow.Fill(row, entry, place);

    protected void ShowGuard(string name, int level, long power, int fullPower)
    {
        guardName.Value = name;
        guardLevel.Get<Text>("level").Value = $"Lv.{level}";
        guardPower.Get<Slider>("ExpSlider").Value = fullPower > 0 ? (float)power / fullPower : 0;
        guardPower.Get<Text>("Group/possess").Value = $"{fullPower}";
        guardPower.Get<Text>("Group/reduce").Value = power < fullPower ? $"(-{fullPower - power})" : "";
    }
}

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
