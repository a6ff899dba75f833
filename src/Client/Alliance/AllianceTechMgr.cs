namespace Logic;

/// <summary>Requests the alliance's technologies, and sends donations and research orders.</summary>
public sealed class AllianceTechMgr : SessionIns<AllianceTechMgr>
{
    static AllianceTechGameData Techs => AllianceTechGameData.I;

    public void InitData()
    {
        MessageMgr.RegisterMsg<UnionTechAck>(this, answer => OnTechsReceived(answer.techs), silentRefusal: true);
        MessageMgr.RegisterMsg<UnionTechNtf>(this, notice => OnTechsReceived(notice.tech));
        MessageMgr.RegisterMsg<UnionTechDonateR8Ack>(this, OnDonated);
        MessageMgr.RegisterMsg<ResearchUnionTechAck>(this, OnResearched);
        MessageMgr.RegisterMsg<RecommendUnionTechAck>(this, OnRecommended);
        EventMgr.RegisterEvent(TEventType.AllianceJoining, ReqTech, this);
        EventMgr.RegisterEvent(TEventType.AllianceExitSuccess, Techs.ClearTechData, this);
        Techs.ClearTechData();
    }

    /// <summary>Clears all technologies, and requests those of the player's current alliance.</summary>
    public void ReqTech()
    {
        Techs.ClearTechData();
        if (LPlayer.I.IsPlayerInUnion()) MessageMgr.Send(new UnionTechReq());
    }

    public void ReqAllianceTechDonate(int groupId, DonateType type) =>
        MessageMgr.Send(new UnionTechDonateR8Req { groupId = groupId, dTyp = type });

    public void ResearchUnionTechReq(int groupId) => MessageMgr.Send(new ResearchUnionTechReq { groupId = groupId });

    public void RecommendUnionTechReq(int groupId, bool recommend) =>
        MessageMgr.Send(new RecommendUnionTechReq { groupId = groupId, isRecommend = recommend });

    static void OnTechsReceived(List<UnionTechR8> techs)
    {
        PlayerBuffHelper.TechDonateFull = false;
        foreach (var tech in techs) Techs.UpdateTechData(tech);
        EventMgr.FireEvent(TEventType.UnionTechNtf);
    }

    /// <summary>Stores the technology from an answer. Returns null if the request was refused or the tree doesn't contain it.</summary>
    static AllianceTechData? Keep(ErrCode err, UnionTechR8? record) =>
        err == ErrCodeSuccess && record != null ? Techs.UpdateTechData(record) : null;

    static void OnDonated(UnionTechDonateR8Ack answer)
    {
        if (Keep(answer.err, answer.tech) is not { } tech) return;

        EventMgr.FireEvent(TEventType.UnionTechDonateAck, tech, answer.multiple);
        EventMgr.FireEvent(TEventType.UnionTechNtf);
    }

    static void OnResearched(ResearchUnionTechAck answer)
    {
        if (Keep(answer.err, answer.tech) is not { } tech) return;

        EventMgr.FireEvent(TEventType.ResearchUnionTechAck, tech);
        EventMgr.FireEvent(TEventType.UnionTechNtf);
    }

    static void OnRecommended(RecommendUnionTechAck answer)
    {
        if (Keep(answer.err, answer.tech) is not { } tech) return;

        EventMgr.FireEvent(TEventType.RecommendUnionTechAck, tech);
        EventMgr.FireEvent(TEventType.UnionTechNtf);
        FloatTips.FloatKey(tech.recommend ? "UNION_recommend_tech_success" : "UNION_cancel_recommend_tech_success");
    }
}
