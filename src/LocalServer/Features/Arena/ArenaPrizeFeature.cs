namespace LocalServer;

/// <summary>The point rewards, each of which can be claimed once a season, and the shop where players spend their medals.</summary>
sealed class ArenaPrizeFeature(TableSet tables, AssetFeature assets, MailFeature mail)
{
    public ArenaGetScoreRewardAck Claim(Player player, ArenaGetScoreRewardReq request)
    {
        if (tables.Find<CArenaPointReward>(request.index) is not { } row) return ErrCodeWrongParam;
        if (!IsUnclaimed(player.Arena, row)) return ErrCodeArenaPointRewards;

        player.Arena.Claimed.Add(row.Id);
        assets.Grant(player, GoodsOf(row));
        return new() { Index = row.Id };
    }

    /// <summary>Sends the rewards that the player has forgotten to claim, before the points of the season are reset.</summary>
    public void SendUnclaimed(Player player)
    {
        CArenaPointReward[] waiting = [.. tables.All<CArenaPointReward>().Where(row => IsUnclaimed(player.Arena, row))];
        player.Arena.Claimed.AddRange(waiting.Select(row => row.Id));
        mail.SendUnclaimed(player, LetterArg.Text("City_name_arena"), waiting.SelectMany(GoodsOf));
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

    static bool IsUnclaimed(Arena arena, CArenaPointReward row) => arena.BestScore >= row.Point && !arena.Claimed.Contains(row.Id);

    IEnumerable<Amount> GoodsOf(CArenaPointReward row) => [.. tables.Get<CReward>(row.Reward).View];

    ErrCode TryBuy(Player player, ArenaShopBuyReq request, int before)
    {
        if (tables.Find<CArenaStoreItem>(request.cfgID) is not { Price: [var price, ..] } row) return ErrCodeShopBuyItemNoExist;
        if (request.num == 0) return ErrCodeWrongParam;
        if (request.num > row.Limit - before) return ErrCodeShopBuyLimitErr;

        return assets.TryBuy(player, [(Amount)price * request.num], [(Amount)row.Good * request.num]);
    }
}
