namespace Logic;

/// <summary>
/// The player's energy as a gauge that can be read at any moment, and the times of the shield over the own city. From here the city also
/// moves, once its new place is chosen.
/// </summary>
public sealed class LEnergyGauge : SessionIns<LEnergyGauge>
{
    EnergyGaugeDetail? m_GaugeDetail;

    /// <summary>Grows beyond the most that is stored: whoever shows it compares the two.</summary>
    public int CurrGaugeValue => m_GaugeDetail is { } gauge ? gauge.currentValue + (int)((GameTime.Time - gauge.since) / (double)gauge.speedMS) : 0;

    public int MaxGaugeValue => m_GaugeDetail?.maxValue ?? 0;

    /// <summary>Milliseconds until the gauge is full; below 0 once it is.</summary>
    public long RecoverRemainTime => m_GaugeDetail is { } gauge ? gauge.finishTime - GameTime.Time : 0;

    /// <summary>More than there can be while the city is being moved: that is paid with items.</summary>
    public int TeleportNeedGauge => m_GaugeDetail != null && CityTeleportManager.I.IsProcessing && City != null ? int.MaxValue : 0;

    /// <summary>In milliseconds; 0 without a shield.</summary>
    public long ShieldRemainTime => City is { onShield: > 0 } city ? city.onShield - GameTime.Time : 0;

    /// <summary>In the server's milliseconds; 0 without a shield.</summary>
    public long ShieldRemainEndTime => Math.Max(0, City?.onShield ?? 0);

    /// <summary>How long the shield lasts from when it was put up or made longer.</summary>
    public long ShieldTotalTime => Math.Max(0, City?.shieldTime ?? 0);

    static MapCityInfo? City => LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID)?.PlayerCity;

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, EnergyGaugeDetailUpdate, this);
        MessageMgr.RegisterMsg<TeleportCityAck>(this, OnTeleportCityAck);
        MessageMgr.RegisterMsg<UseShieldItemAck>(this, OnUseShieldItemAck, silentRefusal: true);
    }

    /// <summary>Asks for the place over which the city floats, and ends the search for one.</summary>
    public void TeleportCity(TeleportType type)
    {
        var moving = CityTeleportManager.I;
        if (!moving.IsProcessing) return;

        const int thousandth = 1000;
        var place = moving.TeleportPos;
        var coord = new Coord { X = (int)place.X * thousandth, Z = (int)place.Z * thousandth };
        MessageMgr.Send(new TeleportCityReq { pos = new PositionInfo { position = coord }, type = type });
        moving.FinishTeleport();
    }

    static void OnTeleportCityAck(TeleportCityAck ack)
    {
        if (ack.errCode == ErrCode.ErrCodeSuccess) EventMgr.FireEvent(TEventType.CityTeleportAck);
    }

    static void OnUseShieldItemAck(UseShieldItemAck ack)
    {
        if (ack.errCode == ErrCode.ErrCodeSuccess) EventMgr.FireEvent(TEventType.ActiveShieldSucceed);
        FloatTips.FloatKey(ack.errCode switch
        {
            ErrCode.ErrCodeSuccess => "Castle_Protection_Success",
            ErrCode.ErrCodeCheckThroneInRange => "LC_ErrCodeCheckThroneInRange",
            _ => "Castle_Protection_Fail",
        });
    }

    void EnergyGaugeDetailUpdate()
    {
        if (PlayerAssetsMgr.I.GetEnergyRestore() is not { grow: { } growth } energy) return;

        long missing = growth.growMax - energy.val;
        m_GaugeDetail = new(
            (int)energy.val, (int)growth.growMax, growth.lastGrowTs, missing * growth.durationMs + growth.lastGrowTs, Math.Max(1, growth.durationMs));
        EventMgr.FireEvent(TEventType.EnergyGaugeUpdate);
    }

    /// <param name="since">When there was so much, in the server's milliseconds.</param>
    /// <param name="finishTime">When it is full.</param>
    /// <param name="speedMS">In which a point comes back.</param>
    sealed record EnergyGaugeDetail(int currentValue, int maxValue, long since, long finishTime, long speedMS);
}
