namespace Game.Data;

// Claims and purchases in events. The event's new state arrives as a notice.
public sealed partial class ActivityGameData
{
    /// <summary>Whether the daily tasks of a new day were requested and haven't arrived yet.</summary>
    bool isResetIng;

    public bool GetTaskResetState() => isResetIng;

    public void SetResetState(bool isReset) => isResetIng = isReset;

    public void ActvRechargeRewardReq(long actvId, int cfgId) =>
        MessageMgr.SendOnce(new ActvRechargeRewardReq { actvID = actvId, cfgID = cfgId });

    public void ActvBatpassRewardReq(long actvId, int cfgId, bool isFree) =>
        MessageMgr.SendOnce(new ActvBatpassRewardReq { actvID = actvId, cfgID = cfgId, isFree = isFree });

    public void ActvBatpassRewardsReq(long actvId) => MessageMgr.SendOnce(new ActvBatpassRewardsReq { actvID = actvId });

    public void ActvUnlockPurchaseReq(int contentId, long actvId) =>
        MessageMgr.SendOnce(new ActvUnlockPurchaseReq { contentId = contentId, actvID = actvId });

    public void ReqActvSignIn(long actvId, int day)
    {
        if (ActivityMgr.EanbleDebug)
            GrantSignIn(actvId, day);
        else
            MessageMgr.SendOnce(new ActvSignInReq { actvID = actvId, day = day });
    }

    public void ActvQuestRewardReq(long actvId, int cfgId) =>
        MessageMgr.SendOnce(new ActvQuestRewardReq { actvID = actvId, cfgID = cfgId });

    public void ReqTakeQuestReward(long actvId, int questID, int stage) =>
        MessageMgr.SendOnce(
            new ActvComQuestRewardReq { actvID = actvId, questID = questID, stage = stage },
            answer => FinishClaim(TEventType.TakeQuestRewardAck, answer.err, answer.rewards, actvId));

    public void ReqActvExchange(long actvID, int exchangeCfgID, int times)
    {
        if (ActivityMgr.EanbleDebug)
            GrantExchange(actvID, exchangeCfgID, times);
        else
            MessageMgr.SendOnce(new ActvExchangeReq { actvID = actvID, exchangeCfgID = exchangeCfgID, times = times });
    }

    public void ReqActvCalQuestReward(long actvID, int questID)
    {
        if (ActivityMgr.EanbleDebug)
        {
            GrantRoadQuest(actvID, questID);
            return;
        }

        MessageMgr.SendOnce(
            new ActvCalQuestRewardReq { actvID = actvID, questID = questID },
            answer => FinishClaim(TEventType.ActvCalQuestRewardAck, answer.err, answer.rewards, actvID));
    }

    public void ReqActvDiamondPaying(long actvID, int questID) =>
        MessageMgr.SendOnce(
            new ActvCalQuestExchangeItemsReq { actvID = actvID, questID = questID },
            answer => FinishClaim(TEventType.ActvCalQuestExchangeItemsAck, answer.err, answer.rewards, actvID));

    public void ReqActvCalChestReward(long actvID)
    {
        if (GetActvCalendarById(actvID) == null) return;

        MessageMgr.SendOnce(
            new ActvCalChestRewardReq { actvID = actvID },
            answer => FinishClaim(TEventType.ActvCalChestRewardAck, answer.err, answer.rewards, actvID));
    }

    /// <summary>Whether the sign-in event has a gift to claim. Ignores notices of events that are no longer listed.</summary>
    public bool CheckActvLoginHaveReward()
    {
        var listed = notices.Values.OfType<ActvLoginNtf>().FirstOrDefault(signIn => actvDic.ContainsKey(signIn.actvID));
        return listed != null && CheckActvLoginHaveReward(listed.actvID);
    }

    public bool CheckActvLoginHaveReward(long actvId) => GetActvLoginById(actvId)?.rewards.ContainsValue(false) == true;

    public bool CheckActvRechargeHaveReward(long actvId) => GetActvRechargeById(actvId)?.ri.Exists(step => !step.isReward) == true;

    /// <summary>Requests the event's new state and, if the claim succeeded, announces its rewards.</summary>
    void FinishClaim([Fires<List<TypIDVal>, long>] TEventType kind, ErrCode err, List<TypIDVal> rewards, long actvId)
    {
        ReqActvInfo(actvId);
        if (err == ErrCodeSuccess) EventMgr.FireEvent(kind, rewards, actvId);
    }

    /// <summary>Handles answers that name their event. For the others, the sender of the request keeps track of it.</summary>
    void SubscribeToClaims()
    {
        Subscribe<ActvRechargeRewardAck>(answer =>
            FinishClaim(TEventType.ActvRechargeRewardAck, answer.err, answer.rewards, answer.actvID));
        Subscribe<ActvBatpassRewardAck>(answer => FinishClaim(TEventType.ActvBatpassRewardAck, answer.err, answer.rewards, answer.actvID));
        Subscribe<ActvBatpassRewardsAck>(answer =>
            FinishClaim(TEventType.ActvBatpassRewardsAck, answer.err, answer.rewards, answer.actvID));
        Subscribe<ActvQuestRewardAck>(answer => FinishClaim(TEventType.ActvQuestRewardAck, answer.err, answer.assets, answer.actvID));
        Subscribe<ActvSignInAck>(answer => FinishClaim(TEventType.ActvSignInAck, answer.errCode, answer.awards, answer.actvID));
        Subscribe<ActvExchangeAck>(answer => FinishClaim(TEventType.ActvExchangeAck, answer.errCode, answer.awards, answer.actvID));
        Subscribe<ActvUnlockPurchaseAck>(OnPassUnlocked);
        Subscribe<ActvCalQuestScoreUpdateNtf>(OnRoadScore);

        void Subscribe<T>(Action<T> handler) where T : IMessage => MessageMgr.RegisterMsg(this, handler);
    }

    void OnRoadScore(ActvCalQuestScoreUpdateNtf notice)
    {
        GetActvCalendarById(notice.actvID)?.score = notice.score;
        EventMgr.FireEvent(TEventType.ActvCalQuestScoreUpdateNtf, notice);
    }

    void OnPassUnlocked(ActvUnlockPurchaseAck answer)
    {
        ReqActvInfo(answer.actvID);
        if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.ActvUnlockPurchaseAck);
    }
}
