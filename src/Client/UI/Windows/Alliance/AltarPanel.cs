namespace UI;

/// <summary>Yields of the altars in the alliance's territory, with a button to collect them.</summary>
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
        for (int kind = 0; kind < Kinds; kind++)
        {
            if (CH<CUnionWarBuilding>.I(ClientAltarInfo.MarchAltar + kind) is { } row)
                ShowKind(root.Child($"BG/Item{kind + 1}/Item"), row);
        }

        ShowButton();
    }

    /// <summary>Shows a red dot if something can be collected. This can change merely because time passes.</summary>
    public void ShowButton() => red.Active = LAllianceAltar.I.CanCollect;

    /// <summary>Shows the number of altars of one kind and their yield: a bonus or a gathered amount.</summary>
    static void ShowKind(SceneObject item, CUnionWarBuilding row)
    {
        int count = LAllianceAltar.I.Altars.GetValueOrDefault(row.Id);
        bool isBonus = row.Property is not [];
        string gain = isBonus ? BonusText(row.Property[0], count) : UIStringUtils.ExchangeValue(StoredAt(row.Id));
        item.Get<Text>("CountTxt").Value = $"{count}";
        item.Get<Text>("EffectTxt").Value = isBonus ? $"+{gain}" : gain;
        item.OnClick(() =>
        {
            string explanation = $"{LocalizationMgr.Format(row.Tips, gain)}\n{LocalizationMgr.Get(row.Desc)}";
            UIBubbleTipsMgr.I.ShowTip(LocalizationMgr.Get(row.Name), explanation, 0, item.Transform);
        });
    }

    static string BonusText(int id, int altars)
    {
        float percent = LAllianceAltar.BonusOf(id) * altars;
        return $"{percent:0.#}%";
    }

    static long StoredAt(int altar)
    {
        string kind = altar == ClientAltarInfo.GoldAltar ? AssetType.Vm : AssetType.Item;
        return LAllianceAltar.I.Assets.Where(asset => asset.typ == kind).Sum(asset => asset.val);
    }
}
