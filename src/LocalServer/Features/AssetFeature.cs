using Cfg;

namespace LocalServer;

/// <summary>Currencies, items and everything else in <see cref="Assets"/>. All features pay and grant them through this one.</summary>
sealed class AssetFeature(TableSet tables)
{
    public AssetAck List(Player player, AssetReq request)
    {
        var currencies = tables.All<CVm>().Select(row => (AssetType.Vm, row.Id));
        Notify(player, currencies.Union(player.Assets.Kept));
        return new AssetAck();
    }

    public CoinBuyAssetAck Buy(Player player, CoinBuyAssetReq request) => new() { errCode = BuyForDiamonds(player, [.. request.buy]) };

    public ItemBuyResourceAck BuyMissing(Player player, ItemBuyResourceReq request)
    {
        if (tables.Find<CR8QuickBuy>(request.cfgID) is not { } row)
            return new() { errCode = ErrCodeAssetCfgErr, cfgID = request.cfgID };

        var requested = new Amount(row.ItemId.Typ, row.ItemId.Id, request.count);
        return new() { errCode = BuyForDiamonds(player, [requested]), cfgID = request.cfgID };
    }

    /// <summary>
    /// Returns success if the player can pay everything, or else the error for the first asset that is short. Negative amounts are refused.
    /// </summary>
    public ErrCode Check(Player player, params IEnumerable<Amount> cost)
    {
        if (cost.Any(amount => amount.Val < 0)) return ErrCodeAssetParamErr;

        var missing = Amount.Sum(cost).Where(amount => player.Assets[amount.Typ, amount.Id] < amount.Val);
        return missing.Select(ShortageError).FirstOrDefault();
    }

    /// <summary>Returns success if a limit wouldn't cut off any of the gain.</summary>
    public ErrCode CheckCapacity(Player player, IEnumerable<Amount> gain) =>
        Amount.Sum(gain).Exists(amount => amount.Val > LimitOf(amount) - player.Assets[amount.Typ, amount.Id])
            ? ErrCodeAssetMaxOwn
            : ErrCodeSuccess;

    /// <summary>Pays if <see cref="Check"/> allows it, and returns its result. It should be the last of a request's checks.</summary>
    public ErrCode TryPay(Player player, params IEnumerable<Amount> cost)
    {
        var err = Check(player, cost);
        if (err == ErrCodeSuccess) Pay(player, cost);
        return err;
    }

    /// <summary>
    /// Returns the cost of getting something immediately: what the player owns of the normal cost, plus diamonds for the rest and for the
    /// waiting time.
    /// </summary>
    /// <returns>Null if something is missing that can't be bought.</returns>
    public List<Amount>? InstantCost(Player player, IEnumerable<Amount> cost, long milliseconds)
    {
        List<Amount> owned = [];
        List<int?> prices = [tables.TimePrice(milliseconds)];
        foreach (var part in cost)
        {
            long missing = Math.Max(0, part.Val - player.Assets[part.Typ, part.Id]);
            if (missing > 0) prices.Add(tables.QuickBuyPrice(part.Id, missing));
            owned.Add(part with { Val = part.Val - missing });
        }

        return prices.Contains(null) ? null : [.. owned, Amount.Diamonds(prices.Sum(price => (long)price!.Value))];
    }

    /// <summary>Returns the cost of using an item: one of them, or its price in diamonds if the player has none.</summary>
    public Amount PriceOfUse(Player player, int item)
    {
        if (player.Assets[AssetType.Item, item] > 0) return Amount.Item(item);
        return Amount.Diamonds((long)(tables.Find<CItem>(item)?.Value ?? 0));
    }

    /// <summary>Pays with an asset that regenerates, but delays the regeneration.</summary>
    public ErrCode TryPayAndPauseGrowth(Player player, Amount cost, TimeSpan rest)
    {
        if (Check(player, cost).Fails(out var err)) return err;

        var assets = player.Assets;
        assets[cost.Typ, cost.Id] -= cost.Val;
        assets.StartGrowth(player);
        assets.PauseGrowthUntil(cost.Id, (player.Now + rest).ToUnixTimeMilliseconds());
        Notify(player, [(cost.Typ, cost.Id)]);
        return ErrCodeSuccess;
    }

    /// <summary>Ends the delay before an asset regenerates.</summary>
    public void ResumeGrowth(Player player, int id)
    {
        player.Assets.ResumeGrowth(id, player.NowMilliseconds);
        Notify(player, [(AssetType.Recover, id)]);
    }

    /// <summary>Sets an amount, regardless of what the player had.</summary>
    public void Set(Player player, Amount amount)
    {
        player.Assets[amount.Typ, amount.Id] = amount.Val;
        player.Assets.StartGrowth(player);
        Notify(player, [(amount.Typ, amount.Id)]);
    }

    /// <inheritdoc cref="Exchange"/>
    public void Pay(Player player, params IEnumerable<Amount> cost) => Exchange(player, cost, []);

    /// <inheritdoc cref="Exchange"/>
    public List<Amount> Grant(Player player, params IEnumerable<Amount> rewards) => Exchange(player, [], rewards);

    /// <summary>
    /// Changes the amounts and sends one notice; soldiers and heroes get notices of their own. Anything above an asset's limit is lost.
    /// </summary>
    /// <returns>The rewards to be shown, with bundles opened and equal entries added up.</returns>
    /// <exception cref="InvalidOperationException">The cost wasn't checked, and the player can't pay it.</exception>
    public List<Amount> Exchange(Player player, IEnumerable<Amount> cost, IEnumerable<Amount> rewards)
    {
        if (Check(player, cost).Fails(out var err))
            throw new InvalidOperationException($"An unchecked cost: {err}");

        var gained = Open(rewards);
        var soldiers = gained.FindAll(amount => amount.Typ == Amount.SoldierCard);
        var heroes = gained.FindAll(amount => amount.IsHero);
        var counted = gained.FindAll(amount => amount.Typ != Amount.SoldierCard && !amount.IsHero);

        ApplyExchange(player, Amount.Sum(cost), counted);
        if (soldiers is not []) player.Raise(new SoldiersGranted(soldiers));
        if (heroes is not []) player.Raise(new HeroesGranted(heroes));
        return gained;
    }

    void ApplyExchange(Player player, List<Amount> paid, List<Amount> gained)
    {
        var assets = player.Assets;
        foreach (var (typ, id, val) in paid) assets[typ, id] -= val;
        foreach (var amount in gained)
            assets[amount.Typ, amount.Id] = Math.Min(assets[amount.Typ, amount.Id] + amount.Val, LimitOf(amount));
        assets.StartGrowth(player);

        var changed = paid.Concat(gained).Select(amount => (amount.Typ, amount.Id)).Distinct().ToList();
        if (changed is not []) Notify(player, changed);
    }

    /// <summary>Replaces reward bundles by their contents, and adds up equal entries.</summary>
    public List<Amount> Open(IEnumerable<Amount> rewards)
    {
        return Amount.Sum(rewards.Where(amount => amount.Val > 0).SelectMany(Inside));

        IEnumerable<Amount> Inside(Amount amount) => amount.Typ == AssetType.ItemReward
            ? tables.Get<CReward>(amount.Id).Rewards().Select(content => (Amount)content * amount.Val)
            : [amount];
    }

    /// <summary>
    /// Returns what a shop hands over for an item. A pack of diamonds is opened immediately, because it would be forgotten in the bag.
    /// </summary>
    public Amount GoodsOf(int item)
    {
        var effects = tables.Get<CItem>(item).CategoryParam?.Effect;
        return effects is [{ Typ: AssetType.Vm, Id: CfgConst.DiamondId } diamonds] ? diamonds : Amount.Item(item);
    }

    /// <summary>Returns how often these goods can still be bought today, given the daily limits of the currencies in them.</summary>
    public long PurchasesLeft(Player player, IEnumerable<Amount> goods) => Amount.Sum(goods)
        .Where(good => good is { Typ: AssetType.Vm, Val: > 0 })
        .Select(good => AmountLeftForSale(player, good.Id) / good.Val)
        .DefaultIfEmpty(long.MaxValue)
        .Min();

    /// <summary>
    /// Sells goods, unless the player can't afford them, has no room, or would exceed the daily limit for gold or hero experience.
    /// </summary>
    /// <param name="content">Currencies that the goods contain.</param>
    public ErrCode TryBuy(Player player, List<Amount> price, List<Amount> goods, IEnumerable<Amount>? content = null)
    {
        if (CheckCapacity(player, goods).Fails(out var full)) return full;
        if (Check(player, price).Fails(out var shortage)) return shortage;

        var currencies = Amount.Sum(goods.Concat(content ?? []).Where(good => good.Typ == AssetType.Vm));
        if (PurchasesLeft(player, currencies) < 1) return ErrCodeAssetMaxGet;

        var bought = player.BoughtToday.Currencies;
        foreach (var good in currencies) bought.Increase(good.Id, good.Val);
        Exchange(player, price, goods);
        if (currencies is not []) player.Raise(new CurrencyBought());
        return ErrCodeSuccess;
    }

    long AmountLeftForSale(Player player, int currency) => Math.Max(
        0, tables.MaxForSale(player.Progress.Stage, currency) - player.BoughtToday.Currencies.GetValueOrDefault(currency));

    ErrCode BuyForDiamonds(Player player, List<Amount> requested)
    {
        if (requested is [] || requested.Exists(amount => amount.Val is <= 0 or > int.MaxValue)) return ErrCodeAssetParamErr;
        if (!requested.TrueForAll(IsForSale)) return ErrCodeAssetCfgErr;

        long price = requested.Sum(amount => (long)tables.QuickBuyPrice(amount.Id, amount.Val)!.Value);
        return TryBuy(player, [Amount.Diamonds(price)], requested);
    }

    bool IsForSale(Amount requested) => tables.All<CR8QuickBuy>().Any(row => requested.IsSameAssetAs(row.ItemId));

    long LimitOf(Amount amount)
    {
        long? limit = amount.Typ switch
        {
            AssetType.Vm => tables.Find<CVm>(amount.Id)?.MaxOwn,
            AssetType.Item => tables.Find<CItem>(amount.Id)?.MaxOwn,
            AssetType.Rss => tables.Find<CRss>(amount.Id)?.MaxOwn,
            _ => null,
        };
        return limit > 0 ? limit.Value : long.MaxValue;
    }

    static ErrCode ShortageError(Amount amount) => amount switch
    {
        (AssetType.Vm, CfgConst.GoldId, _) => ErrCodeAssetCountCoin,
        (AssetType.Vm, CfgConst.DiamondId, _) => ErrCodeAssetCountGold,
        (AssetType.Item, _, _) => ErrCodeAssetCountItem,
        (AssetType.Recover, RecoverType.Energy, _) => ErrCodeAssetCountEnergyGauge,
        (AssetType.Recover, _, _) => ErrCodeAssetCountRecover,
        _ => ErrCodeAssetCount,
    };

    static void Notify(Player player, IEnumerable<(string Typ, int Id)> changed) => player.Send(new AssetNtf
    {
        assets = [.. changed.Select(asset => new Asset
        {
            typ = asset.Typ,
            ID = asset.Id,
            val = player.Assets[asset.Typ, asset.Id],
            grow = asset.Typ == AssetType.Recover ? player.Assets.GrowthOf(player, asset.Id) : null!,
        })],
    });
}

/// <summary>The player has bought currencies, some of which have a daily limit.</summary>
sealed record CurrencyBought : PlayerEvent;

/// <summary>The player gets soldier cards (id: the army's row). <see cref="CampFeature"/> puts them on the board or in the camp.</summary>
sealed record SoldiersGranted(List<Amount> Cards) : PlayerEvent;

/// <summary>The player gets heroes (id: the hero's row).</summary>
sealed record HeroesGranted(List<Amount> Heroes) : PlayerEvent;
