namespace Logic;

/// <summary>The alliance's shop and the VIP shop. Requests their goods, updates them, and makes purchases.</summary>
public sealed class SubShopMgr : SessionIns<SubShopMgr>
{
    /// <summary>Whether the player is still on the screen from which they opened a shop.</summary>
    Func<bool> isStillRelevant = () => true;

    public void InitData()
    {
        MessageMgr.RegisterMsg<GetShopInfoAck>(this, _ => { }, silentRefusal: true);
        MessageMgr.RegisterMsg<NewUnionShopNtf>(this, OnUnionShop);
        MessageMgr.RegisterMsg<NewVipShopNtf>(this, OnVipShop);
        MessageMgr.RegisterMsg<NewShopBuyAck>(this, OnBought);
        VipManager.I.InitData();
    }

    /// <summary>
    /// Requests the goods. They arrive as a notice, which opens the shop's window unless the player has moved on by then.
    /// </summary>
    /// <param name="asker">The shop doesn't open if this window has been closed in the meantime.</param>
    public void GetShopInfoReq(ShopType shop, Context? asker = null)
    {
        isStillRelevant = MainTabs.Watch(asker);
        MessageMgr.SendOnce(new GetShopInfoReq { shopType = shop });
    }

    /// <summary>
    /// Asks the player how many to buy. Refuses to until the previous purchase has been answered, since that changes the number left.
    /// </summary>
    public void ShowBuyDialog(ShopType shop, int itemId, CItem? goods, VMData price, int left)
    {
        if (MessageMgr.IsAnswerPending(typeof(NewShopBuyAck)))
        {
            FloatTips.FloatKey("Shop_item_shop_tips_03");
            return;
        }

        PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData
        {
            Item = goods,
            NeedNum = 1,
            oneCost = price,
            maxBuy = left,
            clickBuyAction = count => NewShopBuyReq(shop, itemId, count),
        });
    }

    public void NewShopBuyReq(ShopType shop, int itemId, int count) =>
        MessageMgr.Send(new NewShopBuyReq { shopType = shop, itemId = itemId, itemNum = count });

    void OnUnionShop(NewUnionShopNtf notice)
    {
        AllianceShopGameData.I.Fill(notice);

        var page = new UIAllianceShopTechData { type = UnionShopTechType.Shop };
        bool isShown = PopupManager.I.UpdateData<UIAllianceShopTech>(page) || PopupManager.I.UpdateData<UIAllianceShop>();
        if (!isShown && isStillRelevant()) PopupManager.I.ShowLayer<UIAllianceShopTech>(page);
    }

    void OnVipShop(NewVipShopNtf notice)
    {
        var vip = VipGameData.I;

        // The notice only contains goods that were bought, so it is empty at the start of a week.
        foreach (var row in CH<CVipStore>.RawList())
            vip.UpdateVipStoreData(row.Id, notice.usedItemMap.GetValueOrDefault(row.Id));
        vip.vipStoreRefreshTime = notice.refreshTime;

        bool isShown = PopupManager.I.UpdateData<UIVipStore>();
        if (!isShown && isStillRelevant()) PopupManager.I.ShowLayer<UIVipStore>();
    }

    static void OnBought(NewShopBuyAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        if (answer.shopType == ShopType.SHOP_VIP)
            VipGameData.I.UpdateVipStoreData(answer.itemId, answer.itemNum);
        if (answer.shopType == ShopType.SHOP_UNION)
            AllianceShopGameData.I.UpdateCount(answer.itemId, answer.itemNum);
        EventMgr.FireEvent(TEventType.NewShopBuyAck, answer.shopType);
        UIHelper.PopTips(LocalizationMgr.Get("Gift_monthcard_tips_02"));
    }
}
