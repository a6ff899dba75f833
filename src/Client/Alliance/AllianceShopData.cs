namespace Game.Data;

/// <summary>A shelf with its goods, in the order of their rows.</summary>
public sealed class AllianceShopData(CUnionStoreShelf cfg)
{
    readonly SortedDictionary<int, AllianceShopItemData> shopData = [];

    public CUnionStoreShelf Cfg => cfg;
    public int storage => cfg.Id;
    public UnionShopType shopType => (UnionShopType)cfg.Type;
    public string storageDesc => LocalizationMgr.Get(cfg.Name);

    /// <summary>Whether the alliance has researched the technology that the shelf requires, if any.</summary>
    public bool isUnLock => cfg.Condition == 0 || AllianceTechGameData.I.GetTechActiveByTechId(cfg.Condition);

    public IReadOnlyCollection<AllianceShopItemData> shopDataList => shopData.Values;

    public void UpdateShopData(int shopItemId, float percent, int curCount)
    {
        if (CH<CUnionStoreItem>.I(shopItemId) is { } row)
            shopData[shopItemId] = new(row, percent) { curCount = curCount };
    }
}

/// <summary>An item on a shelf, with its price and the number that the player can still buy.</summary>
/// <param name="percent">Share of the full price that must be paid. 1 means no discount.</param>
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

    public string GetShowCount() => UIStringUtils.FormatRemaining(curCount, cfg.Limit);

    /// <summary>The full price.</summary>
    public VMData GetOriginVm() => new(FullPrice.Id, FullPrice.Val);

    /// <summary>The price to pay.</summary>
    public VMData GetItemVm() => new(FullPrice.Id, TableSet.Discounted(FullPrice.Val, percent));

    /// <summary>The discount as text, for example -30%.</summary>
    public string GetPercentShow(bool needPercent) => needPercent ? $"{(percent - 1) * 100:0.#}%" : $"{percent - 1:0.#}";
}
