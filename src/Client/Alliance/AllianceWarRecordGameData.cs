namespace Game.Data;

/// <summary>The alliance's battles against players and for the buildings of areas, as of the last answer.</summary>
public sealed class AllianceWarRecordGameData : SessionIns<AllianceWarRecordGameData>
{
    public List<PvpInfo> PvpRecordList { get; private set; } = [];
    public List<PvdInfo> PvdRecordList { get; private set; } = [];

    /// <summary>Number of ongoing battles against players.</summary>
    public int PvpGoOnRecordCount => PvpRecordList.Count(battle => battle.status == PvpStatusGoOn);

    public void ReqPvpInfo() => MessageMgr.Ask(new PvpInfoReq(), OnPvpInfoAck, silentRefusal: true);

    /// <summary>Ongoing battles, the latest first.</summary>
    public List<CommonBattleItemData> GetOngoingBattles() =>
    [
        .. SelectByStatus(
            PvpStatusGoOn,
            battle => new CommonBattleItemData { pvpData = battle },
            battle => new CommonBattleItemData { pvdData = battle }).Order(),
    ];

    public IEnumerable<BattleRecordItemData> GetFinishedBattles() =>
        SelectByStatus(PvpStatusFinish, battle => new CommonBattleRecordItemData(battle), battle => new CommonBattleRecordItemData(battle));

    IEnumerable<T> SelectByStatus<T>(PvpStatus status, Func<PvpInfo, T> ofPlayers, Func<PvdInfo, T> ofNest) =>
        PvpRecordList.Where(battle => battle.status == status).Select(ofPlayers)
            .Concat(PvdRecordList.Where(battle => battle.status == status).Select(ofNest));

    void OnPvpInfoAck(PvpInfoAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        PvpRecordList = answer.pi;
        PvdRecordList = answer.di;
        EventMgr.FireEvent(TEventType.PvpInfoAck);
    }
}
