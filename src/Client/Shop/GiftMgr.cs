namespace Logic;

/// <summary>Updates the packs with the server's changes, and starts purchases.</summary>
public sealed class GiftMgr : SessionIns<GiftMgr>
{
    /// <summary>Pages of the gift centre by the type of packs that they show. They are refreshed when such a pack has changed.</summary>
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

    /// <summary>False while another purchase is in progress.</summary>
    public bool CheckPay() => !LPay.I.IsBuying;

    /// <param name="onEnd">Always called, exactly once, with whether the pack was bought.</param>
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

    /// <summary>The pack's contents, including its skin. The skin isn't one of the rewards, but the player has paid for it.</summary>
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

    /// <summary>Called when the offers may have changed, for example because a new day has begun or the player has progressed.</summary>
    void OnOffers(GiftsInfoNtf notice)
    {
        foreach (var gift in Gifts.SetOffers(notice.giftsMap.Values)) UpdateRedDots(gift);
        RefreshAllPages();
    }

    /// <summary>Lights the red dots of the pages that show a new pack.</summary>
    static void UpdateRedDots(GiftItemData gift)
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
    /// Shows the contents of a purchased pack. Not possible before there is a main screen, for example if the pack was paid for in a
    /// previous run. Packs for an era have their own notice.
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
            // Shows the previous offer, since the notice already contains the pack's next state, which may have different contents.
            ShowContents(before ?? new(offer));
            Gifts.AddPurchase(offer.id);
        }

        var gift = Gifts.UpdateGiftData(offer);
        if (!isBought && before == null) UpdateRedDots(gift);
        NotifyRelatedFeature(gift);
        RefreshPages([gift.Type]);
    }

    /// <summary>Updates the features that some types of packs belong to.</summary>
    static void NotifyRelatedFeature(GiftItemData gift)
    {
        switch (gift.Type)
        {
            case GiftTypeEnum.OffLine:
                EventMgr.FireEvent(TEventType.OffLineGift);
                break;
            case GiftTypeEnum.Vip:
                PopupManager.I.UpdateData<UIVip>();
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
