namespace Game.Data;

/// <summary>The VIP levels with their benefits, the player's own level, and the shelves of the VIP shop.</summary>
public sealed class VipGameData : SessionIns<VipGameData>
{
    readonly Dictionary<int, VipData> levels = [];

    /// <summary>When the limits of the shop begin anew, in milliseconds.</summary>
    public long vipStoreRefreshTime;

    /// <summary>The stores by VIP level, in the order of their goods in the table.</summary>
    public OrderedDictionary<int, VipStorageData> vipStoreDatas { get; } = [];

    public int curVipLevel { get; private set; }

    public IReadOnlyList<VipData> Levels => [.. levels.Values.OrderBy(level => level.vipLv)];

    /// <summary>A reconnect, at which it is called again, takes nothing from what is known.</summary>
    public void InitData()
    {
        if (levels.Count > 0) return;

        foreach (var row in CH<CVipInfo>.RawList()) levels[row.Level] = new(row);
        foreach (var row in CH<CVipStore>.RawList()) UpdateVipStoreData(row.Id, 0);
    }

    /// <summary>Null until the server has told the player's level.</summary>
    public VipData? GetSelfVipInfo() => GetVipDataBuyLevel(curVipLevel) is { isKnown: true } own ? own : null;

    public VipData? GetVipDataBuyLevel(int level) => levels.GetValueOrDefault(level);

    public VipStorageData? GetVipStoreDatas(int level) => vipStoreDatas.GetValueOrDefault(level);

    public bool IsMaxVipLevel() => GetVipDataBuyLevel(curVipLevel + 1) == null;

    /// <summary>A level without a row is passed over.</summary>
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

/// <summary>A VIP level; what the player has of it counts only on his own.</summary>
public sealed class VipData(CVipInfo row)
{
    public long vipExp;

    /// <summary>Today's free gift is taken.</summary>
    public bool isGetFree;

    public CVipInfo vipInfoCfg => row;
    public int vipLv => vipInfoCfg.Level;
    public int vipId => vipInfoCfg.Id;

    /// <summary>The benefits that come with this level first.</summary>
    public IReadOnlyList<VipPropData> propList => field ??= VipPropData.Of(vipInfoCfg);

    internal bool isKnown { get; set; }

    int? NextExp => VipGameData.I.GetVipDataBuyLevel(vipLv + 1)?.vipInfoCfg.Exp;

    /// <summary>The points that the next level still needs; 0 at the last.</summary>
    public long GetNextVipGapExp() => NextExp is { } next ? next - vipExp : 0;

    public float GetExpBarValue() => NextExp is { } next ? (float)vipExp / next : 0;

    public string GetExpShow() => $"{vipExp}/{NextExp ?? vipInfoCfg.Exp}";
}

/// <summary>A line among the benefits of a level.</summary>
public sealed record VipPropData(bool isNew, string title, string value, int BuffPropertyId)
{
    public static List<VipPropData> Of(CVipInfo level)
    {
        var earlier = CH<CVipInfo>.RawList().TakeWhile(row => row.Level != level.Level).SelectMany(row => row.Property).ToHashSet();
        var lines = level.Property.Select(CH<CVipProperty>.I).OfType<CVipProperty>()
            .SelectMany(row => Lines(row, !earlier.Contains(row.Id))).ToList();
        return
        [
            .. lines.Where(line => line.isNew).OrderBy(line => line.title, StringComparer.Ordinal)
            .ThenBy(line => line.value, StringComparer.Ordinal),
            .. lines.Where(line => !line.isNew).OrderByDescending(line => line.BuffPropertyId),
        ];
    }

    static IEnumerable<VipPropData> Lines(CVipProperty row, bool isNew)
    {
        var property = CH<CBuffProperty>.I(row.BuffPropertyId);
        string amount = property == null ? ""
            : property.ValueType != 0 ? $"+{row.Value / 100}%"
            : $"+{row.Value}";
        string text = row.Desc is "" or "0"
            ? ShopSkinMgr.GetBuffPropDesc(row.BuffPropertyId, row.Value)
            : LocalizationMgr.Get(row.Desc);
        if (text == "") return [];

        // The tables write a line break as two letters.
        return text.Split(@"\n").Select(line => new VipPropData(isNew, line, amount, row.BuffPropertyId));
    }
}

/// <summary>The goods that a VIP level opens.</summary>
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

    public string GetCountShow() =>
        VipGameData.I.curVipLevel < cfg.Level ? LocalizationMgr.Format("Vip_gift_desc", cfg.Level)
        : GetCurLeftCount() == 0 ? $"<color=#FE334B>0</color>/{cfg.Limit}"
        : $"{GetCurLeftCount()}/{cfg.Limit}";

    public VMData GetCost() => new(cfg.Price[0].Id, cfg.Price[0].Val);

    /// <summary>What the goods are worth; empty for what isn't an item.</summary>
    public string GetOriginPrice() => CH<CItem>.I(cfg.Good) is { } item ? $"{item.Value}" : "";
}
