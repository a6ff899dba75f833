namespace Game.Data;

// Grants claims locally, for when there is no server: see ActivityMgr.EanbleDebug.
public sealed partial class ActivityGameData
{
    void GrantSignIn(long actvId, int day)
    {
        if (GetActvLoginById(actvId) is not { } signIn) return;

        signIn.rewards[day] = true;
        var gift = signIn.cfgs.Find(row => row.cfgID == day);
        EventMgr.FireEvent(TEventType.ActvSignInAck, gift?.rewards ?? [], actvId);
    }

    void GrantExchange(long actvId, int exchangeCfgId, int times)
    {
        if (GetActvExchangeById(actvId) is not { } exchange) return;
        if (exchange.cfgs.Find(row => row.cfgID == exchangeCfgId) is not { } offer) return;

        exchange.limits.Find(limit => limit.cfgID == exchangeCfgId)?.cnt += times;
        MessageMgr.Notify(typeof(AssetNtf), new AssetNtf { assets = offer.needItems.ConvertAll(GetRemainder) });
        MessageMgr.Notify(typeof(ActvTmplExchangeNtf), exchange);
        EventMgr.FireEvent(TEventType.ActvExchangeAck, offer.exchangeItems, actvId);

        Asset GetRemainder(TypIDVal need) =>
            new() { typ = need.typ, ID = need.ID, val = ActivityExchangeModule.Owned(need) - times * need.val };
    }

    void GrantRoadQuest(long actvId, int questId)
    {
        if (GetActvCalendarById(actvId) is not { } road) return;
        if (road.cq.Find(quest => quest.cfgID == questId) is not { } claimed) return;

        claimed.state = QuestStateReward;
        road.score++;
        MessageMgr.Notify(typeof(ActvTmplCalendarNtf), road);
        var quest = road.questCfg.Find(row => row.cfgID == questId);
        EventMgr.FireEvent(TEventType.ActvCalQuestRewardAck, quest?.rewards ?? [], actvId);
    }
}
