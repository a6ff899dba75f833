namespace LocalServer;

/// <summary>
/// Receives the requests for the alliance's shop and the VIP shop. The feature that runs a shop has to handle <see cref="SubShopVisit"/>
/// and <see cref="SubShopPurchase"/>.
/// </summary>
sealed class SubShopFeature
{
    public GetShopInfoAck Open(Player player, GetShopInfoReq request)
    {
        var visit = new SubShopVisit(request.shopType);
        player.Raise(visit);
        return visit.Result;
    }

    public NewShopBuyAck Buy(Player player, NewShopBuyReq request)
    {
        if (request.itemNum < 1) return Answer(ErrCodeWrongParam, 0);

        var purchase = new SubShopPurchase(request.shopType, request.itemId, request.itemNum);
        player.Raise(purchase);
        return Answer(purchase.Result, purchase.ItemNum);

        NewShopBuyAck Answer(ErrCode err, int itemNum) =>
            new() { err = err, shopType = request.shopType, itemId = request.itemId, itemNum = itemNum };
    }
}

/// <summary>The client has requested a shop's goods. The feature that runs the shop sends them as a notice, and sets the result.</summary>
sealed record SubShopVisit(ShopType Shop) : PlayerEvent
{
    public ErrCode Result { get; set; } = ErrCodeNoShopType;
}

/// <summary>The player wants to buy something. The feature that runs the shop sells it, and sets the result.</summary>
sealed record SubShopPurchase(ShopType Shop, int Goods, int Count) : PlayerEvent
{
    public ErrCode Result { get; set; } = ErrCodeNoShopType;

    /// <summary>How many the player has bought this week in the VIP shop, or how many are left in the alliance's.</summary>
    public int ItemNum { get; set; }
}
