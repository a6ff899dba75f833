using Cfg;

namespace LocalServer;

/// <summary>
/// The VIP level, which depends on the packs that the player has bought. Each level has bonuses and a daily gift, and some unlock goods in
/// the VIP shop.
/// </summary>
sealed class VipFeature(TableSet tables, AssetFeature assets, PropertyFeature properties)
{
    const string UnlockKey = "Unlock_vip";

    public VipInfoAck GetInfo(Player player, VipInfoReq request) => new() { info = Describe(player) };

    /// <summary>Claims today's free gift, which depends on the current level.</summary>
    [OpensWith(UnlockKey)]
    public VipFreeRewardAck ClaimFreeGift(Player player, VipFreeRewardReq request)
    {
        if (player.Vip.HasClaimedGift(player)) return ErrCodeConditionFailed;

        player.Vip.GiftTakenOn = player.Day;
        player.Schedule(new VipGiftRenewed(), player.EndOfDay);
        var gift = assets.Grant(player, [new Amount(AssetType.ItemReward, LevelOf(player).Reward, 1)]);
        Notify(player);
        return new() { assets = [.. gift] };
    }

    public void OnRenewed(Player player, VipGiftRenewed _) => Notify(player);

    public void OnBought(Player player, PackBought bought)
    {
        player.Vip.Points += tables.Get<CR8GiftPrice>(bought.Pack.Price).VipExp;
        Notify(player);
        properties.Refresh(player);
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        var benefits = LevelOf(player).Property.Select(tables.Get<CVipProperty>);
        foreach (var benefit in benefits.Where(benefit => benefit.BuffPropertyId > 0))
            sum.Add(benefit.BuffPropertyId, benefit.Value);
    }

    public void OnVisit(Player player, SubShopVisit visit)
    {
        if (visit.Shop != ShopType.SHOP_VIP) return;

        player.Send(new NewVipShopNtf { usedItemMap = new(player.VipPurchases.Goods), refreshTime = Period.Weekly(player).End });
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
        if (!player.IsOpen(UnlockKey) || LevelOf(player).Level < row.Level) return ErrCodeConditionFailed;

        var bought = player.VipPurchases.Goods;
        if (count > row.Limit - bought.GetValueOrDefault(goods)) return ErrCodeShopBuyLimitErr;

        var purchase = new Amount(row.Type, row.Good, count);
        if (assets.TryBuy(player, [(Amount)price * count], [purchase]).Fails(out var err)) return err;

        bought.Increase(goods, count);
        return ErrCodeSuccess;
    }

    /// <summary>If the tables have no VIP levels, returns one without any benefits.</summary>
    CVipInfo LevelOf(Player player) => tables.VipLevel(player.Vip.Points) ?? new();

    void Notify(Player player) => player.Send(new VipInfoNtf { info = Describe(player) });

    VipInfo Describe(Player player) =>
        new() { level = LevelOf(player).Level, exp = player.Vip.Points, isReward = player.Vip.HasClaimedGift(player) };
}

/// <summary>A new day has begun, and the player can claim another gift.</summary>
sealed record VipGiftRenewed : PlayerEvent;

sealed class Vip
{
    public long Points { get; set; }

    /// <summary>The server day on which the player last claimed the free gift.</summary>
    public long GiftTakenOn { get; set; }

    /// <summary>Only used in saves of earlier versions, in which each level gave its gift only once.</summary>
    public HashSet<int> GiftsTaken { get; } = [];

    public bool HasClaimedGift(Player player) => GiftTakenOn >= player.Day;
}

/// <summary>How often the player has bought each item in the VIP shop this week.</summary>
sealed class VipPurchases
{
    /// <summary>One more than the number of the <see cref="Period"/>, because earlier versions saved it like this.</summary>
    long week;

    public Dictionary<int, int> Goods { get; } = [];

    /// <summary>Returns the purchases of this week. When a new week begins, everything can be bought again.</summary>
    public VipPurchases ForThisWeek(Player player)
    {
        long current = Period.Weekly(player).Number + 1;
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
        public VipPurchases VipPurchases => player.Section<VipPurchases>().ForThisWeek(player);
    }
}
