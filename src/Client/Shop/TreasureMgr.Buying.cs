namespace Logic;

// Purchases, from the request to the window with the results.
public sealed partial class TreasureMgr
{
    /// <summary>The ways to pay.</summary>
    const int PayWithCurrency = 1, PayWithKeys = 2;

    /// <summary>Ids of chests. The shop's table has no goblin chest at present.</summary>
    const int WoodenChest = 201, GoblinChest = 310;

    /// <summary>Looks of the chest in the result window.</summary>
    const int MinPlainStyle = 1, MaxPlainStyle = 3, GoblinStyle = 11;

    /// <summary>
    /// The purchase that "again" will repeat after the current one. Only the wooden chest offers to use as many keys again.
    /// </summary>
    public DrawCardBtnData? drawCardBtnData;

    /// <summary>Whether the draw was started with "again", and goes straight to the list.</summary>
    public bool passDrawCard;

    /// <summary>The look of the chest in the result window.</summary>
    public int typeIndex = MinPlainStyle;

    /// <summary>Callbacks for the result window. They are only used for one result.</summary>
    public Action? useOpenCallBack, useHideCallBack;

    /// <summary>
    /// Buys with a currency, or offers the shop if the player doesn't have enough. The previous purchase must have been answered first.
    /// </summary>
    public void ShopBuy(DrawCardBtnData data)
    {
        if (MessageMgr.IsAnswerPending(typeof(ShopBuyAck)))
        {
            FloatTips.FloatKey("Shop_item_shop_tips_03");
            return;
        }

        if (ShopMgr.I.CheckCostEnough(data.vmData))
        {
            drawCardBtnData = data;
            ReqShopBuy(data.cfgId, data.shopServerId, data.count, PayWithCurrency);
            return;
        }

        UIHelper.OfferDiamonds(
            data.vmData?.Count ?? 0, () => ShopMgr.I.OpenGiftPanel(ShopTabEnum.Diamond), decline: null, openComfirmBtn: true);
    }

    /// <summary>Opens chests with keys, or one for free. Does nothing while another purchase is waiting for its answer.</summary>
    public void ShopUsed(int cfgId, long id, int count)
    {
        if (MessageMgr.IsAnswerPending(typeof(ShopBuyAck))) return;

        drawCardBtnData = null;
        ReqShopBuy(cfgId, id, CheckMaxCount(count, cfgId), PayWithKeys);
    }

    /// <summary>Returns false without sending a request if the shop has no such row.</summary>
    public bool ReqShopBuy(int cfgId, long id, int count, int costType)
    {
        if (CH<CR8Shop>.I(cfgId) is not { } chest) return false;

        var key = KeyOf(chest);
        typeIndex = StyleOf(cfgId, key);

        bool canOpenMore = cfgId == WoodenChest && costType == PayWithKeys;
        if (canOpenMore && key != null) drawCardBtnData = CreateReuseButton(new ItemData(key.Id, count));

        ShopBagMgr.I.EnableSyncRedInfo(false);
        MessageMgr.Send(new ShopBuyReq { id = id, cfgId = cfgId, count = count, costType = costType });
        return true;
    }

    static int StyleOf(int chest, CItem? key)
    {
        if (key == null) return MinPlainStyle;
        return chest == GoblinChest ? GoblinStyle : Math.Min(MaxPlainStyle, key.Quality);
    }

    void OnShopBuyAck(ShopBuyAck answer)
    {
        ShopBagMgr.I.EnableSyncRedInfo(true);
        bool isDone = answer.errCode == ErrCodeSuccess && answer.items.Count > 0;
        if (isDone) UIHelper.ShowReward(answer.items, typeIndex, useHideCallBack, drawCardBtnData, useOpenCallBack);

        // Reset after a refused purchase as well, so that nothing is left over for the next one.
        drawCardBtnData = null;
        useOpenCallBack = null;
        useHideCallBack = null;
        if (isDone) EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.Treasure);
    }

    DrawCardBtnData CreateReuseButton(ItemData keys) => new()
    {
        itemData = keys,
        count = (int)keys.Count,
        clickCallBack = () =>
        {
            if (GetTreasureUsedByType(0, out int cfgId, out long id, out _))
                ShopUsed(cfgId, id, (int)keys.Count);
        },
    };
}
