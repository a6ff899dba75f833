namespace Logic;

/// <summary>Keeps the packs as the server changes them, and starts their purchases.</summary>
public sealed class GiftMgr : SessionIns<GiftMgr>
{
    /// <summary>Where each kind is shown.</summary>
    static readonly ILookup<GiftTypeEnum, ShopModuleEnum> pages = new (GiftTypeEnum Kind, ShopModuleEnum Page)[]
    {
        (GiftTypeEnum.Base, ShopModuleEnum.Diamond),
        (GiftTypeEnum.Diamond, ShopModuleEnum.Recharge),
        (GiftTypeEnum.Daily, ShopModuleEnum.DailyGift),
        (GiftTypeEnum.MonthCard, ShopModuleEnum.MonthCard),
        (GiftTypeEnum.Commerce, ShopModuleEnum.Commerce),
        (GiftTypeEnum.Grow, ShopModuleEnum.GrowthFund),
        (GiftTypeEnum.Icebreaking, ShopModuleEnum.Icebreaking),
        (GiftTypeEnum.HeroGift, ShopModuleEnum.Icebreaking),
        (GiftTypeEnum.Common, ShopModuleEnum.FlashSale),
        (GiftTypeEnum.Common, ShopModuleEnum.Limited),
        (GiftTypeEnum.Common, ShopModuleEnum.CommonGift),
        (GiftTypeEnum.Skin, ShopModuleEnum.SceneGift),
        (GiftTypeEnum.Skin, ShopModuleEnum.Castle),
    }.ToLookup(entry => entry.Kind, entry => entry.Page);

    static GiftGameData Gifts => GiftGameData.I;

    public void InitData()
    {
        MessageMgr.RegisterMsg<GetGiftsInfoAck>(this, OnGifts);
        MessageMgr.RegisterMsg<GiftsInfoNtf>(this, OnOffers);
        MessageMgr.RegisterMsg<UpdateGiftNtf>(this, OnGiftChanged);
        MessageMgr.Send(new GetGiftsInfoReq());
    }

    /// <summary>False while another purchase is under way.</summary>
    public bool CheckPay() => !LPay.I.IsBuying;

    /// <param name="onEnd">Always told, once, whether it was bought.</param>
    public void Buy(GiftItemData gift, Action<bool>? onEnd = null)
    {
        if (Gifts.CheckGiftLimitBuy(gift.CfgId))
        {
            FloatTips.FloatKey("Gift_dailygift_tips_01");
            onEnd?.Invoke(false);
            return;
        }

        LPay.I.BuyItem($"{gift.CfgId}", $"{gift.GetProductId()}", onEnd, skipCheck: false);
    }

    /// <summary>The skin of a pack is none of its rewards, but it is what the player has paid for.</summary>
    public static List<TypIDVal> ContentsOf(GiftItemData bought)
    {
        var rewards = bought.GetReward(includeFirst: true);
        return bought.Type == GiftTypeEnum.Skin
            ? [new() { typ = StatusType.Skin, ID = bought.GetGiftParam1(), val = 1 }, .. rewards]
            : rewards;
    }

    public void RefreshAllPages() => RefreshPages(pages.Select(kind => kind.Key));

    void OnGifts(GetGiftsInfoAck answer)
    {
        Gifts.SetHistory(answer.boughtGifts);
        Gifts.SetOffers(answer.giftsMap.Values);
        foreach (var window in answer.timeLimitGiftInfoList) PopGiftMgr.I.SyncData(window);
        RefreshAllPages();
    }

    /// <summary>Called when a day has ended, or the player has reached something that brings new packs.</summary>
    void OnOffers(GiftsInfoNtf notice)
    {
        foreach (var gift in Gifts.SetOffers(notice.giftsMap.Values)) LightDots(gift);
        RefreshAllPages();
    }

    /// <summary>Lights the red dots of the pages that show a new pack.</summary>
    static void LightDots(GiftItemData gift)
    {
        switch (gift.Type)
        {
            case GiftTypeEnum.Icebreaking:
                IcebreakingMgr.I.SyncRedInfo(isAdd: true);
                break;
            case GiftTypeEnum.HeroGift:
                HeroGiftMgr.I.SyncRedInfo(isAdd: true);
                break;
            case GiftTypeEnum.Common:
                CommonGiftMgr.I.SyncRedInfo(isAdd: true);
                if (FlashSaleMgr.Shows(gift))
                    FlashSaleMgr.I.SyncRedInfo(isAdd: true);
                else
                    LimitedGiftMgr.I.SyncRedInfo(isAdd: true);
                break;
            case GiftTypeEnum.Skin:
                CastleGiftMgr.I.SyncRedInfo(isAdd: true);
                ShopSceneMgr.I.SyncRedInfo(isAdd: true);
                break;
        }
    }

    /// <summary>
    /// Shows what a pack has brought. What was paid for in an earlier run can come before there is a screen to show it on, and an era's
    /// packs have a notice of their own.
    /// </summary>
    static void ShowContents(GiftItemData bought)
    {
        bool isShown = UIMainPopup.I != null && bought.Type != GiftTypeEnum.EraGift
            && LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Purchase_gift_congratulation);
        if (!isShown) return;

        var rewards = ContentsOf(bought);
        if (rewards is not []) UIGetRewardList.Show(rewards);
    }

    static void RefreshPages(IEnumerable<GiftTypeEnum> kinds)
    {
        foreach (var page in kinds.SelectMany(kind => pages[kind]).Distinct())
            EventMgr.FireEvent(TEventType.ShopModuleRefresh, page);
        EventMgr.FireEvent(TEventType.CommonGiftRefresh);
        UIMainPopup.I?.SetIceBtnShow();
    }

    void OnGiftChanged(UpdateGiftNtf notice)
    {
        var offer = notice.gift;
        var before = Gifts.GetPeriodGiftData(offer.id);
        bool isBought = offer.Bought > 0;
        if (isBought)
        {
            // The notice has the pack's next state, and that may hold something else.
            ShowContents(before ?? new(offer));
            Gifts.AddPurchase(offer.id);
        }

        var gift = Gifts.UpdateGiftData(offer);
        if (!isBought && before == null) LightDots(gift);
        TellItsArea(gift);
        RefreshPages([gift.Type]);
    }

    /// <summary>Some kinds of packs belong to something outside the shop, which changes with them.</summary>
    static void TellItsArea(GiftItemData gift)
    {
        switch (gift.Type)
        {
            case GiftTypeEnum.OffLine:
                EventMgr.FireEvent(TEventType.OffLineGift);
                break;
            case GiftTypeEnum.Vip:
                PopupManager.I.Refill<UIVip>();
                break;
            case GiftTypeEnum.Grow:
                GrouthFundMgr.I.GetGrowthGundInfo();
                break;
            case GiftTypeEnum.pass:
                ActivityGameData.I.OnPassBought(gift.CfgId);
                break;
        }
    }
}
