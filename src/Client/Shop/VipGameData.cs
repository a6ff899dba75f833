namespace Game.Data;

/// <summary>The VIP levels with their benefits, the player's own level, and the shelves of the VIP shop.</summary>
public sealed class VipGameData : SessionIns<VipGameData>
{
    readonly Dictionary<int, VipData> levels = [];

    /// <summary>When the shop's limits are reset, in milliseconds.</summary>
    public long vipStoreRefreshTime;

    /// <summary>The shelves by VIP level, in the order of their goods in the table.</summary>
    public OrderedDictionary<int, VipStorageData> vipStoreDatas { get; } = [];

    public int curVipLevel { get; private set; }

    public IReadOnlyList<VipData> Levels => [.. levels.Values.OrderBy(level => level.vipLv)];

    /// <summary>Creates the levels and goods from the tables. Also called after a reconnect, when the existing data is kept.</summary>
    public void InitData()
    {
        if (levels.Count > 0) return;

        foreach (var row in CH<CVipInfo>.RawList()) levels[row.Level] = new(row);
        foreach (var row in CH<CVipStore>.RawList()) UpdateVipStoreData(row.Id, 0);
    }

    /// <summary>Null until the server has sent the player's level.</summary>
    public VipData? GetSelfVipInfo() => GetVipDataBuyLevel(curVipLevel) is { isKnown: true } own ? own : null;

    public VipData? GetVipDataBuyLevel(int level) => levels.GetValueOrDefault(level);

    public VipStorageData? GetVipStoreDatas(int level) => vipStoreDatas.GetValueOrDefault(level);

    public bool IsMaxVipLevel() => GetVipDataBuyLevel(curVipLevel + 1) == null;

    /// <summary>Ignores levels without a row.</summary>
    public void UpdateVipData(VipInfo info)
    {
        if (GetVipDataBuyLevel(info.level) is not { } own) return;

        curVipLevel = info.level;
        own.isKnown = true;
        own.vipExp = info.exp;
        own.isGetFree = info.isReward;
    }

    public void UpdateVipStoreData(int vipStoreId, int count)
    {
        if (CH<CVipStore>.I(vipStoreId) is not { Show: not 0 } row) return;

        vipStoreDatas.TryAdd(row.Level, new(row.Level));
        vipStoreDatas[row.Level].UpdateStoreData(row, count);
    }
}
