using Game.Level;

namespace Logic;

/// <summary>
/// Offers for the field: the server makes them, the player takes or leaves them, and what was taken lasts for some levels.
/// </summary>
public sealed partial class AdEventGameMgr : SessionIns<AdEventGameMgr>
{
    /// <summary>How often each offer can still be taken, by its row.</summary>
    readonly Dictionary<int, int> eventIdCountDic = [];

    /// <summary>Whether the clouds that came last hid a change of scene, not a login.</summary>
    public bool changeSceneRet;

    /// <summary>The offer's row; 0 for none. It waits until the player looks at the chapter.</summary>
    public int WaitingOffer { get; set; }

    /// <summary>Whether the player has taken the last offer.</summary>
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

    /// <summary>Shows an offer on the main screen in place of the last; 0 takes that back.</summary>
    public void Offer(int cfgId)
    {
        WaitingOffer = cfgId;
        EventMgr.FireEvent(TEventType.FieldOfferChanged);
    }

    /// <summary>Takes an offer by paying for it.</summary>
    public void OnAdEventCostReq(int cfgId) => MessageMgr.Send(new AdEventCostReq { cfgId = cfgId });

    /// <summary>Tells the server that the offer was taken or left, or what has become of its monsters.</summary>
    public void OnAdEventEndReq(int cfgId, bool succeed, int type, int param)
    {
        if (CH<CEvents>.I(cfgId) is not { } row)
        {
            Current.Forget();
            return;
        }

        Current.Cfg = row;
        IsSucceedAd = succeed;
        var answer = new AdEventEndReq { cfgId = cfgId, succ = succeed, param = param };

        // The server must not believe that the player is in the field while he waits for its word.
        if (succeed && type == (int)AdEventEnum.challengeGame)
            Deliveries.I.Send(answer, isKept: false);
        else
            MessageMgr.Send(answer);
        if (!succeed) Current.Forget();
    }

    /// <summary>Takes away one of the offer's uses.</summary>
    public void UpdateEventDic(int cfgID)
    {
        if (eventIdCountDic.ContainsKey(cfgID)) eventIdCountDic[cfgID]--;
    }

    public bool CheckEventDic(int cfgId) => eventIdCountDic.GetValueOrDefault(cfgId) > 0;

    /// <summary>Called when one of the offer's monsters has fallen.</summary>
    public void CheckRewardEvent()
    {
        if (Current.CheckEventState(AdEventEnum.GetProp))
            ShopMgr.I.OnMakeRewardReq(Current.Cfg!.Param2, rewards => UIHelper.ShowFlyEffect(rewards));
        else if (Current.CheckEventState(AdEventEnum.SummonCoinEnemy))
            UIHelper.ShowFlyEffect([new TypIDVal { typ = AssetType.Vm, ID = ConfigID.VM_Gold, val = 1 }]);
    }

    /// <summary>Starts what the player has taken: more monsters come at once, all else needs the server's word.</summary>
    public void Take(CEvents row)
    {
        Current.Cfg = row;
        if (BringsMonsters(row))
            Begin(row);
        else if (row.Type != (int)AdEventEnum.LevelUpSolider)
            OnAdEventEndReq(row.Id, succeed: true, row.Type, param: 0);
    }

    /// <summary>Called when a level has ended, and with it perhaps what the player had taken.</summary>
    public void CheckOrClearAdEvent()
    {
        // Nobody joins a boss, and after him the visit is over.
        if (LevelGameData.I.IsNextBossGameLevel) Offer(0);
        if (CloseOpenOffer() || Current.Cfg is not { } row) return;

        Current.CountLevel();
        if (!Current.CheckAdEventIsOver()) return;

        End(row);
        Current.Forget();
    }

    /// <summary>Declines the offer at which the player is still looking. False if there is none.</summary>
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

    /// <summary>Levels may end before the player looks at it, so nothing counts until it is taken.</summary>
    void OnOffered(int cfgId)
    {
        if (CH<CEvents>.I(cfgId) is not { } row) return;

        if (row.Type == (int)AdEventEnum.SpeedGame && IsHelpSpeeding)
            OnAdEventEndReq(cfgId, succeed: false, row.Type, param: 0);
        else
            Offer(cfgId);
    }

    /// <summary>Called when the server has agreed to what the player has taken, or has heard how it ended.</summary>
    void OnEnded(AdEventEndAck answer)
    {
        if (answer.err == ErrCodeSuccess && IsSucceedAd && Current.Cfg is { } row && !BringsMonsters(row)) Begin(row);
    }
}
