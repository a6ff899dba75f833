namespace Logic;

/// <summary>A shelf of the season's store.</summary>
public sealed class SeasonStoreData(CSeasonStoreShelf cfg)
{
    public int storage => cfg.Id;
    public string storageDesc => LocalizationMgr.Get(cfg.Name);

    public List<SeasonStoreItemData> shopDataList =>
        [.. CH<CSeasonStoreItem>.RawList().Where(good => good.ShelfID == cfg.Id).OrderBy(good => good.Id)
            .Select(good => new SeasonStoreItemData(good))];
}

/// <summary>An item on a shelf.</summary>
public sealed class SeasonStoreItemData(CSeasonStoreItem cfg)
{
    const int FallbackItem = 3320001, FallbackPrice = 100;

    public int shopItemId => cfg.Id;
    public ItemData itemData => new(cfg.Good, 0);
    public string icon => CH<CItem>.I(cfg.Good)?.StandardIcon ?? "";
    public int quality => CH<CItem>.I(cfg.Good)?.Quality ?? 0;

    /// <summary>How many the player may still buy.</summary>
    public int curCount => Math.Max(0, cfg.Limit - SeasonGameData.I.TryGetBuyCount(cfg.Id));

    /// <summary>The price, in items. Goods must never be free, so a missing price is logged and replaced by a default.</summary>
    public ItemData GetItemVm()
    {
        if (cfg.Price is [var price, ..]) return new(price.Id, price.Val);

        D.Error($"配置出问题了 + {cfg.Id}");
        return new(FallbackItem, FallbackPrice);
    }

    public string GetShowCount() => UIStringUtils.FormatRemaining(curCount, cfg.Limit);
}
