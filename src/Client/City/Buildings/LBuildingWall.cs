using static Config.ConfigID;

namespace Logic;

/// <summary>
/// The wall of the player's city: its remaining defence, and whether it is burning. The local server doesn't support the rest: guards, and
/// repairing or extinguishing the wall from here.
/// </summary>
public sealed class LBuildingWall : LBuildingBase
{
    /// <summary>The defence, as it was at <see cref="timeStamp"/>.</summary>
    float defence;

    /// <summary>In milliseconds of server time.</summary>
    long timeStamp;

    public LBuildingWall(Building record) : base(record)
    {
        MessageMgr.RegisterMsg<CombustionStateNtf>(this, OnFireStateChanged);
        MessageMgr.RegisterMsg<CityDefenseNtf>(this, OnDefence);
        MessageMgr.RegisterMsg<CityDefenseAck>(this, OnState);
        MessageMgr.RegisterMsg<ExtinguishingAck>(this, OnExtinguished);
        MessageMgr.RegisterMsg<CityRepairAck>(this, OnRepaired);
        MessageMgr.RegisterMsg<GarrisonHeroNtf>(this, OnGuards);
        this.Forward<ChangeGarrisonHeroAck>(TEventType.WallChangeGarrisonHeroAck);
        MessageMgr.Send(new CityDefenseReq());
    }

    public enum EWallState { NORMAL, NEED_REPAIR, BURNING }

    public bool IsBurning { get; private set; }

    /// <summary>Always 0, since the local server doesn't send it.</summary>
    public long LastRepairTime { get; private set; }

    /// <summary>Rows of the heroes who guard the wall. Always 0, since the local server doesn't send any.</summary>
    public int MainGarrisonHeroCfgId { get; private set; }

    /// <inheritdoc cref="MainGarrisonHeroCfgId"/>
    public int DeputyGarrisonHeroCfgId { get; private set; }

    /// <summary>The current defence. A burning wall loses a point per interval.</summary>
    public float CityDefence
    {
        get
        {
            double interval = CH<CConstConfig>.I(Wall_Burning_PerPoint_Elapse_Time)?.Val ?? 0;
            if (!IsBurning || interval <= 0) return defence;

            double burnt = (GameTime.Time - timeStamp) / interval;
            return (float)Math.Max(0, defence - burnt);
        }
    }

    public float MaxDefenceValue => CityDefenseGameData.I.getMaxDefine();

    public EWallState WallState =>
        IsBurning ? EWallState.BURNING
        : CityDefence < MaxDefenceValue ? EWallState.NEED_REPAIR
        : EWallState.NORMAL;

    public static void Repair() => MessageMgr.Send(new CityRepairReq());

    public static void Extinguishing() => MessageMgr.Send(new ExtinguishingReq());

    /// <summary>In gold.</summary>
    public static int GetExtinguishingCost() =>
        CH<CConstConfig>.I(Wall_Extinguishing_Consume)?.Quintuple.FindLast(cost => cost.Id == VM_Gold)?.Val ?? 0;

    public override void Destroy() => MessageMgr.UnregisterMsg(this);

    void SetDefence(float points)
    {
        defence = points;
        timeStamp = GameTime.Time;
    }

    void OnState(CityDefenseAck answer)
    {
        SetDefence(answer.cityDefense);
        IsBurning = answer.isCombustion;
        LastRepairTime = answer.lastRepairTs;
        MainGarrisonHeroCfgId = answer.mainGarrisonHeroCfgID;
        DeputyGarrisonHeroCfgId = answer.deputyGarrisonHeroCfgID;
        EventMgr.FireEvent(TEventType.WallCityDefenseAck, answer);
    }

    void OnDefence(CityDefenseNtf notice)
    {
        SetDefence(notice.curValue);
        EventMgr.FireEvent(TEventType.WallCityDefenseNtf, notice);
    }

    void OnFireStateChanged(CombustionStateNtf notice)
    {
        SetDefence(CityDefence);
        IsBurning = notice.isCombustion;
        EventMgr.FireEvent(TEventType.WallCombustionStateNtf, notice);
    }

    void OnExtinguished(ExtinguishingAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        SetDefence(answer.cityDefense);
        IsBurning = false;
        EventMgr.FireEvent(TEventType.WallExtinguishingAck, answer);
    }

    void OnRepaired(CityRepairAck answer)
    {
        if (answer.errCode == ErrCodeSuccess)
        {
            SetDefence(answer.cityDefense);
            LastRepairTime = answer.lastRepairTs;
        }

        EventMgr.FireEvent(TEventType.WallCityRepairAck, answer);
    }

    void OnGuards(GarrisonHeroNtf notice)
    {
        foreach (var guards in notice.heros.Where(guards => guards.buildingID == Id))
        {
            MainGarrisonHeroCfgId = guards.mainHeroCfgID;
            DeputyGarrisonHeroCfgId = guards.deputyHeroCfgID;
            EventMgr.FireEvent(TEventType.WallGarrisonHeroNtf, guards);
        }
    }
}
