namespace Game.Data;

/// <summary>A shelf with its goods, in the order of their rows.</summary>
public sealed class AllianceShopData(CUnionStoreShelf cfg)
{
    readonly SortedDictionary<int, AllianceShopItemData> shopData = [];

    public CUnionStoreShelf Cfg => cfg;
    public int storage => cfg.Id;
    public UnionShopType shopType => (UnionShopType)cfg.Type;
    public string storageDesc => LocalizationMgr.Get(cfg.Name);

    /// <summary>Whether the alliance has the shelf's technology, or it needs none.</summary>
    public bool isUnLock => cfg.Condition == 0 || AllianceTechGameData.I.GetTechActiveByTechId(cfg.Condition);

    public IReadOnlyCollection<AllianceShopItemData> shopDataList => shopData.Values;

    public void UpdateShopData(int shopItemId, float percent, int curCount)
    {
        if (CH<CUnionStoreItem>.I(shopItemId) is { } row)
            shopData[shopItemId] = new(row, percent) { curCount = curCount };
    }
}

/// <summary>Goods on a shelf, with what they cost and how many the player may still buy.</summary>
/// <param name="percent">The part of the full price that is to be paid: 1 is all of it.</param>
public sealed class AllianceShopItemData(CUnionStoreItem cfg, float percent)
{
    public int curCount;

    public CUnionStoreItem Cfg => cfg;
    public int shopItemId => cfg.Id;
    public UnionShopItemType itemType => percent == 1 ? UnionShopItemType.Common : UnionShopItemType.Percent;
    public string icon => itemData.Cfg?.StandardIcon ?? "";
    public int quality => itemData.Cfg?.Quality ?? 0;
    public ItemData itemData { get; } = new(cfg.Good, 0);

    /// <summary>Read once, since a row without a price logs an error each time.</summary>
    CValTypId_isi FullPrice => field ??= cfg.FullPrice;

    public string GetShowCount() => UIStringUtils.LeftOf(curCount, cfg.Limit);

    /// <summary>The full price.</summary>
    public VMData GetOriginVm() => new(FullPrice.Id, FullPrice.Val);

    /// <summary>The price to pay.</summary>
    public VMData GetItemVm() => new(FullPrice.Id, TableSet.Discounted(FullPrice.Val, percent));

    /// <summary>What the discount takes off, as in -30%.</summary>
    public string GetPercentShow(bool needPercent) => needPercent ? $"{(percent - 1) * 100:0.#}%" : $"{percent - 1:0.#}";
}
