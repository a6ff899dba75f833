using Game.Config;

namespace LocalServer;

/// <summary>Sells items and gold for diamonds, with a daily limit for each.</summary>
sealed class ItemStoreFeature(TableSet tables, AssetFeature assets, ItemFeature items, PropertyFeature properties)
{
    /// <summary>The <see cref="CItemStore.LimitSign"/> of items whose limit can be raised by the player's bonuses.</summary>
    const string ArenaTickets = "ArenaTicket";

    public ItemStoreAck List(Player player, ItemStoreReq request) => new()
    {
        items =
        [
            .. tables.All<CItemStore>().Select(row => new ItemStoreItem
            {
                cfgID = row.Id,
                assets = (Amount)row.ItemId,
                costs = row.CostAsset.ToRecords(),
                times = UsedLimit(player, row),
            }),
        ],
    };

    [OpensWith("Unlock_Shop_1")]
    public ItemStoreBuyAck Buy(Player player, ItemStoreBuyReq request)
    {
        var err = TryBuy(player, request.cfgID, request.count);
        int used = tables.Find<CItemStore>(request.cfgID) is { } row ? UsedLimit(player, row) : 0;
        return new() { errCode = err, itemId = request.cfgID, count = used };
    }

    /// <summary>Buys items and uses them. Items without an effect aren't sold like this.</summary>
    [OpensWith("Unlock_Shop_1")]
    public ItemStoreBuyUseAck BuyAndUse(Player player, ItemStoreBuyUseReq request)
    {
        var err = TryBuyAndUse(player, request);
        return new() { errCode = err, cfgID = request.item?.CfgID ?? 0, count = request.count };
    }

    ErrCode TryBuyAndUse(Player player, ItemStoreBuyUseReq request)
    {
        if (CheckBuyAndUse(request).Fails(out var err)) return err;
        if (TryBuy(player, request.cfgID, request.count).Fails(out err)) return err;

        items.Use(player, new UseItemReq { items = [request.item] });

        // The answer doesn't contain how many are left.
        Notify(player);
        return ErrCodeSuccess;
    }

    public void OnRenewed(Player player, ItemStoreRenewed _) => Notify(player);

    public void OnReconnected(Player player, Reconnected _) => Notify(player);

    /// <summary>At later stages, players can buy more gold per day.</summary>
    public void OnStageWon(Player player, StageWon _) => Notify(player);

    /// <summary>Other items that contain the same currency can now be bought less often.</summary>
    public void OnCurrencyBought(Player player, CurrencyBought _) => Notify(player);

    void Notify(Player player) => player.Send(List(player, new ItemStoreReq()));

    /// <summary>
    /// Returns how much of an item's limit is gone, because it was bought, or because more would exceed the daily limit for a currency.
    /// </summary>
    int UsedLimit(Player player, CItemStore row)
    {
        var goods = (Amount)row.ItemId;
        long possible = assets.PurchasesLeft(player, items.ContentOf(goods).Append(goods));
        int limit = LimitOf(player, row);
        long left = Math.Min(limit - TimesBought(player, row.Id), possible);
        return limit - (int)left;
    }

    static int TimesBought(Player player, int storeId) => player.BoughtToday.StoreEntries.GetValueOrDefault(storeId);

    int LimitOf(Player player, CItemStore row)
    {
        if (row.LimitSign != ArenaTickets) return row.Limit;

        return row.Limit + (int)properties.Of(player)(GameConfig.PROP_ARENA_TICKETS);
    }

    ErrCode CheckBuyAndUse(ItemStoreBuyUseReq request)
    {
        if (tables.Find<CItemStore>(request.cfgID) is not { } row) return ErrCodeShopBuyItemNoExist;

        bool usesWhatItBuys = request.item is { } use && Amount.Item(use.CfgID, use.count) == (Amount)row.ItemId * request.count;
        return usesWhatItBuys ? items.CheckEffects([request.item!]) : ErrCodeWrongParam;
    }

    ErrCode TryBuy(Player player, int storeId, int count)
    {
        if (tables.Find<CItemStore>(storeId) is not { CostAsset: [_, ..] } row) return ErrCodeShopBuyItemNoExist;
        if (count < 1) return ErrCodeWrongParam;
        if (count > LimitOf(player, row) - TimesBought(player, storeId)) return ErrCodeShopBuyLimitErr;

        var goods = (Amount)row.ItemId * count;
        if (assets.TryBuy(player, [.. row.CostAsset.Times(count)], [goods], items.ContentOf(goods)).Fails(out var err)) return err;

        player.BoughtToday.StoreEntries.Increase(storeId, count);
        player.Schedule(new ItemStoreRenewed(), player.EndOfDay);
        return ErrCodeSuccess;
    }
}

/// <summary>A new day has begun, and the player can buy everything again.</summary>
sealed record ItemStoreRenewed : PlayerEvent;
