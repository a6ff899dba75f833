namespace Logic;

/// <summary>Claims rewards for watching videos, and keeps track of the number of videos.</summary>
public sealed class AdShopMgr : SessionIns<AdShopMgr>
{
    /// <summary>Switch for testers that makes <see cref="ImADReward"/> return true for all rows.</summary>
    public static bool SkipADByGM;

    public void InitData()
    {
        AdShopGameData.I.InitData();
        MessageMgr.RegisterMsg<AdShopAck>(this, OnList, silentRefusal: true);
        MessageMgr.RegisterMsg<AdGoodsNtf>(this, notice => Update(notice.goods));
        MessageMgr.RegisterMsg<BuyAdGoodAck>(this, OnClaimed, silentRefusal: true);
        AdShopReq();
    }

    public void AdShopReq() => MessageMgr.Send(new AdShopReq());

    /// <summary>Claims the reward for a video.</summary>
    public void BuyAdItem(int adCfgId, params IEnumerable<int> paramData) =>
        MessageMgr.Send(new BuyAdGoodReq { cfgId = adCfgId, intParams = [.. paramData] });

    /// <summary>Whether the player may skip the video. The game doesn't use it.</summary>
    public bool ImADReward(int adShopId)
    {
        if (CH<CADShop>.I(adShopId) is not { } row) return false;

        return SkipADByGM || (row.Skip == 1 && MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common));
    }

    static void OnList(AdShopAck answer)
    {
        if (answer.errCode == ErrCodeSuccess) Update(answer.adGoods);
    }

    static void Update(IEnumerable<AdGoods> groups)
    {
        foreach (var group in groups) AdShopGameData.I.UpdateAdShopData(group);
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.AdShop);
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.TreasureBox);
    }

    static void OnClaimed(BuyAdGoodAck answer)
    {
        if (answer.errCode != ErrCodeSuccess || answer.adGoods == null) return;

        Update([answer.adGoods]);
        if (answer.rewards is not []) UIHelper.ShowReward(answer.rewards, typeIndex: 1);
    }
}
