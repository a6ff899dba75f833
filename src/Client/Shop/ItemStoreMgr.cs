namespace Logic;

/// <summary>The offers of the item store, and how many more purchases each allows today.</summary>
public sealed class ItemStoreMgr : SessionIns<ItemStoreMgr>
{
    const long PurchaseInterval = 1000;

    /// <summary>In milliseconds of server time.</summary>
    long nextPurchaseTime;

    /// <summary>The item that is being bought, for the toast after the purchase. The id is 0 if there shouldn't be a toast.</summary>
    int buyingId, buyingCount;

    public IReadOnlyList<ItemStoreItem> ItemStoreList { get; private set; } = [];

    public void InitData()
    {
        MessageMgr.RegisterMsg<ItemStoreAck>(this, OnOffers);
        MessageMgr.RegisterMsg<ItemStoreBuyAck>(this, OnBought);
        RequestOffers();
    }

    public void RequestOffers() => MessageMgr.Send(new ItemStoreReq());

    public ItemStoreItem? GetItemStoreData(int cfgId) => ItemStoreList.FirstOrDefault(offer => offer.cfgID == cfgId);

    public ItemStoreItem? GetItemStoreDataByItemID(int itemID) =>
        ItemStoreList.FirstOrDefault(offer => CH<CItemStore>.I(offer.cfgID)?.Good == itemID);

    /// <summary>How many more purchases there are today.</summary>
    public int GetRemainingPurchases(ItemStoreItem offer)
    {
        if (CH<CItemStore>.I(offer.cfgID) is not { } row) return 0;

        int limit = row.LimitSign == "ArenaTicket" ? ArenaGameData.I.GetArenaTicketsLimitBuyTimes() : row.Limit;
        return limit - offer.times;
    }

    /// <summary>Allows one purchase per second, and only after the previous one has been answered.</summary>
    public void ReqItemStoreBuy(int storeId, int count, int itemId)
    {
        if (GameTime.Time < nextPurchaseTime || MessageMgr.IsAnswerPending(typeof(ItemStoreBuyAck)))
        {
            FloatTips.FloatKey("Shop_item_shop_tips_03");
            return;
        }

        nextPurchaseTime = GameTime.Time + PurchaseInterval;
        buyingId = itemId;
        buyingCount = count;
        MessageMgr.Send(new ItemStoreBuyReq { cfgID = storeId, count = count });
    }

    /// <param name="needNum">The diamonds that the player wants to pay, or the gold that is missing.</param>
    public void OpenGetAssetPop(GameCurrencyEnum type, int needNum = 0)
    {
        if (type == GameCurrencyEnum.CURRENCY_GOLD)
            WaysToGet.OfferGold(needNum);
        else
            WaysToGet.OfferDiamonds(needNum);
    }

    /// <inheritdoc cref="WaysToGet.OfferItem"/>
    public void OpenGetPropPop(CItem itemCfg, int num, int searchEnemyIndex = 0) => WaysToGet.OfferItem(itemCfg, num, searchEnemyIndex);

    /// <inheritdoc cref="ItemSources.FindMonsters"/>
    public void SendSearchEnemy(int searchEnemyIndex) => ItemSources.FindMonsters(searchEnemyIndex);

    void OnOffers(ItemStoreAck answer)
    {
        ItemStoreList = answer.items;
        EventMgr.FireEvent(TEventType.ItemStoreAck);
    }

    void OnBought(ItemStoreBuyAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        GetItemStoreData(answer.itemId)?.times = answer.count;
        if (buyingId > 0)
            FloatTips.FloatMsg(LocalizationMgr.Format("Shop_item_shop_tips_01", new ItemData(buyingId, 0).GetShowName(), buyingCount));
        buyingId = 0;
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.ItemStroe);
        EventMgr.FireEvent(TEventType.ItemStoreBuyAck);
    }
}
