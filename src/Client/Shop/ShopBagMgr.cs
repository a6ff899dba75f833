namespace Logic;

/// <summary>The contents of the shop's two pages, and the number in the bag's red dot.</summary>
public sealed class ShopBagMgr : SessionIns<ShopBagMgr>
{
    int redCount;
    bool isSyncing = true;

    /// <summary>The player's items that are shown in the bag, most important first.</summary>
    public List<ShopBagData> GetBagData() =>
    [
        .. CH<CItem>.RawList()
            .Where(row => row.BagShow != 0)
            .Select(row => new ShopBagData(row, PlayerAssetsMgr.I.GetItemCountByID(row.Id)))
            .Where(entry => entry.Count > 0)
            .OrderByDescending(entry => entry.Cfg.Order).ThenBy(entry => entry.Cfg.Id),
    ];

    /// <summary>The offers on the item store's page.</summary>
    public List<ShopBagData> GetDiamondShopData() =>
    [
        .. from offer in CH<CItemStore>.RawList()
           where offer.Show != 0 && offer.CostAsset is not []
           let row = CH<CItem>.I(offer.ItemId.Id)
           where row != null
           orderby row.Order descending
           select new ShopBagData(row, offer.ItemId.Val)
           {
               ItemStoreId = offer.Id,
               Price = new VMData(offer.CostAsset[0].Id, offer.CostAsset[0].Val),
           },
    ];

    /// <summary>Updates the number in the red dot.</summary>
    public void SyncRedInfo()
    {
        if (!isSyncing) return;

        int count = GetBagData().Sum(entry => entry.GetRedPointCount());
        if (count == redCount) return;

        redCount = count;
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.Bag);
    }

    /// <summary>Turned off while rewards are on their way, since the red dot would reveal them before the player sees them.</summary>
    public void EnableSyncRedInfo(bool enable)
    {
        isSyncing = enable;
        SyncRedInfo();
    }

    public bool CheckRedNotify(out int count)
    {
        count = redCount;
        return count > 0;
    }

    /// <summary>Puts the player's city under a shield.</summary>
    public void ProtectedItemUse(int itemId) => MessageMgr.Send(new UseShieldItemReq { item = new() { CfgID = itemId, count = 1 } });

    /// <summary>The chest that this item opens.</summary>
    public ShopItemData? GetChestOf(int itemId) => TreasureMgr.I.GetTreasureData().FindLast(chest => chest.D_Cfg.MinorCost?.Id == itemId);
}
