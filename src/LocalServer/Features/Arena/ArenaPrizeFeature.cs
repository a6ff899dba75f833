namespace LocalServer;

/// <summary>What points and medals bring: the point rewards, each once a season, and the arena's shop.</summary>
sealed class ArenaPrizeFeature(TableSet tables, AssetFeature assets)
{
    /// <summary>The window shows the reward itself.</summary>
    public ArenaGetScoreRewardAck Claim(Player player, ArenaGetScoreRewardReq request)
    {
        var arena = player.Arena;
        if (tables.Find<CArenaPointReward>(request.index) is not { } row) return ErrCodeWrongParam;
        if (arena.BestScore < row.Point || arena.Claimed.Contains(row.Id)) return ErrCodeArenaPointRewards;

        arena.Claimed.Add(row.Id);
        assets.Grant(player, [.. tables.Get<CReward>(row.Reward).View]);
        return new() { Index = row.Id };
    }

    [OpensWith(ArenaSection.Key)]
    public ArenaShopBuyAck Buy(Player player, ArenaShopBuyReq request)
    {
        var bought = player.Arena.Bought;
        int before = bought.GetValueOrDefault(request.cfgID);
        var err = TryBuy(player, request, before);
        if (err == ErrCodeSuccess) bought[request.cfgID] = before + (int)request.num;
        return new() { err = err, id = request.cfgID, itemNum = bought.GetValueOrDefault(request.cfgID) };
    }

    ErrCode TryBuy(Player player, ArenaShopBuyReq request, int before)
    {
        if (tables.Find<CArenaStoreItem>(request.cfgID) is not { Price: [var price, ..] } row) return ErrCodeShopBuyItemNoExist;
        if (request.num == 0) return ErrCodeWrongParam;
        if (request.num > row.Limit - before) return ErrCodeShopBuyLimitErr;

        return assets.TryBuy(player, [(Amount)price * request.num], [(Amount)row.Good * request.num]);
    }
}
