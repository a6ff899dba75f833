namespace Game.Data;

/// <summary>The goods that a VIP level unlocks.</summary>
public sealed class VipStorageData(int vipLevel)
{
    readonly OrderedDictionary<int, VipStoreItems> goods = [];

    public int level => vipLevel;
    public string title => $"VIP {level}";
    public IReadOnlyList<VipStoreItems> storeListDatas => goods.Values;

    public void UpdateStoreData(CVipStore row, int count)
    {
        goods.TryAdd(row.Id, new(row));
        goods[row.Id].curCount = count;
    }
}

/// <summary>Goods of the VIP shop.</summary>
public sealed class VipStoreItems(CVipStore row)
{
    /// <summary>How many the player has bought this week.</summary>
    public int curCount;

    public int id => cfg.Id;
    public CVipStore cfg => row;

    public int GetCurLeftCount() => cfg.Limit - curCount;

    public string GetCountShow() => VipGameData.I.curVipLevel < cfg.Level
        ? LocalizationMgr.Format("Vip_gift_desc", cfg.Level)
        : UIStringUtils.FormatRemaining(GetCurLeftCount(), cfg.Limit);

    public VMData GetCost() => new(cfg.Price[0].Id, cfg.Price[0].Val);

    /// <summary>The value of the goods; empty if they aren't an item.</summary>
    public string GetOriginPrice() => CH<CItem>.I(cfg.Good) is { } item ? $"{item.Value}" : "";
}
