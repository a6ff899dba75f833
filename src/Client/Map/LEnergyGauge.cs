namespace Logic;

/// <summary>
/// The player's energy, which regenerates over time, and the city's shield, which costs energy or an item. Also sends the request to move
/// the city.
/// </summary>
public sealed class LEnergyGauge : SessionIns<LEnergyGauge>
{
    EnergyGaugeDetail? gaugeDetail;

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, EnergyGaugeDetailUpdate, this);
        MessageMgr.RegisterMsg<TeleportCityAck>(this, answer => FireIfSucceeded(answer.errCode, TEventType.CityTeleportAck));
        MessageMgr.RegisterMsg<ActiveShieldAck>(this, OnActiveShieldAck, silentRefusal: true);
        MessageMgr.RegisterMsg<UseShieldItemAck>(this, OnUseShieldItemAck, silentRefusal: true);
    }

    /// <summary>Can exceed <see cref="MaxGaugeValue"/>, so callers must limit it.</summary>
    public int CurrGaugeValue => gaugeDetail is { } gauge ? gauge.ValueAt(GameTime.Time) : 0;

    public int MaxGaugeValue => gaugeDetail?.maxValue ?? 0;

    /// <summary>Time until the gauge is full, in milliseconds; 0 or less if it is.</summary>
    public long RecoverRemainTime => gaugeDetail is { } gauge ? gauge.finishTime - GameTime.Time : 0;

    /// <summary>The city can't be moved with energy: while it is being placed, no amount is enough.</summary>
    public int TeleportNeedGauge => gaugeDetail != null && CityTeleportManager.I.IsProcessing && MainCity != null ? int.MaxValue : 0;

    /// <summary>In milliseconds; 0 or less without a shield.</summary>
    public long ShieldRemainTime => ShieldRemainEndTime > 0 ? ShieldRemainEndTime - GameTime.Time : 0;

    public long ShieldRemainEndTime => Math.Max(0, MainCity?.onShield ?? 0);

    /// <summary>How long the whole shield lasts, in milliseconds.</summary>
    public long ShieldTotalTime => Math.Max(0, MainCity?.shieldTime ?? 0);

    /// <summary>Durations of the shields that can be bought with energy, in milliseconds. Starts with the shortest.</summary>
    public IEnumerable<int> ShieldConfigTimes => TableSet.Current.EnergyShields.Select(shield => shield.Time);

    static MapCityInfo? MainCity => LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID)?.PlayerCity;

    /// <summary>The price of one of <see cref="ShieldConfigTimes"/>.</summary>
    public int GetShieldCostGauge(int shieldDuration) =>
        TableSet.Current.EnergyShields.First(shield => shield.Time == shieldDuration).Energy;

    public void ActivateShield(int durationTime) =>
        MessageMgr.SendOnce(new ActiveShieldReq { energyUsage = GetShieldCostGauge(durationTime) });

    /// <summary>Moves the city to the position that the player has chosen.</summary>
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

    static void OnActiveShieldAck(ActiveShieldAck answer)
    {
        FireIfSucceeded(answer.errCode, TEventType.ActiveShieldSucceed);
        if (answer.errCode != ErrCodeSuccess) FloatTips.FloatErrcodeMsg(answer.errCode);
    }

    static void OnUseShieldItemAck(UseShieldItemAck answer)
    {
        FireIfSucceeded(answer.errCode, TEventType.ActiveShieldSucceed);
        UIHelper.PopTips(LocalizationMgr.Get(answer.errCode switch
        {
            ErrCodeSuccess => "Castle_Protection_Success",
            ErrCodeCheckThroneInRange => "LC_ErrCodeCheckThroneInRange",
            _ => "Castle_Protection_Fail",
        }));
    }

    static void FireIfSucceeded(ErrCode result, [Fires] TEventType type)
    {
        if (result == ErrCodeSuccess) EventMgr.FireEvent(type);
    }

    sealed class EnergyGaugeDetail(Asset energy)
    {
        readonly int currentValue = (int)energy.val;

        /// <summary>Milliseconds per point of energy.</summary>
        readonly long speedMS = Math.Max(1, energy.grow.durationMs);

        public readonly int maxValue = (int)energy.grow.growMax;
        public readonly long finishTime = (energy.grow.growMax - energy.val) * energy.grow.durationMs + energy.grow.lastGrowTs;

        public int ValueAt(long now) => currentValue + (int)((now - energy.grow.lastGrowTs) / speedMS);
    }
}
