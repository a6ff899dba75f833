using Dizi.UI;

namespace UI;

/// <summary>
/// The appearance of an item, currency, resource, soldier, hero, skin or dragon experience in cells and tips. If there is no row, the name
/// consists of type and id.
/// </summary>
public readonly record struct RewardLook(string Name, string Description, int Quality, string? Icon)
{
    /// <summary>Text of the tag on the cell, such as the amount in a pack; "" for none.</summary>
    public string Tag { get; init; } = "";

    public bool Glows { get; init; }
    public bool IsEquipment { get; init; }

    /// <summary>The hero that this is, or that the item gives; otherwise null.</summary>
    public int? HeroId { get; init; }

    /// <summary>Level of a soldier; 0 for anything else.</summary>
    public int SoldierLevel { get; init; }

    public static RewardLook Of(string type, int id) => type switch
    {
        AssetType.Item or "vi" when new ItemData(id, 0, typ: type) is { Cfg: not null } item => Of(item),
        AssetType.Vm when CH<CVm>.I(id) is { } row => new(row.Name, LocalizationMgr.Get(row.OwnDesc), UIHelper.vmQuality, row.StandardIcon),
        AssetType.Rss when CH<CRss>.I(id) is { } row => new(row.Name, row.Name, 0, $"{row.DisplayKey}"),
        ConfigID.soldierTyp when CH<CArmy>.I(id) is { } row =>
            new(LocalizationMgr.Get(row.Name), LocalizationMgr.Get(row.Desc), row.Rarity, row.Icon) { SoldierLevel = row.Quality },
        AssetType.HeroReward when CH<CR8Hero>.I(id) is { } row =>
            new(LocalizationMgr.Get(row.Name), LocalizationMgr.Get(row.HeroText), row.HeroType, row.Icon1) { HeroId = id },
        StatusType.Skin when CH<CR8Sence>.I(id) is { } row => new(LocalizationMgr.Get(row.Name), "", 0, $"{row.MinPreview}"),
        AssetType.DragonExp => new(LocalizationMgr.Get("Common_dragon_exp"), "", 0, "UI_Item_dragonExp"),
        _ => new($"{type} {id}", "", 0, null),
    };

    /// <summary>Shows gains as a row of icons with amounts. Without gains, the row is hidden.</summary>
    public static void ShowGains(SceneObject row, IReadOnlyList<TypIDVal> gains)
    {
        row.Active = gains.Count > 0;
        UIHelper.FillList(row, gains, (item, gain) =>
        {
            Of(gain.typ, gain.ID).ShowIcon(item.Get<Image>("Icon"));
            item.Get<Text>("Count").Value = $"+{UIStringUtils.ExchangeValue(gain.val)}";
        });
    }

    public void ShowIcon(Image? image, bool asyncMode = false)
    {
        if (Icon == null)
            UIHelper.SetPlaceholder(image, Name);
        else if (SoldierLevel > 0)
            UICmpTools.SetImage(image, "SoldierHeadIconAtlas", Icon, asyncMode);
        else
            UIHelper.SetImage(image, Icon, "NewItem", asyncMode: asyncMode);
    }

    /// <summary>Anything without a quality gets the plain frame.</summary>
    public void ShowFrame(Image? image) => UIHelper.SetQualityPaper(image, Quality);

    public void ShowTip(Transform cell) => UIBubbleTipsMgr.I.ShowTip(Name, Description, Quality, cell);

    static RewardLook Of(ItemData item) => new(item.GetShowName(), item.GetShowDesc(), item.GetQuality(), item.StandardIcon)
    {
        Tag = item.GetShowTopName(),
        Glows = item.GetEffectShow(),
        IsEquipment = item is { Typ: AssetType.Item, Class: "item_equip" },
        HeroId = HeroIn(item),
    };

    static int? HeroIn(ItemData item)
    {
        bool bringsHero = item is { Typ: AssetType.Item, Class: "item_hero" };
        if (!bringsHero) return null;

        return item.Cfg!.CategoryParamEffect(0)?.Id ?? 0;
    }
}
