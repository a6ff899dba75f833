namespace Logic;

/// <summary>Players that the alliance can invite: those recommended by the server, and those found by a search.</summary>
public sealed class LAllianceInvited : SessionIns<LAllianceInvited>
{
    public List<PlayerBasicExtend> Recommended { get; private set; } = [];
    public List<PlayerBasicExtend> Found { get; private set; } = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionInviteRecommendPlayerAck>(this, ack =>
        {
            Recommended = ToRows(ack.result.Select(player => player.unifyInfo), ack.invitedPlayerID);
            EventMgr.FireEvent(TEventType.AllianceInviteRecommendPlayer, ack.errCode == ErrCodeSuccess, Recommended);
        });
        MessageMgr.RegisterMsg<QueryPlayerInviteJoinUnionAck>(this, ack =>
        {
            Found = ToRows(ack.result, ack.invitedPlayerID);
            EventMgr.FireEvent(TEventType.AllianceInviteQueryPlayer, ack.errCode == ErrCodeSuccess, Found);
        });
        MessageMgr.RegisterMsg<QueryPlayerByNameAck>(this, ack => EventMgr.FireEvent(TEventType.AllianceQueryPlayer, ack.result));
        MessageMgr.RegisterMsg<UnionInviteAck>(this, OnUnionInviteAck);
        MessageMgr.RegisterMsg<UnionCancelInviteAck>(this, ack =>
        {
            bool isDone = ack.errCode == ErrCodeSuccess;
            if (isDone) Mark(ack.targetPlayerID, isInvited: false);
            EventMgr.FireEvent(TEventType.AllianceCancelInvitePlayer, isDone, ack.targetPlayerID);
        });
    }

    /// <summary>Searches for players by name. Without a name, requests the recommended ones.</summary>
    public void Search(string name)
    {
        if (name == "")
            UnionInviteRecommendPlayerReq();
        else
            QueryPlayerInviteJoinUnionReq(name);
    }

    public void UnionInviteRecommendPlayerReq() => MessageMgr.Send(new UnionInviteRecommendPlayerReq());
    public void QueryPlayerInviteJoinUnionReq(string name) => MessageMgr.Send(new QueryPlayerInviteJoinUnionReq { name = name });
    public void QueryPlayerByNameReq(string name) => MessageMgr.Send(new QueryPlayerByNameReq { name = name });
    public void UnionCancelInviteReq(long playerId) => MessageMgr.Send(new UnionCancelInviteReq { targetPlayerID = playerId });

    static List<PlayerBasicExtend> ToRows(IEnumerable<UnifyPlayerInfo> players, List<long> invited) =>
        [.. players.Select(player => new PlayerBasicExtend(player, invited.Contains(player.ID)))];

    void OnUnionInviteAck(UnionInviteAck answer)
    {
        bool isDone = answer.errCode == ErrCodeSuccess;
        if (isDone) Mark(answer.targetPlayerID, isInvited: true);

        // No toasts for a batch of invitations. The list marks the invited players anyway.
        if (isDone && !answer.batch) FloatTips.FloatKey("ALLIANCE_INVATE_SUCCEED");
        EventMgr.FireEvent(TEventType.AllianceInvitePlayer, isDone, answer.targetPlayerID);
    }

    void Mark(long playerId, bool isInvited)
    {
        foreach (var player in Found.Concat(Recommended).Where(player => player.unifyInfo.ID == playerId))
            player.Invited = isInvited;
    }
}
