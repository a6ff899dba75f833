namespace LocalServer;

/// <summary>The dragon's gifts. After each one, the player has to wait for the next.</summary>
sealed class DragonGiftFeature(TableSet tables, AssetFeature assets)
{
    public GetOnlineRewardInfoAck Show(Player player, GetOnlineRewardInfoReq request)
    {
        LimitWait(player);
        return new() { onlineReward = Describe(player) };
    }

    public TakeOnlineRewardAck Claim(Player player, TakeOnlineRewardReq request)
    {
        LimitWait(player);
        var gift = Describe(player);
        if (Check(player, gift, request.id).Fails(out var err)) return new() { err = err, onlineReward = gift };

        var row = tables.Get<COnlineReward>(request.id);
        player.Dragon.GiftsTaken++;
        player.Dragon.NextGiftAt = player.NowSeconds + row.Time;
        var rewards = assets.Grant(player, tables.GoodsOfReward(row.Reward));
        return new() { onlineReward = Describe(player), rewards = [.. rewards] };
    }

    static ErrCode Check(Player player, OnlineReward gift, int wantedId)
    {
        if (gift.onlineRewardObj is not { } next) return ErrCodeOnlineRewardUnInit;
        if (next.Id != wantedId) return ErrCodeOnlineRewardReqIdNotEqualCurrId;
        if (player.NowSeconds < next.EndTime) return ErrCodeOnlineRewardUnFinish;
        return ErrCodeSuccess;
    }

    /// <summary>Offers the dragon's first gift as soon as the dragon is unlocked.</summary>
    public void OnStageWon(Player player, StageWon _)
    {
        if (!player.IsOpen(DragonFeature.UnlockKey) || player.Dragon.GiftsTaken > 0) return;

        LimitWait(player);
        player.Send(new OnlineRewardNtf { onlineReward = Describe(player) });
    }

    /// <summary>Limits the wait to the longest one in the table, in case the clock was set back.</summary>
    void LimitWait(Player player)
    {
        long maxWait = tables.All<COnlineReward>().Max(gift => gift.Time);
        player.Dragon.NextGiftAt = Math.Min(player.Dragon.NextGiftAt, player.NowSeconds + maxWait);
    }

    OnlineReward Describe(Player player)
    {
        if (!player.IsOpen(DragonFeature.UnlockKey)) return new();

        var dragon = player.Dragon;
        var gifts = tables.All<COnlineReward>();
        var next = gifts[dragon.GiftsTaken % gifts.Count];
        return new() { takenRewardNum = dragon.GiftsTaken, onlineRewardObj = new() { Id = next.Id, EndTime = dragon.NextGiftAt } };
    }
}
