namespace Game.Data;

/// <summary>The troops of allies that help to defend the player's city, and the orders about troops that help others.</summary>
public sealed class ReinforceGameData : SessionIns<ReinforceGameData>
{
    readonly OrderedDictionary<long, RallyTroopDetail> reinforceList = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<CityReinforceNtf>(this, OnTroopsChanged);
        MessageMgr.RegisterMsg<CityReinforceDelNtf>(this, OnTroopLeft);
        MessageMgr.RegisterMsg<ReinforceInfoAck>(this, _ => EventMgr.FireEvent(TEventType.AllianceSupportQueueUpdate), silentRefusal: true);
        this.Forward<OtherReinforceInfoAck>(TEventType.SupportOtherInfo);
        MessageMgr.RegisterMsg<ReinforceRecordAck>(this, answer => EventMgr.FireEvent(TEventType.AllianceSupportRecordInfo, answer.record));
        DoReinforceInfoReq();
    }

    /// <summary>
    /// Requests all troops. The list is cleared first, since troops that left while the player was disconnected aren't reported.
    /// </summary>
    public void DoReinforceInfoReq()
    {
        reinforceList.Clear();
        MessageMgr.Send(new ReinforceInfoReq());
    }

    /// <summary>The allies' troops, without the player's own.</summary>
    public IReadOnlyList<RallyTroopDetail> GetReinforceList() => reinforceList.Values;

    /// <summary>
    /// Requests the troops that help defend another player's city. They arrive with <see cref="TEventType.SupportOtherInfo"/>.
    /// </summary>
    public void DoOtherReinforceInfoReq(long playerId) => MessageMgr.Send(new OtherReinforceInfoReq { otherPlayerID = playerId });

    /// <summary>Sends an ally's troop home.</summary>
    public void DoKickOutReinforceTroopReq(long troopId) => MessageMgr.SendOnce(new KickOutReinforceTroopReq { troopID = troopId });

    /// <summary>Brings the player's own troop home from another player's city.</summary>
    public void DoReinforceQuit(long cityId, long troopID) =>
        MessageMgr.SendOnce(new ReinforceQuitReq { troopID = troopID, cityID = cityId });

    public void DoReinforceRecordReq() => MessageMgr.Send(new ReinforceRecordReq());

    void OnTroopsChanged(CityReinforceNtf notice)
    {
        foreach (var troop in notice.troop.Where(troop => troop.ownerID != LPlayer.I.PlayerID))
            reinforceList[troop.troopID] = troop;
        EventMgr.FireEvent(TEventType.AllianceSupportQueueUpdate);
    }

    void OnTroopLeft(CityReinforceDelNtf notice)
    {
        reinforceList.Remove(notice.troopID);
        EventMgr.FireEvent(TEventType.AllianceSupportQueueUpdate);
    }
}
