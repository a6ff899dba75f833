namespace Logic;

/// <summary>The alliances that have invited the player, the oldest invitation first.</summary>
public sealed class LAllianceBeInvitedRecord : SessionIns<LAllianceBeInvitedRecord>
{
    public List<UnionInfo> Invitations { get; private set; } = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<PlayerBeUnionInvitedRecordAck>(this, ack =>
        {
            Invitations = [.. ack.result.OrderBy(alliance => alliance.TS)];
            EventMgr.FireEvent(TEventType.AllianceBeInvitedRecordList, Invitations);
        });
        MessageMgr.RegisterMsg<PlayerHandleUnionInviteAck>(this, ack =>
        {
            bool isDone = ack.errCode == ErrCodeSuccess;
            if (isDone && !ack.isAgree) Invitations.RemoveAll(alliance => alliance.ID == ack.unionID);
            EventMgr.FireEvent(TEventType.AllianceHandleInvite, isDone, ack.unionID, ack.isAgree);
        });
        MessageMgr.RegisterMsg<UnionInvitedNtf>(this, notice =>
        {
            EventMgr.FireEvent(TEventType.AllianceInvitedRecordChange, notice);
            LAllianceMgr.I.PlayerBeUnionInvitedRecordReq();
        });
    }

    public void PlayerHandleUnionInviteReq(long unionId, bool isAgree) =>
        MessageMgr.Send(new PlayerHandleUnionInviteReq { unionID = unionId, isAgree = isAgree });
}
