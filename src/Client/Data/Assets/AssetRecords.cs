namespace Logic;

public enum GameCurrencyEnum { CURRENCY_GOLD, CURRENCY_DIAMOND }

/// <summary>An amount of a resource, to be shown.</summary>
public class RssData() : CountedAsset
{
    public RssData(int configId, long count) : this()
    {
        ConfigID = configId;
        Count = count;
    }

    public CRss? Cfg { get; private set; }
    public int ConfigID { set => Cfg = CH<CRss>.I(value); }
    public string Name => Cfg?.Name ?? "";
    protected override IHeldRow? Row => Cfg;

    /// <summary>Sorts by display order, then id.</summary>
    public static void SortItemDataList(List<RssData>? list) =>
        list?.Sort((a, b) => (a.Cfg?.DisplayOrder, a.Cfg?.Id).CompareTo((b.Cfg?.DisplayOrder, b.Cfg?.Id)));
}

/// <summary>An amount of a currency, to be shown.</summary>
public class VMData() : CountedAsset
{
    public string typ = global::Cfg.AssetType.Vm;

    public VMData(int configId, long count) : this()
    {
        ConfigID = configId;
        Count = count;
    }

    /// <summary>All but gold count as diamonds.</summary>
    public GameCurrencyEnum gameCurrencyEnum =>
        Cfg?.Id == Config.ConfigID.VM_Gold ? GameCurrencyEnum.CURRENCY_GOLD : GameCurrencyEnum.CURRENCY_DIAMOND;

    public CVm? Cfg { get; private set; }
    public int ConfigID { set => Cfg = CH<CVm>.I(value); }
    public string Name => LocalizationMgr.Get(Cfg?.ClassName) ?? "";
    protected override IHeldRow? Row => Cfg;

    public int GetIconDisPlayKey() => Cfg?.Icon ?? 0;
    public int GetBigIconDiaplayKey() => Cfg?.CardIcon ?? 0;
    public string GetStandIcon() => Cfg?.StandardIcon ?? "";
    public string GetLvName() => Cfg?.Name ?? "";
    public string GetOwnDesc() => LocalizationMgr.Get(Cfg?.OwnDesc) ?? "";

    public static void SortItemDataList(List<RssData>? list) => RssData.SortItemDataList(list);
}
