using Game.Config;

namespace LocalServer;

/// <summary>Sells stamina and rally horns. The price rises with each purchase, and starts again every day.</summary>
sealed class RefillFeature(TableSet tables, AssetFeature assets)
{
    public GetPhyPowerBuyAck CountStaminaPurchases(Player player, GetPhyPowerBuyReq request) => new() { Times = player.Refills.Stamina };

    public AddPhyPowerBuyAck BuyStamina(Player player, AddPhyPowerBuyReq request)
    {
        var prices = tables.All<CR8PowerBuy>().OrderBy(row => row.Num).Select(row => row.Price);
        var err = TryBuy(player, prices, player.Refills.Stamina, (int)MetaConfig.EnergyIteam);
        if (err == ErrCodeSuccess) player.Refills.Stamina++;
        return new() { errCode = err, Times = player.Refills.Stamina };
    }

    public RallyHornBuyTimesAck CountHornPurchases(Player player, RallyHornBuyTimesReq request) => new() { times = player.Refills.Horns };

    [OpensWith("UnlockUnionRally")]
    public RallyHornAddAck BuyHorns(Player player, RallyHornAddReq request)
    {
        var prices = tables.All<CR8Power2Buy>().OrderBy(row => row.Num).Select(row => row.Price);
        var err = TryBuy(player, prices, player.Refills.Horns, (int)MetaConfig.Item_Clarion);
        if (err == ErrCodeSuccess) player.Refills.Horns++;
        return new() { err = err, times = player.Refills.Horns };
    }

    /// <summary>Grants what the item contains, without putting the item into the bag first.</summary>
    ErrCode TryBuy(Player player, IEnumerable<int> prices, int bought, int itemId)
    {
        int price = prices.ElementAtOrDefault(bought);
        if (price <= 0) return ErrCodeShopBuyLimitErr;
        if (tables.Find<CItem>(itemId)?.CategoryParam?.Effect is not [var effect, ..]) return ErrCodeItemConfNotFound;

        return assets.TryBuy(player, [Amount.Diamonds(price)], [effect]);
    }
}

/// <summary>Number of purchases today.</summary>
sealed class Refills : DailySection
{
    public int Stamina { get; set; }
    public int Horns { get; set; }
}

static class RefillSection
{
    extension(Player player)
    {
        public Refills Refills => player.Today<Refills>();
    }
}
