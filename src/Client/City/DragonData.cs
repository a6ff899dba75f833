namespace Logic;

/// <summary>The player's dragon: its name, appearance and four technologies, and its next gift.</summary>
public sealed class DragonData : SessionIns<DragonData>
{
    public DragonDataInfo mDragonInfo { get; private set; } = new();

    public OnlineReward? mOnlineReward { get; private set; }

    public void Init()
    {
        mDragonInfo = new();
        RegMsg();
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, Ask, this);
        Ask();
    }

    public void RegMsg()
    {
        MessageMgr.RegisterMsg<DragonInfoAck>(this, OnDragonInfoAck);
        MessageMgr.RegisterMsg<DragonInfoNtf>(this, notice => mDragonInfo.UpdateNetData(notice.info));
        MessageMgr.RegisterMsg<DragonUpgradeAck>(this, OnDragonUpgradeAck);
        MessageMgr.RegisterMsg<DragonRenameAck>(this, OnDragonRenameAck, silentRefusal: true);
        MessageMgr.RegisterMsg<TakeOnlineRewardAck>(this, OnTakeOnlineRewardAck);
        MessageMgr.RegisterMsg<OnlineRewardNtf>(this, notice => UpdateReward(notice.onlineReward));
        MessageMgr.RegisterMsg<GetOnlineRewardInfoAck>(this, answer => UpdateReward(answer.onlineReward));
    }

    /// <summary>The level of the technology of that quality; 0 while it is locked.</summary>
    public int TechLevel(int quality) => mDragonInfo.TechOf(quality).Level;

    /// <summary>Buys several levels at once. If the player can't pay for all of them, none is bought.</summary>
    public void UpgradDragonTech(int quality, int times) => MessageMgr.Send(new DragonUpgradeReq { quality = quality, times = times });

    public void ReName(string name) => MessageMgr.Send(new DragonRenameReq { name = name });

    /// <summary>Requests the dragon's data. Repeated after each reconnect, since an answer may have been lost.</summary>
    static void Ask()
    {
        MessageMgr.Send(new DragonInfoReq());
        MessageMgr.Send(new GetOnlineRewardInfoReq());
    }

    void OnDragonInfoAck(DragonInfoAck answer)
    {
        mDragonInfo.Name = answer.name;
        mDragonInfo.Rank = answer.rank;
        foreach (var (quality, level) in answer.techs) mDragonInfo.TechOf(quality).Level = level;
        mDragonInfo.UpdateNetData(answer.info);
    }

    void OnDragonUpgradeAck(DragonUpgradeAck answer)
    {
        if (answer.err != ErrCodeSuccess)
        {
            // Resets the levels that were shown while the player held the button.
            EventMgr.FireEvent(TEventType.DragonDataRefresh);
            return;
        }

        var tech = mDragonInfo.TechOf(answer.quality);
        tech.Level = answer.level;
        mDragonInfo.Rank = answer.rank;
        EventMgr.FireEvent(TEventType.DragonTechUp, tech);
    }

    void OnDragonRenameAck(DragonRenameAck answer)
    {
        if (answer.err != ErrCodeSuccess)
        {
            // Errors about names don't show a toast automatically, since other windows display them next to the field. The dragon's is
            // closed by now.
            FloatTips.FloatErrcodeMsg(answer.err);
            return;
        }

        mDragonInfo.Name = answer.name;
        EventMgr.FireEvent(TEventType.DragonRename);
    }

    void OnTakeOnlineRewardAck(TakeOnlineRewardAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        UpdateReward(answer.onlineReward);
        PopupManager.I.ShowPanel<UIDragonKingGift>(new UIDragonKingGiftData { rewards = answer.rewards });
    }

    void UpdateReward(OnlineReward? reward)
    {
        mOnlineReward = reward;
        EventMgr.FireEvent(TEventType.DragonOnlineRewardRefresh);
    }
}
