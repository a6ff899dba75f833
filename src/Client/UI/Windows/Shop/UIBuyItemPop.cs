namespace UI;

public sealed class UIBuyItemPopData : PopupData
{
    public CItem? Item;

    /// <summary>How many are chosen from the start.</summary>
    public int NeedNum;

    /// <summary>The price of one; without it the item store's.</summary>
    public VMData? oneCost;

    /// <summary>The most that may be chosen; 0 leaves it to the store or to the item's row.</summary>
    public int maxBuy;

    /// <summary>Buys that many, in place of the item store.</summary>
    public Action<int>? clickBuyAction;

    public bool isShowTopResource;

    /// <summary>How many things one purchase brings, if that is to be shown.</summary>
    public int itemShowNum;
}

/// <summary>Asks how many of an item to buy: from the item store, or from whoever names a price.</summary>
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
    int most;

    public override bool PopBackEnabled => true;

    UIBuyItemPopData Wish => (UIBuyItemPopData)Data!;

    ItemStoreItem? Offer => ItemStoreMgr.I.GetItemStoreDataByItemID(Wish.Item!.Id);

    protected override void OnStart() => amount.Changed = ShowPrice;

    protected override void OnDataReady()
    {
        var item = Wish.Item!;
        FindPrice(item);
        ShowItem(item);
        amount.SetData(most, Wish.NeedNum);
        ShowPrice();
        topResource.SetRootVisible(Wish.isShowTopResource);
        if (Wish.isShowTopResource) topResource.SetData();
    }

    /// <summary>Finds the price of one and how many can be bought: from the opener, from the store, or from the item's row.</summary>
    void FindPrice(CItem item)
    {
        most = Wish.maxBuy > 0 ? Wish.maxBuy : item.MaxBuy;
        unitPrice = Wish.oneCost ?? new VMData(ConfigID.VM_Diamond, (long)MathF.Ceiling(item.Value));
        if (Wish.oneCost == null && Offer is { costs: [var price, ..] } offer)
        {
            unitPrice = new VMData(price.ID, price.val);
            most = ItemStoreMgr.I.GetLeftToBuy(offer);
        }
    }

    /// <summary>Closes the window at once when the item is sold out.</summary>
    protected override void OnOpenStart()
    {
        if (most > 0) return;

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

        // Whoever declines comes back to where he missed the item, too, and not to the list of ways to get it.
        UIHelper.CostGoldToDo(agreed =>
        {
            if (agreed) StoreAssetsMgr.I.ItemStoreBuy(offer.cfgID, count);
            PopupManager.I.ClearAllDialog();
        }, unitPrice.Count * count, openComfirmBtn: true);
    }
}
