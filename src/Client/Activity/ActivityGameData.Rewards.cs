namespace Game.Data;

// Claims and purchases in events. The answers only bring what was given; the new state comes as a notice of the event, and some servers
// send that only when asked.
public sealed partial class ActivityGameData
{
    /// <summary>Whether the day of the daily tasks is over and their new list hasn't come yet.</summary>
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

    public void ReqTakeQuestReward(long actvId, int questID, int stage) => MessageMgr.SendOnce(
        new ActvComQuestRewardReq { actvID = actvId, questID = questID, stage = stage }, answer =>
        {
            if (EndClaim(answer.err, actvId)) EventMgr.FireEvent(TEventType.TakeQuestRewardAck, answer.rewards, actvId);
        });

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

        MessageMgr.SendOnce(new ActvCalQuestRewardReq { actvID = actvID, questID = questID }, answer =>
        {
            if (EndClaim(answer.err, actvID)) EventMgr.FireEvent(TEventType.ActvCalQuestRewardAck, answer.rewards, actvID);
        });
    }

    public void ReqActvDiamondPaying(long actvID, int questID) =>
        MessageMgr.SendOnce(new ActvCalQuestExchangeItemsReq { actvID = actvID, questID = questID }, answer =>
        {
            if (EndClaim(answer.err, actvID)) EventMgr.FireEvent(TEventType.ActvCalQuestExchangeItemsAck, answer.rewards, actvID);
        });

    public void ReqActvCalChestReward(long actvID)
    {
        if (GetActvCalendarById(actvID) == null) return;

        MessageMgr.SendOnce(new ActvCalChestRewardReq { actvID = actvID }, answer =>
        {
            if (EndClaim(answer.err, actvID)) EventMgr.FireEvent(TEventType.ActvCalChestRewardAck, answer.rewards, actvID);
        });
    }

    /// <summary>Whether the sign-in has a gift to claim; the tutorial points at it. The notice of one that is over stays.</summary>
    public bool CheckActvLoginHaveReward()
    {
        var listed = notices.Values.OfType<ActvLoginNtf>().FirstOrDefault(signIn => actvDic.ContainsKey(signIn.actvID));
        return listed != null && CheckActvLoginHaveReward(listed.actvID);
    }

    public bool CheckActvLoginHaveReward(long actvId) => GetActvLoginById(actvId)?.rewards.ContainsValue(false) == true;

    public bool CheckActvRechargeHaveReward(long actvId) => GetActvRechargeById(actvId)?.ri.Exists(step => !step.isReward) == true;

    /// <summary>Asks for the event's state, also after a refusal: then the claim gets its button back.</summary>
    /// <returns>Whether it was granted.</returns>
    bool EndClaim(ErrCode err, long actvId)
    {
        ReqActvInfo(actvId);
        return err == ErrCodeSuccess;
    }

    /// <summary>Hears the answers that name their event. For all others, whoever has asked remembers it.</summary>
    void HearClaims()
    {
        OnClaimed<ActvRechargeRewardAck>(
            answer => answer.actvID, answer => EventMgr.FireEvent(TEventType.ActvRechargeRewardAck, answer.rewards, answer.actvID));
        OnClaimed<ActvBatpassRewardAck>(
            answer => answer.actvID, answer => EventMgr.FireEvent(TEventType.ActvBatpassRewardAck, answer.rewards, answer.actvID));
        OnClaimed<ActvBatpassRewardsAck>(
            answer => answer.actvID, answer => EventMgr.FireEvent(TEventType.ActvBatpassRewardsAck, answer.rewards, answer.actvID));
        OnClaimed<ActvUnlockPurchaseAck>(answer => answer.actvID, _ => EventMgr.FireEvent(TEventType.ActvUnlockPurchaseAck));
        OnClaimed<ActvQuestRewardAck>(
            answer => answer.actvID, answer => EventMgr.FireEvent(TEventType.ActvQuestRewardAck, answer.assets, answer.actvID));
        OnClaimed<ActvSignInAck>(
            answer => answer.actvID, answer => EventMgr.FireEvent(TEventType.ActvSignInAck, answer.awards, answer.actvID));
        OnClaimed<ActvExchangeAck>(
            answer => answer.actvID, answer => EventMgr.FireEvent(TEventType.ActvExchangeAck, answer.awards, answer.actvID));
        MessageMgr.RegisterMsg<ActvCalQuestScoreUpdateNtf>(this, OnRoadScore);
    }

    void OnRoadScore(ActvCalQuestScoreUpdateNtf notice)
    {
        GetActvCalendarById(notice.actvID)?.score = notice.score;
        EventMgr.FireEvent(TEventType.ActvCalQuestScoreUpdateNtf, notice);
    }

    void OnClaimed<T>(Func<T, long> eventOf, Action<T> announce) where T : IResultMessage => MessageMgr.RegisterMsg<T>(this, answer =>
    {
        if (EndClaim(answer.Result, eventOf(answer))) announce(answer);
    });
}
