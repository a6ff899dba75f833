namespace Logic;

/// <summary>An item with the offer of the item store that sells it.</summary>
public sealed class StoreData : ItemData
{
    /// <summary>The offer's row.</summary>
    public int BuyID { get; init; }

    public List<TypIDVal> costs { get; init; } = [];

    /// <summary>How many the player has now.</summary>
    public override long Count => PlayerAssetsMgr.I.GetItemCountByID(ConfigID);

    public int MaxCountCanAfford => costs is [{ val: > 0 } price, ..]
        ? int.CreateSaturating(PlayerAssetsMgr.I.GetAssetCountByTypID(price.typ, price.ID) / price.val)
        : 0;

    public long MaxBuy => Math.Min(MaxCountCanAfford, MaxGet);
}

/// <summary>The item store's offers by item, and purchases from the store.</summary>
public sealed class StoreAssetsMgr : SessionIns<StoreAssetsMgr>
{
    readonly Dictionary<int, StoreData> mainStoreDataMap = [];

    public void Init() => MessageMgr.RegisterMsg<ItemStoreAck>(this, OnStore);

    public List<ItemData> GetItemListByDisplayLabels(string label) =>
        [.. mainStoreDataMap.Values.Where(item => item.CheckDisplayLabels(label))];

    /// <param name="itemId">Named in the toast of a purchase; 0 for none.</param>
    public void ItemStoreBuy(int storeId, int count, int itemId = 0) => ItemStoreMgr.I.ReqItemStoreBuy(storeId, count, itemId);

    void OnStore(ItemStoreAck answer)
    {
        foreach (var offer in answer.items.Where(offer => offer.assets.typ == AssetType.Item))
        {
            mainStoreDataMap[offer.assets.ID] =
                new() { ConfigID = offer.assets.ID, IsNew = true, BuyID = offer.cfgID, costs = offer.costs };
        }
    }
}
