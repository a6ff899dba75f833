namespace LocalServer;

/// <summary>
/// The alliance's shop, where members spend their alliance coins. Each shelf gets new random goods and discounts every day or every week,
/// the same ones for the whole alliance.
/// </summary>
sealed class AllianceShopFeature(TableSet tables, AllianceBookFeature book, AssetFeature assets)
{
    /// <summary>Price factors of the discounts, in the order of their weights in the table.</summary>
    static readonly float[] priceFactors = [.9f, .8f, .7f];

    public void OnVisit(Player player, SubShopVisit visit)
    {
        if (visit.Shop != ShopType.SHOP_UNION) return;

        visit.Result = ErrCodePlayerNotInUnion;
        if (book.AllianceOf(player.Id) is not { } alliance) return;

        var offers = tables.All<CUnionStoreShelf>().SelectMany(shelf => GoodsOn(shelf, alliance, player));
        player.Send(new NewUnionShopNtf
        {
            itemData = [.. offers.Select(offer => Describe(player, offer))],
            daliyEndTime = Period.Daily(player).End,
            weekEndTime = Period.Weekly(player).End,
        });
        visit.Result = ErrCodeSuccess;
    }

    public void OnPurchase(Player player, SubShopPurchase purchase)
    {
        if (purchase.Shop == ShopType.SHOP_UNION)
            (purchase.Result, purchase.ItemNum) = Buy(player, purchase.Goods, purchase.Count);
    }

    (ErrCode Result, int Left) Buy(Player player, int goods, int count)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return (ErrCodePlayerNotInUnion, 0);

        var shelves = tables.All<CUnionStoreShelf>().Where(shelf => IsOpen(shelf, alliance));
        var offer = shelves.SelectMany(shelf => GoodsOn(shelf, alliance, player)).FirstOrDefault(offer => offer.Row.Id == goods);
        if (offer == null) return (ErrCodeShopBuyItemNoExist, 0);

        int left = RemainingOf(player, offer);
        if (count > left) return (ErrCodeShopBuyLimitErr, left);

        var full = offer.Row.FullPrice;
        Amount price = (Amount)full with { Val = TableSet.Discounted(full.Val, offer.Factor) };
        if (assets.TryBuy(player, [price * count], [assets.GoodsOf(offer.Row.Good) * count]).Fails(out var err)) return (err, left);

        BoughtBy(player, offer.Period).Increase(goods, count);
        return (ErrCodeSuccess, left - count);
    }

    bool IsOpen(CUnionStoreShelf shelf, Alliance alliance) =>
        tables.Find<CUnionTech>(shelf.Condition) is not { } needed
            || alliance.Techs.GetValueOrDefault(needed.GroupId)?.Level >= needed.Level;

    IEnumerable<Offer> GoodsOn(CUnionStoreShelf shelf, Alliance alliance, Player player)
    {
        var period = shelf.Type == Period.DayKind ? Period.Daily(player) : Period.Weekly(player);
        var goods = tables.All<CUnionStoreItem>().Where(row => row.ShelfID == shelf.Id);
        var drawn = WeightedDraw.Draw(goods, row => row.RefreshWeight, row => Roll("goods", row)).Take(shelf.ItemNum);
        return drawn.Select((row, place) => new Offer(row, place < shelf.OffPirceNum ? Discount(row) : 1, period));

        float Discount(CUnionStoreItem row)
        {
            double lot = Roll("discount", row) * row.DiscountWeight.Sum();
            return priceFactors[WeightedDraw.Choose(row.DiscountWeight, lot)];
        }

        double Roll(string purpose, CUnionStoreItem row) => FixedDice.Roll("shop " + purpose, alliance.Id, period.Number, row.Id);
    }

    static int RemainingOf(Player player, Offer offer) => offer.Row.Limit - BoughtBy(player, offer.Period).GetValueOrDefault(offer.Row.Id);

    /// <summary>Returns how many of each item the player has bought in this period.</summary>
    static Dictionary<int, int> BoughtBy(Player player, Period period)
    {
        var purchases = player.Section<AllianceShopPurchases>();
        if (purchases.Periods.GetValueOrDefault(period.Kind) != period.Number)
        {
            purchases.Periods[period.Kind] = period.Number;
            purchases.Goods[period.Kind] = [];
        }

        return purchases.Goods[period.Kind];
    }

    static UnionShopItemData Describe(Player player, Offer offer) =>
        new() { itemId = offer.Row.Id, groupId = offer.Row.ShelfID, discount = offer.Factor, itemNowNum = RemainingOf(player, offer) };

    sealed record Offer(CUnionStoreItem Row, float Factor, Period Period);
}

/// <summary>The player's purchases in the alliance's shop, by kind of period.</summary>
sealed class AllianceShopPurchases
{
    public Dictionary<int, long> Periods { get; set; } = [];
    public Dictionary<int, Dictionary<int, int>> Goods { get; set; } = [];
}
