namespace UI;

/// <summary>Sells gold for diamonds.</summary>
[Popup("Public/UIBuyGoldPop")]
public sealed class UIBuyGoldPop : BasePopup
{
    [PopupField("Root")] ShopBagBarWidget amount;
    [PopupField("Root/Name")] Text itemName;
    [PopupField("Root/Desc")] Text itemDesc;
    [PopupField("Root/Item/BG")] Image itemBG;
    [PopupField("Root/BuyBtn/Text")] Text buyGoldNum;

    public override bool PopBackEnabled => true;

    /// <summary>Null until the store has answered.</summary>
    static ItemStoreItem? Offer => ItemStoreMgr.I.GetItemStoreData(MetaConfig.ItemstoreID);

    long Price => Offer!.costs[0].val * amount.Count;

    protected override void OnStart()
    {
        amount.Changed = ShowAmount;
        sceneObject.Child("Root/BuyBtn").OnClick(Buy);
    }

    protected override void OnDataReady()
    {
        if (Offer is not { } offer) return;

        var gold = CH<CVm>.I(ConfigID.VM_Gold)!;
        itemName.Value = LocalizationMgr.Get(gold.Name);
        UIHelper.SetImage(itemBG, UIHelper.GetBagQuelity(gold.DisplayOrder), "Quality");

        amount.SetData(ItemStoreMgr.I.GetRemainingPurchases(offer));
        ShowAmount();
    }

    protected override void OnOpenStart()
    {
        if (!CloseIfSoldOut()) ItemStoreMgr.I.RequestOffers();
    }

    /// <summary>Called when the current offers have arrived.</summary>
    [PopupEvent(TEventType.ItemStoreAck)]
    void OnOffersChanged()
    {
        if (CloseIfSoldOut()) return;

        amount.SetData(ItemStoreMgr.I.GetRemainingPurchases(Offer!), amount.Count);
        ShowAmount();
    }

    bool CloseIfSoldOut()
    {
        if (Offer is { } offer && ItemStoreMgr.I.GetRemainingPurchases(offer) > 0) return false;

        FloatTips.FloatKey("ErrCodeShopBuyLimitErr");
        Close();
        return true;
    }

    void ShowAmount()
    {
        string gold = LocalizationMgr.Get("Gift_permanentcard_perk_desc_003");
        itemDesc.Value = UIHelper.Pair(gold, Offer!.assets.val * amount.Count);
        buyGoldNum.Value = $"{Price}";
        ShortageColor.Show(buyGoldNum, () => !PlayerAssetsMgr.I.HasDiamonds(Price));
    }

    void Buy() => UIHelper.CostGoldToDo(agreed =>
    {
        if (agreed) StoreAssetsMgr.I.ItemStoreBuy(Offer!.cfgID, amount.Count);
        Close();
    }, Price, openComfirmBtn: true);
}
