namespace UI;

/// <summary>A way to get an item, with the matching button.</summary>
public sealed class PropInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Button/Desc")] BtnDescWidget goBtn;
    [PopupField("Button/Cost")] BtnCostWidget costBtn;
    [PopupField("Button/AdBuy")] BtnIconWidget freeBtn;
    [PopupField("Button/Money")] BtnDescWidget payBtn;
    [PopupField("Icon")] ItemBoxBaseWidget icon;
    [PopupField("RightTop/Text")] Text itemName;
    [PopupField("Red")] SceneObject badge;
    [PopupField("Red/Text")] Text percent;
    [PopupField("UseIcons")] SceneObject rewards;

    public void SetData(GetPropPopData offer)
    {
        SetUpButton(goBtn, ShopBtnTypeEnum.Desc);
        SetUpButton(costBtn, ShopBtnTypeEnum.MoneyDesc);
        SetUpButton(freeBtn, ShopBtnTypeEnum.Free);
        SetUpButton(payBtn, ShopBtnTypeEnum.RealMoney);
        goBtn.SetData(offer.btnDesc);
        payBtn.SetData(offer.btnDesc);
        freeBtn.SetData(offer.btnDesc);
        costBtn.SetData(offer.vmData, offer.btnDesc);

        icon.SetIcon($"{offer.iconDisplayKey}", "GetItem");
        icon.SetBg(offer.bgDisPlayKey, isShow: offer.bgDisPlayKey != 0, "GetItem");
        itemName.Value = offer.showName;
        badge.Active = offer.percentStr != "";
        percent.Value = offer.percentStr;
        OfferRewards.Show(rewards, offer.rewards);

        void SetUpButton(BaseBtnWidget button, ShopBtnTypeEnum kind)
        {
            button.SetRootVisible(offer.shopBtnTypeEnum == kind);
            button.SetBtnClickCallBack(() => offer.clickBtnCallBack?.Invoke());
        }
    }
}

/// <summary>One way to get gold or diamonds: an advert, a pack, or a purchase.</summary>
public sealed class AssetInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Minimum time between two clicks, in milliseconds.</summary>
    const long ClickInterval = 500;

    [PopupField("Item/Icon")] ItemBoxBaseWidget icon;
    [PopupField("Item/Text")] Text showName;
    [PopupField("Item/RightTop/Text")] Text description;
    [PopupField("Item/Times")] Text times;
    [PopupField("Item/Button/Btn1")] BtnCostWidget buyBtn;
    [PopupField("Item/Button/Btn2")] BtnIconWidget advertBtn;
    [PopupField("Item/Button/Btn3")] BtnDescWidget payBtn;
    [PopupField("Item/Red")] SceneObject badge;
    [PopupField("Item/Red/Text")] Text percent;
    [PopupField("Item/UseIcons")] SceneObject rewards;

    NTimer.Timer? timer;

    public void SetData(GetAssetPopData offer)
    {
        bool isGold = offer.type == GameCurrencyEnum.CURRENCY_GOLD;
        Clear();
        icon.SetData(offer.iconDisplayKey, offer.iconCount, needX: false);
        showName.Value = offer.isGift ? "" : offer.showName;
        description.Value = offer.showDesc;
        times.Value = "";

        badge.Active = offer.isGift;
        OfferRewards.Show(rewards, offer.giftData?.GetReward(includeFirst: true) ?? []);

        if (offer.isGift)
            ShowGift(offer.giftData);
        else if (offer.shopBtnTypeEnum == ShopBtnTypeEnum.Free)
            ShowAdvert(offer.adShopCfg, offer.adsGoods, isGold ? "GetCoin" : "GetDiamond");
        else if (isGold)
            ShowGold();
        else
            ShowDiamonds(offer.diamondMoneyItemData);
    }

    public override void Clear() => NTimer.SafeDestroy(ref timer);

    void ShowOnly(BaseBtnWidget shown)
    {
        foreach (var button in (BaseBtnWidget[])[buyBtn, advertBtn, payBtn]) button.SetRootVisible(button == shown);
    }

    void ShowAdvert(CADShop? advert, AdShopData? group, string placement)
    {
        ShowOnly(advertBtn);
        if (advert == null) return;

        bool canWatch = group == null || group.IsCanGetAd(popTips: false);
        advertBtn.SetData(LocalizationMgr.Get("Quick_Access_Btn1"), showIcon: true);
        advertBtn.SetClickOffsetTime(ClickInterval, fastVisible: false);
        advertBtn.SetBtnClickCallBack(
            () => AdTimingMgr.I.Play(placement, _ => AdShopMgr.I.BuyAdItem(advert.Id), null, advert.Group, advert.Id),
            isEnable: canWatch);
        if (group == null) return;

        times.Value = $"{group.GetAdLeftTime()} / {group.GetMaxAdCount()}";
        long ready = group.NextTime;
        if (group.GetAdLeftTime() == 0 || ready <= GameTime.Time) return;

        ShowCooldown();
        NTimer.TickNoPool(ref timer, NTimer.INF, 1, ShowCooldown);

        void ShowCooldown()
        {
            advertBtn.SetData(UIHelper.GetFormatTime(ready - GameTime.Time));
            if (ready > GameTime.Time) return;

            Clear();
            EventMgr.FireEvent(TEventType.OnBuyShopItemAck);
        }
    }

    void ShowGift(GiftItemData? gift)
    {
        ShowOnly(payBtn);
        if (gift == null) return;

        percent.Value = gift.GetPercentDesc();
        payBtn.SetData(gift.GetPriceStr());
        payBtn.SetBtnClickCallBack(() => GiftMgr.I.Buy(gift));
    }

    void ShowDiamonds(ShopItemData? diamonds)
    {
        ShowOnly(payBtn);
        if (diamonds == null) return;

        payBtn.SetData(GiftItemData.PriceOf($"{diamonds.D_Cfg.Cost.Id}"));
        payBtn.SetBtnClickCallBack(() => ShopMgr.I.OpenGiftPanel(ShopTabEnum.Diamond));
    }

    void ShowGold()
    {
        ShowOnly(buyBtn);
        if (ItemStoreMgr.I.GetItemStoreData(MetaConfig.ItemstoreID) is not { costs: [var price, ..] } sale)
            return;

        int left = ItemStoreMgr.I.GetRemainingPurchases(sale);
        times.Value = $"{left} / {left + sale.times}";
        buyBtn.SetBtnClickCallBack(
            () => PopupManager.I.ShowPanel<UIBuyGoldPop>(), unless: () => left > 0 ? null : "ErrCodeShopBuyLimitErr");
        buyBtn.SetData(new VMData(price.ID, price.val), LocalizationMgr.Get("MENU_buy_cap"));
    }
}

/// <summary>Row with the contents of an offer.</summary>
static class OfferRewards
{
    /// <summary>Fills the template's cells and hides the unused ones.</summary>
    public static void Show(SceneObject row, List<TypIDVal> rewards)
    {
        row.Active = rewards is not [];
        UIActivityModule.FillCells(row.Children, rewards);
    }
}
