namespace Game.Data;

/// <summary>The alliance's battles against players and for dragon nests, as of the last answer.</summary>
public sealed class AllianceWarRecordGameData : SessionIns<AllianceWarRecordGameData>
{
    bool hasRegistered;

    public List<PvpInfo> PvpRecordList { get; private set; } = [];
    public List<PvdInfo> PvdRecordList { get; private set; } = [];

    /// <summary>Those against players that still go on.</summary>
    public int PvpGoOnRecordCount => PvpRecordList.Count(battle => battle.status == PvpStatus.PvpStatusGoOn);

    public void ReqPvpInfo()
    {
        if (!hasRegistered) MessageMgr.RegisterMsg<PvpInfoAck>(this, OnPvpInfoAck, silentRefusal: true);
        hasRegistered = true;
        MessageMgr.Send(new PvpInfoReq());
    }

    /// <summary>Of both kinds, the last one first.</summary>
    public List<object> Battles(PvpStatus status)
    {
        var players = PvpRecordList.Where(battle => battle.status == status).Select(battle => (battle.timestamp, Battle: (object)battle));
        var nests = PvdRecordList.Where(battle => battle.status == status).Select(battle => (battle.timestamp, Battle: (object)battle));
        return [.. players.Concat(nests).OrderByDescending(entry => entry.timestamp).Select(entry => entry.Battle)];
    }

    void OnPvpInfoAck(PvpInfoAck answer)
    {
        if (answer.err != ErrCode.ErrCodeSuccess) return;

        (PvpRecordList, PvdRecordList) = (answer.pi, answer.di);
        EventMgr.FireEvent(TEventType.PvpInfoAck);
    }
}
