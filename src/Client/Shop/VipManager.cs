namespace Logic;

/// <summary>Updates the player's VIP level, and opens its windows.</summary>
public sealed class VipManager : SessionIns<VipManager>
{
    public void InitData()
    {
        VipGameData.I.InitData();
        MessageMgr.RegisterMsg<VipInfoAck>(this, OnInfo, silentRefusal: true);
        MessageMgr.RegisterMsg<VipInfoNtf>(this, notice => Update(notice.info));
        MessageMgr.RegisterMsg<VipFreeRewardAck>(this, OnFreeReward);
        MessageMgr.Send(new VipInfoReq());
    }

    public void VipFreeRewardAckReq()
    {
        ShopBagMgr.I.EnableSyncRedInfo(false);
        MessageMgr.SendOnce(new VipFreeRewardReq());
    }

    public void OpenVip() => PopupManager.I.ShowLayer<UIVip>();

    /// <inheritdoc cref="SubShopMgr.GetShopInfoReq"/>
    public void OpenVipStore(Context? asker = null) => SubShopMgr.I.GetShopInfoReq(ShopType.SHOP_VIP, asker);

    /// <summary>Whether today's free gift can be claimed.</summary>
    public bool GetVipRed() => VipGameData.I.GetSelfVipInfo() is { isGetFree: false };

    static void OnInfo(VipInfoAck answer)
    {
        if (answer.err == ErrCodeSuccess) Update(answer.info);
    }

    static void Update(VipInfo? info)
    {
        if (info == null) return;

        int levelBefore = VipGameData.I.curVipLevel;
        VipGameData.I.UpdateVipData(info);
        EventMgr.FireEvent(TEventType.VipInfoChanged, levelBefore);
    }

    static void OnFreeReward(VipFreeRewardAck answer)
    {
        ShopBagMgr.I.EnableSyncRedInfo(true);
        EventMgr.FireEvent(TEventType.VipFreeRewardAck, answer.assets);
        if (answer.assets is not []) UIGetRewardList.Show(answer.assets);
    }
}
