namespace UI;

/// <summary>What the altars on the alliance's land bring, and the button that collects it.</summary>
public sealed class AltarPanel
{
    const int Kinds = 5;

    readonly SceneObject root, red;

    public AltarPanel(SceneObject root, SceneObject red)
    {
        this.root = root;
        this.red = red;
        root.Child("BG/Button/CollectBtn").OnClick(
            LAllianceAltar.I.ReqUnionAltarCollect,
            unless: () => LAllianceAltar.I.CanCollect ? null : $"{ErrCodeBuildingResGatherFailed}");
        Show();
    }

    public void Show()
    {
        var altars = LAllianceAltar.I;
        for (int kind = 0; kind < Kinds; kind++)
        {
            int id = ClientAltarInfo.MarchAltar + kind;
            int count = altars.Altars.GetValueOrDefault(id);
            if (CH<CUnionWarBuilding>.I(id) is not { } row) continue;

            var item = root.Child($"BG/Item{kind + 1}/Item");
            string gain = row.Property is [var bonus, ..] ? $"{BonusOf(bonus) * count:0.#}%" : UIStringUtils.ExchangeValue(StoredAt(id));
            item.Get<Text>("CountTxt").Value = $"{count}";
            item.Get<Text>("EffectTxt").Value = row.Property is [] ? gain : $"+{gain}";
            item.OnClick(() =>
            {
                string explanation = $"{LocalizationMgr.Format(row.Tips, gain)}\n{LocalizationMgr.Get(row.Desc)}";
                UIBubbleTipsMgr.I.ShowTip(LocalizationMgr.Get(row.Name), explanation, 0, item.Transform);
            });
        }
        ShowButton();
    }

    /// <summary>The dot says that something can be collected. This changes with time alone.</summary>
    public void ShowButton() => red.Active = LAllianceAltar.I.CanCollect;

    static float BonusOf(int id) =>
        CH<CUnionWarBuildingProperty>.I(id) is { } bonus ? PlayerBuffHelper.GetRealPropValue(bonus.BuffPropertyId, bonus.Value) * 100 : 0;

    static long StoredAt(int altar)
    {
        string kind = altar == ClientAltarInfo.GoldAltar ? AssetType.Vm : AssetType.Item;
        return LAllianceAltar.I.Assets.Where(asset => asset.typ == kind).Sum(asset => asset.val);
    }
}
