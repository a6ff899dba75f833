namespace Logic;

/// <summary>Alliances that the player has asked to join, the oldest request first.</summary>
public sealed class LAllianceApplyRecord : SessionIns<LAllianceApplyRecord>
{
    public List<UnionInfo> Requests { get; private set; } = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionApplyRecordAck>(this, ack =>
        {
            Requests = [.. ack.result.OrderBy(alliance => alliance.TS)];
            EventMgr.FireEvent(TEventType.AllianceApplyRecordList, Requests);
        });
        MessageMgr.RegisterMsg<UnionApplyResponseNtf>(this, OnUnionApplyResponseNtf);
    }

    public void UnionApplyRecordReq() => MessageMgr.Send(new UnionApplyRecordReq());

    static void OnUnionApplyResponseNtf(UnionApplyResponseNtf notice)
    {
        if (notice.isAgree)
        {
            EventMgr.FireEvent(TEventType.UnionApplySuccess);
            return;
        }

        LAllianceRecommend.I.RemoveApplication(notice.ID);
        EventMgr.FireEvent(TEventType.AllianceApplyRecordChange, notice.ID, notice.name);
        EventMgr.FireEvent(TEventType.UnionApplyFaild);
    }
}
