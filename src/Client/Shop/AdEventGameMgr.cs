namespace Logic;

/// <summary>
/// Offers for the field. They are made by the server, accepted or declined by the player, and last for a number of levels.
/// </summary>
public sealed partial class AdEventGameMgr : SessionIns<AdEventGameMgr>
{
    /// <summary>The count that the server has sent for each offer, by its row. Reduced when the player accepts the offer.</summary>
    readonly Dictionary<int, int> eventIdCountDic = [];

    /// <summary>Whether to suppress news and offers when the clouds have opened.</summary>
    public bool changeSceneRet;

    /// <summary>Row of the offer that is waiting to be shown; 0 for none.</summary>
    public int PendingOffer { get; set; }

    /// <summary>Whether the last report sent by <see cref="OnAdEventEndReq"/> was a success.</summary>
    public bool IsSucceedAd { get; private set; }

    static AdEventGameData Current => AdEventGameData.I;

    static bool IsHelpSpeeding => LAllianceHelp.I.CurState == UnionHelpState.SpeedUping;

    public void InitData()
    {
        MessageMgr.RegisterMsg<AdEventNtf>(this, notice => OnOffered(notice.CfgId));
        MessageMgr.RegisterMsg<AdEventEndAck>(this, OnEnded);
        MessageMgr.RegisterMsg<AdEventAck>(this, OnList);
        MessageMgr.RegisterMsg<AdEventCostAck>(this, OnPaid);
        MessageMgr.Send(new AdEventReq());
    }

    /// <summary>Replaces the offer on the main screen. 0 removes it.</summary>
    public void SetPendingOffer(int cfgId)
    {
        PendingOffer = cfgId;
        EventMgr.FireEvent(TEventType.FieldOfferChanged);
    }

    /// <summary>Accepts an offer by paying for it.</summary>
    public void OnAdEventCostReq(int cfgId) => MessageMgr.Send(new AdEventCostReq { cfgId = cfgId });

    /// <summary>Tells the server that the offer was accepted or declined, or what has become of its monsters.</summary>
    public void OnAdEventEndReq(int cfgId, bool succeed, int type, int param)
    {
        if (CH<CEvents>.I(cfgId) is not { } row)
        {
            Current.ClearOffer();
            return;
        }

        Current.Cfg = row;
        IsSucceedAd = succeed;
        var answer = new AdEventEndReq { cfgId = cfgId, succ = succeed, param = param };

        // Sent again after a reconnect.
        if (succeed && type == (int)AdEventEnum.challengeGame)
            RequestOutbox.I.Send(answer, isKept: false);
        else
            MessageMgr.Send(answer);
        if (!succeed) Current.ClearOffer();
    }

    /// <summary>Called when the player has accepted the offer.</summary>
    public void UpdateEventDic(int cfgID)
    {
        if (eventIdCountDic.ContainsKey(cfgID)) eventIdCountDic[cfgID]--;
    }

    public bool CheckEventDic(int cfgId) => eventIdCountDic.GetValueOrDefault(cfgId) > 0;

    /// <summary>Called when one of the offer's monsters has been killed.</summary>
    public void CheckRewardEvent()
    {
        if (Current.CheckEventState(AdEventEnum.GetProp))
            ShopMgr.I.OnMakeRewardReq(Current.Cfg!.Param2, rewards => UIHelper.ShowFlyEffect(rewards));
        else if (Current.CheckEventState(AdEventEnum.SummonCoinEnemy))
            UIHelper.ShowFlyEffect([new TypIDVal { typ = AssetType.Vm, ID = ConfigID.VM_Gold, val = 1 }]);
    }

    /// <summary>
    /// Starts an accepted offer. Additional monsters appear immediately, the other effects once the server has confirmed the offer.
    /// </summary>
    public void Take(CEvents row)
    {
        Current.Cfg = row;
        if (SpawnsMonsters(row))
            ApplyEffect(row);
        else if (row.Type != (int)AdEventEnum.LevelUpSolider)
            OnAdEventEndReq(row.Id, succeed: true, row.Type, param: 0);
    }

    /// <summary>Called when a level has ended. Ends the accepted offer if its time is up.</summary>
    public void CheckOrClearAdEvent()
    {
        if (LevelGameData.I.IsNextBossGameLevel) SetPendingOffer(0);
        if (CloseOpenOffer() || Current.Cfg is not { } row) return;

        Current.CountLevel();
        if (!Current.CheckAdEventIsOver()) return;

        End(row);
        Current.ClearOffer();
    }

    /// <summary>Declines the offer that the player is still looking at. Returns false if there is none.</summary>
    static bool CloseOpenOffer()
    {
        if (!PopupManager.I.ClosePopup<UIAdEventPop>()) return false;

        PopupManager.I.ClosePopup<UIMsgBox>();
        return true;
    }

    static void OnPaid(AdEventCostAck answer)
    {
        if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.AdEventGame, answer.cfgId);
    }

    void OnList(AdEventAck answer)
    {
        foreach (var offer in answer.events) eventIdCountDic[offer.cfgId] = offer.limitCnt;
    }

    /// <summary>Shows the offer, or declines a speed-up during the alliance's help.</summary>
    void OnOffered(int cfgId)
    {
        if (CH<CEvents>.I(cfgId) is not { } row) return;

        if (row.Type == (int)AdEventEnum.SpeedGame && IsHelpSpeeding)
            OnAdEventEndReq(cfgId, succeed: false, row.Type, param: 0);
        else
            SetPendingOffer(cfgId);
    }

    /// <summary>Handles the answer to <see cref="OnAdEventEndReq"/>. If the player has accepted the offer, its effect starts.</summary>
    void OnEnded(AdEventEndAck answer)
    {
        if (answer.err == ErrCodeSuccess && IsSucceedAd && Current.Cfg is { } row && !SpawnsMonsters(row)) ApplyEffect(row);
    }
}
