namespace Game.Data;

/// <summary>How often the goods of a shelf change.</summary>
public enum UnionShopType { None, Day, Week }

public enum UnionShopItemType { None, Common, Percent, NoActive }

/// <summary>The goods in the alliance's shop, as of the latest notice.</summary>
public sealed class AllianceShopGameData : SessionIns<AllianceShopGameData>
{
    readonly Dictionary<int, AllianceShopData> allianceShopData = [];

    /// <summary>When the daily and weekly goods are replaced, in milliseconds.</summary>
    public long allianceShopDaliyEndTime, allianceWeekEndTime;

    /// <summary>The shelves of each type, in the server's order.</summary>
    public Dictionary<UnionShopType, List<AllianceShopData>> allianceShopShowData { get; } = [];

    public void Fill(NewUnionShopNtf notice)
    {
        ResetData();
        foreach (var offer in notice.itemData) UpdateAllianceShopData(offer);
        allianceShopDaliyEndTime = notice.daliyEndTime;
        allianceWeekEndTime = notice.weekEndTime;
    }

    public void ResetData()
    {
        allianceShopData.Clear();
        allianceShopShowData.Clear();
    }

    public void UpdateAllianceShopData(UnionShopItemData offer) =>
        UpdateAllianceShopData(offer.groupId, offer.itemId, offer.discount, offer.itemNowNum);

    /// <param name="storage">The shelf's row. Does nothing if there is no such row.</param>
    /// <param name="percent">Share of the full price that must be paid. 1 means no discount.</param>
    public void UpdateAllianceShopData(int storage, int shopItemId, float percent, int curCount)
    {
        if (CH<CUnionStoreShelf>.I(storage) is not { } row) return;

        if (!allianceShopData.TryGetValue(storage, out var shelf))
        {
            shelf = new(row);
            allianceShopData[storage] = shelf;
            allianceShopShowData.GetOrAdd(shelf.shopType).Add(shelf);
        }

        shelf.UpdateShopData(shopItemId, percent, curCount);
    }

    /// <summary>Stores how many of the item the player can still buy after a purchase.</summary>
    public void UpdateCount(int shopItemId, int curCount) => GetShopItemByItemId(shopItemId)?.curCount = curCount;

    public AllianceShopItemData? GetShopItemByItemId(int shopItemId) =>
        allianceShopData.Values.SelectMany(shelf => shelf.shopDataList).FirstOrDefault(offer => offer.shopItemId == shopItemId);
}
