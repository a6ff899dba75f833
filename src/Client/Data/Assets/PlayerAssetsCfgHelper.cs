namespace Logic;

public sealed class PriceInfo
{
    public string typ = "";
    public int id;
    public int val;

    public PublicFunc.RssConsume ToRssConsume() => new() { Typ = typ, Id = id, Val = val };
}

/// <summary>Look-ups in the tables of assets and of the item store.</summary>
public static class PlayerAssetsCfgHelper
{
    public static int GetItemDisplayKey(string typ, int id) => typ switch
    {
        AssetType.Item => CH<CItem>.I(id)?.DisplayKey,
        AssetType.Rss => CH<CRss>.I(id)?.DisplayKey,
        AssetType.Vm => CH<CVm>.I(id)?.DisplayKey,
        AssetType.Xp => CH<CXp>.I(id)?.DisplayKey,
        AssetType.Recover => CH<CRecover>.I(id)?.DisplayKey,
        AssetType.Building => CH<CBuilding>.I(id)?.DisplayKey,
        AssetType.Soldier => CH<CSoldier>.I(id)?.DisplayKey,
        _ => null,
    } ?? 0;

    /// <summary>Adds up the amounts of all currencies, regardless of their type.</summary>
    public static PriceInfo AddUpVMCountFromPriceInfoList(IEnumerable<PriceInfo>? priceInfos) =>
        new() { typ = AssetType.Vm, val = priceInfos?.Where(price => price.typ == AssetType.Vm).Sum(price => price.val) ?? 0 };

    public static List<PriceInfo> CalcRssMult(List<CValTypId_isi> rssList, long num) =>
        rssList.ConvertAll(cost => new PriceInfo { typ = cost.Typ, id = cost.Id, val = int.CreateSaturating(num * cost.Val) });

    public static List<CItem> GetListByDisplayLabels(string display) =>
        CH<CItem>.RawList().FindAll(row => row.DisplayLabels.Contains(display));

    /// <summary>Ids of the items that the store offers in this class; null if there are none.</summary>
    public static List<int>? GetItemStoreByClass(string itemType)
    {
        var offers = CH<CItemStore>.RawList().FindAll(row => row.Class == itemType);
        return offers is [] ? null : offers.ConvertAll(row => row.ItemId.Id);
    }

    public static CItemStore? GetItemStoreConfigByItemID(int itemID) => CH<CItemStore>.RawList().Find(row => row.ItemId?.Id == itemID);
}
