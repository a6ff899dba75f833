namespace UI;

public sealed class UIBuyItemPopData : PopupData
{
    public CItem? Item;

    /// <summary>The initial quantity.</summary>
    public int NeedNum;

    /// <summary>Price of a single item; null for the price in the item store or, if it isn't sold there, in the item's row.</summary>
    public VMData? oneCost;

    /// <summary>Maximum quantity; 0 for the limit in the item's row. Ignored if the item store sets the price.</summary>
    public int maxBuy;

    /// <summary>Buys the given quantity. If null, the item store is used.</summary>
    public Action<int>? clickBuyAction;

    public bool isShowTopResource;

    /// <summary>Number of items per purchase, if it should be shown.</summary>
    public int itemShowNum;
}

/// <summary>Asks how many of an item to buy, either from the item store or at a price set by the caller.</summary>
[Popup("Public/UIBuyItemPop")]
public sealed class UIBuyItemPop : BasePopup
{
    [PopupField("Root")] ShopBagBarWidget amount;
    [PopupField("Root/Name")] Text itemName;
    [PopupField("Root/Desc")] Text itemDesc;
    [PopupField("Root/Item")] SceneObject itemNode;
    [PopupField("Root/Item/StarRect/Star")] SceneObject itemStar;
    [PopupField("Root/BuyBtn")] BtnCostWidget buyBtn;
    [PopupField("TopResource")] TopResourceWidget topResource;

    VMData unitPrice = null!;
    int maxCount;

    public override bool PopBackEnabled => true;

    UIBuyItemPopData Wish => (UIBuyItemPopData)Data!;

    ItemStoreItem? Offer => ItemStoreMgr.I.GetItemStoreDataByItemID(Wish.Item!.Id);

    protected override void OnStart() => amount.Changed = ShowPrice;

    protected override void OnDataReady()
    {
        var item = Wish.Item!;
        FindPrice(item);
        ShowItem(item);
        amount.SetData(maxCount, Wish.NeedNum);
        ShowPrice();
        topResource.SetRootVisible(Wish.isShowTopResource);
        if (Wish.isShowTopResource) topResource.SetData();
    }

    /// <summary>Determines the price and the maximum quantity, from the caller, the store or the item's row.</summary>
    void FindPrice(CItem item)
    {
        maxCount = Wish.maxBuy > 0 ? Wish.maxBuy : item.MaxBuy;
        unitPrice = Wish.oneCost ?? new VMData(ConfigID.VM_Diamond, (long)MathF.Ceiling(item.Value));
        if (Wish.oneCost == null && Offer is { costs: [var price, ..] } offer)
        {
            unitPrice = new VMData(price.ID, price.val);
            maxCount = ItemStoreMgr.I.GetRemainingPurchases(offer);
        }
    }

    /// <summary>Closes the window immediately if the item is sold out.</summary>
    protected override void OnOpenStart()
    {
        if (maxCount > 0) return;

        FloatTips.FloatKey("ErrCodeShopBuyLimitErr");
        Close();
    }

    protected override void OnCloseStart() => topResource.Clear();

    void ShowItem(CItem item)
    {
        var record = new ItemData(item.Id, 0);
        itemName.Value = record.GetShowName();
        itemDesc.Value = record.GetShowDesc();
        UIHelper.SetImage(itemNode.Get<Image>("Icon"), item.StandardIcon, "NewItem");
        UIHelper.SetImage(itemNode.Get<Image>("BG"), UIHelper.GetBagQuelity(item.Quality), "Quality");
        bool isEquipment = CH<CR8HeroEquip>.I(item.Id) != null;
        UIItemUtils.SetEquipStars(itemStar, item.Id, isEquipment);
        itemNode.OnClick(() => UIItemUtils.ShowEquipTips(item.Id), isEquipment);

        string tag = record.GetShowTopName();
        itemNode.Child("Time").Active = tag != "";
        itemNode.Get<Text>("Time/Text").Value = tag;
        itemNode.Get<Text>("Count").Value = Wish.itemShowNum > 0 ? $"X{Wish.itemShowNum}" : "";
    }

    void ShowPrice()
    {
        buyBtn.SetBtnClickCallBack(Buy);
        buyBtn.SetData(unitPrice, amount.Count);
    }

    void Buy()
    {
        int count = amount.Count;
        if (Wish.clickBuyAction is { } sell)
        {
            Close();
            sell(count);
            return;
        }

        if (Offer is not { } offer) return;

        Close();
        if (unitPrice.Cfg!.Id != ConfigID.VM_Diamond)
        {
            StoreAssetsMgr.I.ItemStoreBuy(offer.cfgID, count);
            return;
        }

        // Also close the list of ways to get the item, even if the player declines.
        UIHelper.CostGoldToDo(agreed =>
        {
            if (agreed) StoreAssetsMgr.I.ItemStoreBuy(offer.cfgID, count);
            PopupManager.I.ClearAllDialog();
        }, unitPrice.Count * count, openComfirmBtn: true);
    }
}
