namespace Game.Data;

/// <summary>The player's bonuses of the kinds that only alliances give. For percentages, 1 stands for 100 %.</summary>
public sealed class AlliancePropGameData : SessionIns<AlliancePropGameData>
{
    Dictionary<int, double> values = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionPropNtf>(this, notice => UpdatePropInfo(notice.propMap));

        // Changes that were made while the player was disconnected haven't been announced.
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, Ask, this);
        Ask();
    }

    public void UpdatePropInfo(Dictionary<int, double> bonuses)
    {
        values = bonuses;
        EventMgr.FireEvent(TEventType.AllianceBuffRefresh);
    }

    /// <summary>0 if the alliance doesn't give this bonus.</summary>
    public double GetPropSpeedUp(int cardId) => CH<CBuffProperty>.I(cardId) != null ? values.GetValueOrDefault(cardId) : 0;

    /// <summary>Total of all bonuses of a type. Bonuses without a subtype apply to all subtypes.</summary>
    public double GetPropInfo(int propType, int type)
    {
        if (propType == 0 || !LSwitchMgr.I.IsFunctionOpen(SwitchConfig.BuffProperty_Tower)) return 0;

        return CH<CBuffProperty>.RawList()
            .Where(row => row.PropertyType == propType && (row.PropertyParam == 0 || row.PropertyParam == type))
            .Sum(row => GetPropSpeedUp(row.Id));
    }

    static void Ask() => MessageMgr.Send(new UnionPropReq());
}
