namespace UI;

/// <summary>The players who have damaged a guard, sorted by damage, below the guard's remaining power.</summary>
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
