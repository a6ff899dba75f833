namespace Game.Data;

/// <summary>The alliance's battles against players and for dragon nests, as of the last answer.</summary>
public sealed class AllianceWarRecordGameData : SessionIns<AllianceWarRecordGameData>
{
    bool hasRegistered;

    public List<PvpInfo> PvpRecordList { get; private set; } = [];
    public List<PvdInfo> PvdRecordList { get; private set; } = [];

    /// <summary>Those against players that still go on.</summary>
    public int PvpGoOnRecordCount => PvpRecordList.Count(battle => battle.status == PvpStatusGoOn);

    public void ReqPvpInfo()
    {
        if (!hasRegistered) MessageMgr.RegisterMsg<PvpInfoAck>(this, OnPvpInfoAck, silentRefusal: true);
        hasRegistered = true;
        MessageMgr.Send(new PvpInfoReq());
    }

    /// <summary>Those that still go on, the last one first.</summary>
    public List<CommonBattleItemData> GoingOn() =>
    [
        .. PvpRecordList.Where(battle => battle.status == PvpStatusGoOn)
        .Select(battle => new CommonBattleItemData { pvpData = battle })
            .Concat(PvdRecordList.Where(battle => battle.status == PvpStatusGoOn)
            .Select(battle => new CommonBattleItemData { pvdData = battle }))
            .Order(),
    ];

    public IEnumerable<BattleRecordItemData> Finished() =>
        PvpRecordList.Where(battle => battle.status == PvpStatusFinish).Select(battle => new CommonBattleRecordItemData(battle))
            .Concat(PvdRecordList.Where(battle => battle.status == PvpStatusFinish)
            .Select(battle => new CommonBattleRecordItemData(battle)));

    void OnPvpInfoAck(PvpInfoAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        PvpRecordList = answer.pi;
        PvdRecordList = answer.di;
        EventMgr.FireEvent(TEventType.PvpInfoAck);
    }
}
