using Game.Data;

namespace Logic;

/// <summary>Keeps the packs as the server changes them, and starts their purchases.</summary>
public sealed class GiftMgr : SessionIns<GiftMgr>
{
    static readonly Dictionary<GiftTypeEnum, ShopModuleEnum> Pages = new()
    {
        [GiftTypeEnum.Base] = ShopModuleEnum.Diamond,
        [GiftTypeEnum.Daily] = ShopModuleEnum.DailyGift,
        [GiftTypeEnum.Common] = ShopModuleEnum.Limited,
    };

    bool isBuying;

    static GiftGameData Gifts => GameData.I.GiftData;

    public void InitData()
    {
        MessageMgr.RegisterMsg<GetGiftsInfoAck>(this, OnGifts);
        MessageMgr.RegisterMsg<GiftsInfoNtf>(this, notice => ShowAll(notice.giftsMap.Values));
        MessageMgr.RegisterMsg<UpdateGiftNtf>(this, OnGiftChanged);
        MessageMgr.Send(new GetGiftsInfoReq());
    }

    /// <summary>False while another purchase is under way.</summary>
    public bool CheckPay() => !isBuying;

    /// <param name="onEnd">Told whether it was bought.</param>
    public void Buy(GiftItemData gift, Action<bool>? onEnd = null)
    {
        if (!CheckPay()) return;

        if (Gifts.CheckGiftLimitBuy(gift.CfgId))
        {
            FloatTips.FloatKey("Gift_dailygift_tips_01");
            return;
        }

        isBuying = true;
        LPay.I.BuyItem($"{gift.CfgId}", $"{gift.GetProductId()}", isBought =>
        {
            isBuying = false;
            onEnd?.Invoke(isBought);
        }, skipCheck: false);
    }

    void OnGifts(GetGiftsInfoAck answer)
    {
        Gifts.SetHistory(answer.boughtGifts);
        ShowAll(answer.giftsMap.Values);
    }

    static void ShowAll(IEnumerable<GiftList> offers)
    {
        Gifts.SetOffers(offers);
        foreach (var page in Pages.Values) EventMgr.FireEvent(TEventType.ShopModuleRefresh, page);
    }

    void OnGiftChanged(UpdateGiftNtf notice)
    {
        if (notice.gift.Bought > 0) Gifts.AddPurchase(notice.gift.id);
        var gift = Gifts.UpdateGiftData(notice.gift);
        if (Pages.TryGetValue(gift.Type, out var page)) EventMgr.FireEvent(TEventType.ShopModuleRefresh, page);
    }
}
