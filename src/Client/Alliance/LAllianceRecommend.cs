namespace Logic;

/// <summary>Alliances to choose from: those that the server recommends, and those that a search has found.</summary>
public sealed class LAllianceRecommend : SessionIns<LAllianceRecommend>
{
    public UnionInfoEx Recommended { get; private set; } = new(UnionInfoType.Recommand, [], []);
    public UnionInfoEx Found { get; private set; } = new(UnionInfoType.Search, [], []);

    public void Init()
    {
        MessageMgr.RegisterMsg<RecommendUnionAck>(this, ack =>
        {
            Recommended = new(UnionInfoType.Recommand, ack.result, ack.applied);
            EventMgr.FireEvent(TEventType.AllianceRecommendUnionList, Recommended);
        });
        MessageMgr.RegisterMsg<UnionQueryByNameAck>(this, ack =>
        {
            Found = new(UnionInfoType.Search, [.. ack.result.OrderBy(alliance => alliance.power)], Recommended.Applied);
            EventMgr.FireEvent(TEventType.AllianceQueryList, Found);
        });
        MessageMgr.RegisterMsg<CancelApplyJoinUnionAck>(this, ack =>
        {
            bool isDone = ack.errCode == ErrCodeSuccess;
            if (isDone) RemoveApplication(ack.unionID);
            EventMgr.FireEvent(TEventType.AllianceCancelApply, isDone, ack.unionID);
        });
    }

    /// <summary>Searches for alliances by name. Without a name, requests the recommended ones.</summary>
    public void Search(string name)
    {
        if (name == "")
            RecommendUnionReq();
        else
            UnionQueryByNameReq(name);
    }

    public void RecommendUnionReq() => MessageMgr.SendOnce(new RecommendUnionReq());
    public void UnionQueryByNameReq(string name) => MessageMgr.SendOnce(new UnionQueryByNameReq { name = name });
    public void CancelApplyJoinUnionReq(long unionId) => MessageMgr.SendOnce(new CancelApplyJoinUnionReq { unionID = unionId });

    /// <summary>Adds or removes the mark that the player has applied to join an alliance.</summary>
    public void UpdateRecommendUnionListApplied(long unionId, bool isAdd)
    {
        if (isAdd)
            Recommended.Applied.Add(unionId);
        else
            Recommended.Applied.Remove(unionId);
    }

    public void UpdateUnionNeedApply(long unionId, bool needApply)
    {
        foreach (var alliance in Recommended.List.Where(alliance => alliance.ID == unionId))
            alliance.needApply = needApply;
    }

    /// <summary>
    /// Called when the player has cancelled an application, or when the alliance has refused it. Removes it from the client's lists.
    /// </summary>
    public void RemoveApplication(long unionId)
    {
        UpdateRecommendUnionListApplied(unionId, isAdd: false);
        LAllianceApplyRecord.I.Requests.RemoveAll(alliance => alliance.ID == unionId);
    }
}
