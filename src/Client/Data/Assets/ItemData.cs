using static Config.ConfigItemClass;

namespace Logic;

/// <summary>An item with its count.</summary>
public class ItemData() : CountedAsset
{
    const string AssetPackClass = "item_new_asset";
    const string BagLabelPrefix = "bag_";
    const int SecondsInMinute = 60;

    /// <param name="typ">"vi" takes the row from <see cref="CVI"/>.</param>
    public ItemData(int configId, long count, bool isNew = false, string typ = "") : this()
    {
        // The type comes first: the id's row depends on it.
        Typ = typ;
        ConfigID = configId;
        Count = count;
        IsNew = isNew;
    }

    public string Typ { get; set; } = "";
    public bool IsNew { get; set; }

    /// <summary>Null if the table has no such row. The texts are then empty.</summary>
    public CItem? Cfg { get; set; }

    public int ConfigID
    {
        get;
        set
        {
            field = value;
            Cfg = Typ == "vi" ? CH<CVI>.I(value) : CH<CItem>.I(value);
        }
    }

    public string Class => Cfg?.Class ?? "";
    public string StandardIcon => Cfg?.StandardIcon ?? "";
    public string Name => GetShowName();

    public string Desc => Cfg?.LcDesc switch
    {
        null => "",
        { Args: [] } text => LocalizationMgr.Get(text.Txt),
        var text => LocalizationMgr.Format(text.Txt, [.. text.Args.Select(argument => $"{argument.Val}")]),
    };

    /// <summary>The amount of a resource pack, or the duration of a speed-up or buff.</summary>
    public string Summary => (Class, Effect(0)) switch
    {
        (item_rss, { } effect) => $"{effect.Val}",
        (item_speedup or item_buff, { } effect) => GetLCFormat(effect.Val),
        _ => "",
    };

    protected override IHeldRow? Row => Cfg;

    /// <summary>The <see cref="Summary"/> of an item; nothing for a buff.</summary>
    public static string GetSummary(int itemId) => new ItemData(itemId, 0) is { Class: not item_buff } item ? item.Summary : "";

    /// <summary>Milliseconds as whole minutes, hours or days. Less than a minute is 0 days.</summary>
    public static string GetLCFormat(long val)
    {
        var (unit, key) = val switch
        {
            >= TimeSpan.MillisecondsPerMinute and < TimeSpan.MillisecondsPerHour =>
                (TimeSpan.MillisecondsPerMinute, "LC_MENU_unit_time_minute"),
            >= TimeSpan.MillisecondsPerHour and < TimeSpan.MillisecondsPerDay => (TimeSpan.MillisecondsPerHour, "LC_MENU_hour"),
            _ => (TimeSpan.MillisecondsPerDay, "LC_MENU_day"),
        };
        return $"{val / unit}{LocalizationMgr.Get(key)}";
    }

    /// <summary>Sorts by display order, then id.</summary>
    public static void SortItemDataList(List<ItemData>? list) =>
        list?.Sort((a, b) => (a.Cfg?.DisplayOrder, a.ConfigID).CompareTo((b.Cfg?.DisplayOrder, b.ConfigID)));

    public int GetQuality() => Cfg?.Quality ?? 1;

    public bool GetEffectShow() => Cfg?.EffectShow == 1;

    public bool GetIsShowName() => Class is item_buff or AssetPackClass;

    /// <summary>The amount or duration that the item's texts name.</summary>
    public string GetEffectParamBuyClass(CItem? cfg) => (cfg?.Class, cfg?.CategoryParam?.Effect) switch
    {
        (AssetPackClass, [var effect, ..]) => UIStringUtils.ExchangeValue(effect.Val),
        (item_buff, [var effect, ..]) => UIHelper.GetFormatTimeDayHour(effect.Val),
        (item_heal, [var effect, ..]) => $"{effect.Val / SecondsInMinute}",
        _ => "",
    };

    public string GetShowName() => FormatEffectText(Cfg?.ShowName);

    public string GetShowDesc() => FormatEffectText(Cfg?.ShowDesc);

    /// <summary>The caption above the icon.</summary>
    public string GetShowTopName() => Cfg?.NameDisplay == "0" ? "" : FormatEffectText(Cfg?.NameDisplay);

    public int GetEffectValue(int index) => Effect(index)?.Val ?? 0;

    public int GetEffectId(int index) => Effect(index)?.Id ?? 0;

    public string GetEffectType(int index) => Effect(index)?.Typ ?? "";

    public int GetRssValue() => GetEffectValue(0);

    public string GetDisplayLabelForBag() => BagLabel(Cfg?.DisplayLabels);

    public string GetUseLabelForBag() => BagLabel(Cfg?.UseLabels);

    public bool CheckDisplayLabels(string displayLabel) => Cfg?.DisplayLabels.Contains(displayLabel) == true;

    public bool CheckUseLabels(string useLabel) => Cfg?.UseLabels.Contains(useLabel) == true;

    /// <summary>
    /// Price of the given number of items in the item store; 0 if it doesn't sell them. A count of -1 stands for this record's count.
    /// </summary>
    public PriceInfo GetPriceInfo(int count = -1)
    {
        if (PlayerAssetsCfgHelper.GetItemStoreConfigByItemID(ConfigID) is { CostAsset: [_, ..] costs })
            return PlayerAssetsCfgHelper.CalcRssMult(costs, count == -1 ? Count : count)[0];

        D.Log("道具在商店中不存在. ID:{0}", ConfigID);
        return new PriceInfo { typ = global::Cfg.AssetType.Vm };
    }

    CValTypIdArg1_isif? Effect(int index) => Cfg?.CategoryParam?.Effect.ElementAtOrDefault(index);

    string FormatEffectText(string? key) => string.IsNullOrEmpty(key) ? "" : LocalizationMgr.Format(key, GetEffectParamBuyClass(Cfg));

    static string BagLabel(List<string>? labels) => labels?.Find(label => label.StartsWith(BagLabelPrefix, StringComparison.Ordinal)) ?? "";
}
