namespace Game.Data;

/// <summary>The bonuses that the alliance gives the player: shares as fractions of 1, all others as they are.</summary>
public sealed class AlliancePropGameData : SessionIns<AlliancePropGameData>
{
    Dictionary<int, double> values = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionPropNtf>(this, notice => UpdatePropInfo(notice.propMap));

        // What has changed while the player was cut off was told to nobody.
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, Ask, this);
        Ask();
    }

    public void UpdatePropInfo(Dictionary<int, double> bonuses)
    {
        values = bonuses;
        EventMgr.FireEvent(TEventType.AllianceBuffRefresh);
    }

    /// <summary>0 for a bonus that the alliance doesn't give.</summary>
    public double GetPropSpeedUp(int cardId) => CH<CBuffProperty>.I(cardId) != null ? values.GetValueOrDefault(cardId) : 0;

    /// <summary>The sum of all bonuses of a kind. Those without a sub-kind count for each.</summary>
    public double GetPropInfo(int propType, int type)
    {
        if (propType == 0 || !LSwitchMgr.I.IsFunctionOpen(SwitchConfig.BuffProperty_Tower)) return 0;

        return CH<CBuffProperty>.RawList()
            .Where(row => row.PropertyType == propType && (row.PropertyParam == 0 || row.PropertyParam == type))
            .Sum(row => GetPropSpeedUp(row.Id));
    }

    static void Ask() => MessageMgr.Send(new UnionPropReq());
}
