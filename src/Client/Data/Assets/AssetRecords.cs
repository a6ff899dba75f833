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
    public override long MaxOwn => Cfg?.MaxOwn ?? 0;
    public override long MaxGet => Cfg?.MaxGet ?? 0;
    public override long MaxUse => Cfg?.MaxUse ?? 0;
    public int DisplayKey => Cfg?.DisplayKey ?? 0;
    public string Name => Cfg?.Name ?? "";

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
        gameCurrencyEnum = configId == Config.ConfigID.VM_Gold ? GameCurrencyEnum.CURRENCY_GOLD : GameCurrencyEnum.CURRENCY_DIAMOND;
    }

    /// <summary>All but gold count as diamonds.</summary>
    public GameCurrencyEnum gameCurrencyEnum { get; set; }

    public CVm? Cfg { get; private set; }
    public int ConfigID { set => Cfg = CH<CVm>.I(value); }
    public override long MaxOwn => Cfg?.MaxOwn ?? 0;
    public override long MaxGet => Cfg?.MaxGet ?? 0;
    public override long MaxUse => Cfg?.MaxUse ?? 0;
    public int DisplayKey => Cfg?.DisplayKey ?? 0;
    public string Name => LocalizationMgr.Get(Cfg?.ClassName) ?? "";

    public int GetIconDisPlayKey() => Cfg?.Icon ?? 0;
    public int GetBigIconDiaplayKey() => Cfg?.CardIcon ?? 0;
    public string GetStandIcon() => Cfg?.StandardIcon ?? "";
    public string GetLvName() => Cfg?.Name ?? "";
    public string GetOwnDesc() => LocalizationMgr.Get(Cfg?.OwnDesc) ?? "";

    public static void SortItemDataList(List<RssData>? list) => RssData.SortItemDataList(list);
}

/// <summary>A number of soldiers of a kind whose row must exist. It starts with at least one.</summary>
public sealed class SoldierData(long count, int configID)
{
    readonly CSoldier cfg = TableSet.Current.Get<CSoldier>(configID);

    public long Count { get; set => field = Math.Max(value, 0); } = Math.Max(count, 1);
    public int ID => cfg.Id;
    public int Category => cfg.Category;
    public string Name => LocalizationMgr.Get(cfg.Name);
    public string Desc => LocalizationMgr.Get(cfg.LCDescTxt());
    public int Lv => cfg.Lvl;
    public int ShowLv => cfg.DisplayLvl;
    public int DisplayKey => cfg.DisplayKey;
    public int SortOrder => cfg.DisplayOrder;
    public int HospitalOrder => cfg.HospitalPriority;
    public float MarchSpeed => cfg.Speed;
    public int OilConsumePerHour => 0;

    public bool CanLvUp() => true;
    public COpArgs_sissi? GetTrainRequirement() => cfg.TrainRequirement;
    public List<CValTypId_isi> GetStatus() => cfg.Status;
    public CValTyp_fs GetSoldierStat(int index) => cfg.SoldierStat[index];
}

/// <summary>A good of the shop, and what the player has bought of it.</summary>
public sealed class BagItemData(int cfgId, int count, long lastTime, long id)
{
    public long Id { get; set; } = id;
    public int CfgId { get; set; } = cfgId;
    public CR8Shop? D_Cfg { get; set; } = CH<CR8Shop>.I(cfgId);

    /// <summary>The purchases made.</summary>
    public int Count { get; set; } = count;

    /// <summary>When the last purchase was made, in milliseconds of server time.</summary>
    public long LastTime { get; set; } = lastTime;

    public bool GetIsCoolShop(long timeInterval) => GameTime.Time - LastTime < timeInterval;

    /// <summary>Despite the name, the start of the cool-down: the caller adds the interval.</summary>
    public long GetLeftTime(long timeInterval) => LastTime;

    public int GetCount() => Count;
}
