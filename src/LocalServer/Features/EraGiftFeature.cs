namespace LocalServer;

/// <summary>What players can get for each era that they have reached: a free gift, and packs to buy.</summary>
sealed class EraGiftFeature(TableSet tables, AssetFeature assets, EraFeature eras)
{
    public EraGetGiftAck ClaimGift(Player player, EraGetGiftReq request)
    {
        if (player.Eras.Reached.Find(era => era.ID == request.eraID) is not { } era) return ErrCodeChapterID;
        if (tables.Get<CChapterReward>(era.ID).RewardId != request.giftID) return ErrCodeChapterCfg;
        if (era.claimed.Contains(era.ID)) return ErrCodeChapterIsRewarded;

        era.claimed.Add(era.ID);
        assets.Grant(player, tables.GoodsOfReward(request.giftID));
        return new() { eraID = era.ID, giftID = request.giftID, eraInfo = eras.Record(player) };
    }

    public void OnPackBought(Player player, PackBought bought)
    {
        if (bought.Pack.Kind != GiftType.Era) return;

        int era = bought.Pack.Param1;
        player.Eras.Reached.Find(reached => reached.ID == era)?.claimed.Add(bought.Pack.Id);
        player.Send(new EraBuyGiftNtf { eraID = era, giftID = bought.Pack.Id, eraInfo = eras.Record(player) });
    }
}
