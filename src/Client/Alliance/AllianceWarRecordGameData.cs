namespace Game.Data;

/// <summary>The alliance's battles against players and for dragon nests, as of the last answer.</summary>
public sealed class AllianceWarRecordGameData : SessionIns<AllianceWarRecordGameData>
{
    bool hasRegistered;

    public List<PvpInfo> PvpRecordList { get; private set; } = [];
    public List<PvdInfo> PvdRecordList { get; private set; } = [];

    /// <summary>How many battles against players still go on.</summary>
    public int PvpGoOnRecordCount => PvpRecordList.Count(battle => battle.status == PvpStatusGoOn);

    public void ReqPvpInfo()
    {
        if (!hasRegistered) MessageMgr.RegisterMsg<PvpInfoAck>(this, OnPvpInfoAck, silentRefusal: true);
        hasRegistered = true;
        MessageMgr.Send(new PvpInfoReq());
    }

    /// <summary>The battles that still go on, the last one first.</summary>
    public List<CommonBattleItemData> GoingOn()
    {
        var withPlayers = PvpRecordList
            .Where(battle => battle.status == PvpStatusGoOn)
            .Select(battle => new CommonBattleItemData { pvpData = battle });
        var forNests = PvdRecordList
            .Where(battle => battle.status == PvpStatusGoOn)
            .Select(battle => new CommonBattleItemData { pvdData = battle });
        return [.. withPlayers.Concat(forNests).Order()];
    }

    public IEnumerable<BattleRecordItemData> Finished()
    {
        var withPlayers = PvpRecordList
            .Where(battle => battle.status == PvpStatusFinish)
            .Select(battle => new CommonBattleRecordItemData(battle));
        var forNests = PvdRecordList
            .Where(battle => battle.status == PvpStatusFinish)
            .Select(battle => new CommonBattleRecordItemData(battle));
        return withPlayers.Concat(forNests);
    }

    void OnPvpInfoAck(PvpInfoAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        PvpRecordList = answer.pi;
        PvdRecordList = answer.di;
        EventMgr.FireEvent(TEventType.PvpInfoAck);
    }
}
