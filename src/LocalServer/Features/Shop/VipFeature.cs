using Cfg;

namespace LocalServer;

/// <summary>
/// The VIP level. It rises with all that is bought, each level has benefits and a free gift, and opens goods of the VIP shop.
/// </summary>
sealed class VipFeature(TableSet tables, AssetFeature assets, PropertyFeature properties)
{
    public VipInfoAck Tell(Player player, VipInfoReq request) => new() { info = Describe(player) };

    /// <summary>
    /// The free gift of the player's level, once. With it come those of the levels that a large purchase has passed over.
    /// </summary>
    public VipFreeRewardAck TakeFreeGift(Player player, VipFreeRewardReq request)
    {
        int own = LevelOf(player).Level;
        var taken = player.Vip.GiftsTaken;
        if (taken.Contains(own)) return new() { err = ErrCodeConditionFailed };

        List<CVipInfo> levels = [.. tables.All<CVipInfo>().Where(row => row.Level <= own && !taken.Contains(row.Level))];
        taken.UnionWith(levels.Select(row => row.Level));
        var gift = assets.Grant(player, levels.Select(row => new Amount(AssetType.ItemReward, row.Reward, 1)));
        player.Send(new VipInfoNtf { info = Describe(player) });
        return new() { assets = [.. gift] };
    }

    public void OnBought(Player player, PackBought bought)
    {
        player.Vip.Points += tables.Get<CR8GiftPrice>(bought.Pack.Price).VipExp;
        player.Send(new VipInfoNtf { info = Describe(player) });
        properties.Refresh(player);
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        foreach (var benefit in LevelOf(player).Property.Select(tables.Get<CVipProperty>))
            if (benefit.BuffPropertyId > 0) sum.Add(benefit.BuffPropertyId, benefit.Value);
    }

    public void OnVisit(Player player, SubShopVisit visit)
    {
        if (visit.Shop != ShopType.SHOP_VIP) return;

        var purchases = player.VipPurchases;
        player.Send(new NewVipShopNtf { usedItemMap = new(purchases.Goods), refreshTime = purchases.End.ToUnixTimeMilliseconds() });
        visit.Result = ErrCodeSuccess;
    }

    public void OnPurchase(Player player, SubShopPurchase purchase)
    {
        if (purchase.Shop != ShopType.SHOP_VIP) return;

        purchase.Result = TryBuy(player, purchase.Goods, purchase.Count);
        purchase.ItemNum = player.VipPurchases.Goods.GetValueOrDefault(purchase.Goods);
    }

    ErrCode TryBuy(Player player, int goods, int count)
    {
        if (tables.Find<CVipStore>(goods) is not { Show: not 0, Price: [var price, ..] } row) return ErrCodeShopBuyItemNoExist;
        if (LevelOf(player).Level < row.Level) return ErrCodeConditionFailed;

        var bought = player.VipPurchases.Goods;
        if (count > row.Limit - bought.GetValueOrDefault(goods)) return ErrCodeShopBuyLimitErr;

        var err = assets.TryBuy(player, [(Amount)price * count], [new Amount(row.Type, row.Good, count)]);
        if (err == ErrCodeSuccess) bought[goods] = bought.GetValueOrDefault(goods) + count;
        return err;
    }

    /// <summary>Tables without VIP levels give a level without anything.</summary>
    CVipInfo LevelOf(Player player) => tables.VipLevel(player.Vip.Points) ?? new();

    VipInfo Describe(Player player)
    {
        int level = LevelOf(player).Level;
        return new() { level = level, exp = player.Vip.Points, isReward = player.Vip.GiftsTaken.Contains(level) };
    }
}

sealed class Vip
{
    public long Points { get; set; }

    /// <summary>The levels whose free gift was taken.</summary>
    public HashSet<int> GiftsTaken { get; } = [];
}

/// <summary>How often the player has bought each of the VIP shop's goods this week.</summary>
sealed class VipPurchases
{
    /// <summary>Weeks begin on Mondays. Day 0 was a Thursday.</summary>
    const int MondayBefore = 3, DaysInWeek = 7;

    long week;

    public Dictionary<int, int> Goods { get; } = [];

    public DateTimeOffset End => DateTimeOffset.UnixEpoch.AddDays((week + 1) * DaysInWeek - MondayBefore);

    public VipPurchases At(Player player)
    {
        long current = (player.Day + MondayBefore) / DaysInWeek;
        if (week != current) Goods.Clear();
        week = current;
        return this;
    }
}

static class VipSections
{
    extension(Player player)
    {
        public Vip Vip => player.Section<Vip>();
        public VipPurchases VipPurchases => player.Section<VipPurchases>().At(player);
    }
}
