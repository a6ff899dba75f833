namespace Logic;

/// <summary>
/// The player's energy as it grows from one notice to the next, and what it pays for: the city's shield, and once its move.
/// </summary>
public sealed class LEnergyGauge : SessionIns<LEnergyGauge>
{
    EnergyGaugeDetail? gaugeDetail;

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, EnergyGaugeDetailUpdate, this);
        MessageMgr.RegisterMsg<TeleportCityAck>(this, answer => FireIfDone(answer.errCode, TEventType.CityTeleportAck));
        MessageMgr.RegisterMsg<ActiveShieldAck>(this, OnActiveShieldAck, silentRefusal: true);
        MessageMgr.RegisterMsg<UseShieldItemAck>(this, OnUseShieldItemAck, silentRefusal: true);
    }

    /// <summary>The value may grow beyond <see cref="MaxGaugeValue"/>: callers compare.</summary>
    public int CurrGaugeValue => gaugeDetail is { } gauge ? gauge.ValueAt(GameTime.Time) : 0;

    public int MaxGaugeValue => gaugeDetail?.maxValue ?? 0;

    /// <summary>In milliseconds; below 0 once the gauge is full.</summary>
    public long RecoverRemainTime => gaugeDetail is { } gauge ? gauge.finishTime - GameTime.Time : 0;

    /// <summary>A city moves for an item, never for energy: while it is being placed, no gauge holds enough.</summary>
    public int TeleportNeedGauge => gaugeDetail != null && CityTeleportManager.I.IsProcessing && MainCity != null ? int.MaxValue : 0;

    /// <summary>In milliseconds; 0 without a shield.</summary>
    public long ShieldRemainTime => ShieldRemainEndTime > 0 ? ShieldRemainEndTime - GameTime.Time : 0;

    public long ShieldRemainEndTime => Math.Max(0, MainCity?.onShield ?? 0);

    /// <summary>How long the whole shield lasts, in milliseconds.</summary>
    public long ShieldTotalTime => Math.Max(0, MainCity?.shieldTime ?? 0);

    /// <summary>How long the shields last that energy pays for, in milliseconds. The shortest comes first.</summary>
    public IEnumerable<int> ShieldConfigTimes => TableSet.Current.EnergyShields.Select(shield => shield.Time);

    static MapCityInfo? MainCity => LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID)?.PlayerCity;

    /// <summary>The price of one of <see cref="ShieldConfigTimes"/>.</summary>
    public int GetShieldCostGauge(int shieldDuration) =>
        TableSet.Current.EnergyShields.First(shield => shield.Time == shieldDuration).Energy;

    public void ActivateShield(int durationTime) =>
        MessageMgr.SendOnce(new ActiveShieldReq { energyUsage = GetShieldCostGauge(durationTime) });

    /// <summary>Moves the city to where the player has put its copy.</summary>
    public void TeleportCity(TeleportType type)
    {
        var placing = CityTeleportManager.I;
        if (!placing.IsProcessing) return;

        var place = placing.TeleportPos;
        MessageMgr.Send(new TeleportCityReq
        {
            pos = new PositionInfo { position = new Coord { X = (int)place.X * 1000, Z = (int)place.Z * 1000 } },
            type = type,
        });
        placing.FinishTeleport();
    }

    void EnergyGaugeDetailUpdate()
    {
        if (PlayerAssetsMgr.I.GetEnergyRestore() is not { } energy) return;

        gaugeDetail = new EnergyGaugeDetail(energy);
        EventMgr.FireEvent(TEventType.EnergyGaugeUpdate);
    }

    /// <summary>Shows a toast for every refusal, since those that only shields meet bring none by themselves.</summary>
    static void OnActiveShieldAck(ActiveShieldAck answer)
    {
        FireIfDone(answer.errCode, TEventType.ActiveShieldSucceed);
        if (answer.errCode != ErrCodeSuccess) FloatTips.FloatErrcodeMsg(answer.errCode);
    }

    static void OnUseShieldItemAck(UseShieldItemAck answer)
    {
        FireIfDone(answer.errCode, TEventType.ActiveShieldSucceed);
        UIHelper.PopTips(LocalizationMgr.Get(answer.errCode switch
        {
            ErrCodeSuccess => "Castle_Protection_Success",
            ErrCodeCheckThroneInRange => "LC_ErrCodeCheckThroneInRange",
            _ => "Castle_Protection_Fail",
        }));
    }

    static void FireIfDone(ErrCode result, [Fires] TEventType type)
    {
        if (result == ErrCodeSuccess) EventMgr.FireEvent(type);
    }

    sealed class EnergyGaugeDetail(Asset energy)
    {
        readonly int currentValue = (int)energy.val;

        /// <summary>Milliseconds for a point.</summary>
        readonly long speedMS = Math.Max(1, energy.grow.durationMs);

        public readonly int maxValue = (int)energy.grow.growMax;
        public readonly long finishTime = (energy.grow.growMax - energy.val) * energy.grow.durationMs + energy.grow.lastGrowTs;

        public int ValueAt(long now) => currentValue + (int)((now - energy.grow.lastGrowTs) / speedMS);
    }
}
