using static cspb.CityWallFlagState;

namespace Logic;

/// <summary>The flags for the city's wall, and the places where they hang.</summary>
public sealed class LWallFlag : SessionIns<LWallFlag>
{
    public const int None = -1;

    List<CityWallFlag> flagInfoList = [];
    List<CityWallSlot> slotInfoList = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<GetAllCityWallFlagAck>(this, OnFlags);
        MessageMgr.RegisterMsg<GetCityWallSlotInfoAck>(this, answer => slotInfoList = answer.slots);
        MessageMgr.RegisterMsg<PutCityWallFlagAck>(this, OnFlagPlaced);
        MessageMgr.RegisterMsg<RemoveCityWallFlagAck>(this, OnFlagRemoved);
        MessageMgr.RegisterMsg<CityWallFlagNtf>(this, notice => SetState(notice.CfgID, notice.state));
        MessageMgr.RegisterMsg<CityWallSlotNtf>(this, notice => Hang(notice.SlotID, notice.CfgID));
        MessageMgr.Send(new GetAllCityWallFlagReq());
        MessageMgr.Send(new GetCityWallSlotInfoReq());
    }

    public static void PutFlagAtSlot(int slotId, int flag) => MessageMgr.Send(new PutCityWallFlagReq { cfgID = flag, slotID = slotId });

    public static void RemoveFlagFromSlot(int slotId) => MessageMgr.Send(new RemoveCityWallFlagReq { slotID = slotId });

    /// <summary>All flags, including locked ones.</summary>
    public List<CityWallFlag> GetFlagInfos() => flagInfoList;

    public List<CityWallSlot> GetSlotInfos() => slotInfoList;

    /// <summary>The flag's slot; <see cref="None"/> if it isn't in use.</summary>
    public int GetSlotFlagIn(int flag) => slotInfoList.Find(slot => slot.CfgID == flag)?.SlotID ?? None;

    /// <summary>The flag in a slot; <see cref="None"/> if the slot is empty.</summary>
    public int GetFlagInSlot(int slotId) => slotInfoList.Find(slot => slot.SlotID == slotId)?.CfgID ?? None;

    public bool HasUnlockFlag() => flagInfoList.Exists(flag => flag.State != CityWallFlagStateLocked);

    public int GetFirstUnusedFlag() => flagInfoList.Find(flag => flag.State == CityWallFlagStateUnused)?.CfgID ?? None;

    void OnFlags(GetAllCityWallFlagAck answer)
    {
        var locked = CH<CCityWallFlag>.RawList().Select(row => new CityWallFlag { CfgID = row.Id, State = CityWallFlagStateLocked });
        flagInfoList = [.. answer.flags.Concat(locked).DistinctBy(flag => flag.CfgID)];
    }

    void OnFlagPlaced(PutCityWallFlagAck answer)
    {
        if (answer is not { errCode: ErrCodeSuccess, slotState: { } change }) return;

        Hang(change.SlotID, change.CfgID);
        if (change.OldCfgID > 0) SetState(change.OldCfgID, change.OldFlagState);
        if (change.OldCfgID != change.CfgID) SetState(change.CfgID, change.FlagState);
        EventMgr.FireEvent(TEventType.OnPutCityWallFlag);
    }

    void OnFlagRemoved(RemoveCityWallFlagAck answer)
    {
        if (answer is not { errCode: ErrCodeSuccess, slotState: { } change }) return;

        SetState(change.OldCfgID, change.OldFlagState);
        Hang(change.SlotID, None);
    }

    /// <summary>Stores the state of a flag, which may be one that this client's tables lack.</summary>
    void SetState(int id, CityWallFlagState state)
    {
        var changed = flagInfoList.Find(flag => flag.CfgID == id);
        if (changed == null)
        {
            changed = new CityWallFlag { CfgID = id };
            flagInfoList.Add(changed);
        }

        changed.State = state;
        EventMgr.FireEvent(TEventType.CityWallFlagUpdated, changed);
    }

    void Hang(int slotId, int flag)
    {
        if (slotInfoList.Find(slot => slot.SlotID == slotId) is not { } changed) return;

        changed.CfgID = flag;
        EventMgr.FireEvent(TEventType.CityWallSlotUpdated, changed);
    }
}
