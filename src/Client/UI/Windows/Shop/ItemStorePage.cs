namespace UI;

/// <summary>Items sold for diamonds or gold.</summary>
public sealed class ItemStorePage(SceneObject root) : ShopBagWidegt(root)
{
    protected override List<ShopBagData> FindEntries() => ShopBagMgr.I.GetDiamondShopData();

    protected override ShopShelf PlaceList(ShopShelves shelves, int count) => shelves.PlaceStore(count);

    protected override string HintKey(bool isEmpty) => "Shop_item_shop_desc_01";

    protected override void ShowActions(ShopBagData entry)
    {
        amount.SetRootVisible(!entry.IsSoldOut);
        amount.SetData(entry.GetMaxBuyCount());
        buyButton.SetRootVisible(true);
    }

    protected override void OnAmountChanged(ShopBagData entry)
    {
        buyButton.SetBtnClickCallBack(() => Buy(entry), unless: () => GetBuyRefusal(entry));
        buyButton.SetData(entry.Price, amount.Count);
    }

    static Reason? GetBuyRefusal(ShopBagData entry)
    {
        if (entry.IsSoldOut) return "ErrCodeShopBuyLimitErr";
        return Reason.WhilePending<ItemStoreBuyAck>();
    }

    void Buy(ShopBagData entry)
    {
        int count = amount.Count;
        int currency = entry.Price!.Cfg!.Id;
        long cost = entry.Price.Count * count;
        long missing = cost - PlayerAssetsMgr.I.GetVMCount(currency);
        if (currency == ConfigID.VM_Diamond)
            UIHelper.CostGoldToDo(Send, cost, openComfirmBtn: true);
        else if (currency == ConfigID.VM_Gold && missing > 0)
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_GOLD, int.CreateSaturating(missing));
        else
            Send(agreed: true);

        void Send(bool agreed)
        {
            if (!agreed) return;

            StoreAssetsMgr.I.ItemStoreBuy(entry.ItemStoreId, count, entry.Cfg.Id);
            amount.SetData(amount.MaxCount);
        }
    }

    /// <summary>Called when the offers may have changed, for example after a purchase.</summary>
    [PopupEvent(TEventType.ItemStoreAck)]
    [PopupEvent(TEventType.ItemStoreBuyAck)]
    void OnOffersChanged()
    {
        if (rootObj.IsActiveInScene) SetData();
    }

    [PopupEvent(TEventType.RefreshItemAck)]
    void OnBagChanged() => SyncWithOtherShelf();
}
