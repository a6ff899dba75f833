namespace Render;

/// <summary>
/// The ground inside the wall. The city's shield is shown here, and fires while the city is damaged. Players can also see their own wall
/// burning.
/// </summary>
public sealed class RBuildingWall : RBuilding
{
    const string FireKey = "city_fire";
    const string BurningKey = "wall_burning";
    const string Entry = "BuildingWallEntry";

    bool isNear = true;
    bool wasOnFire;

    public RBuildingWall(EntityCity city) : base(city, WallId)
    {
        if (!city.IsPlayerSelfOwned) return;

        EventMgr.RegisterEvent(TEventType.WallCombustionStateNtf, UpdateEffectBurning, this);
        EventMgr.RegisterEvent(TEventType.WallCityDefenseAck, UpdateEffectBurning, this);
    }

    public override string AssetPath => "Assets/q5/Res/Map/Building/WallCity/Wall_test.template";

    /// <summary>
    /// Whether the city has an active shield, or the player isn't allowed to attack a city of this level. The limit on levels is currently
    /// switched off.
    /// </summary>
    bool IsShielded
    {
        get
        {
            if (Info?.PlayerCity is not { } town) return false;
            if (town.ShieldOpen) return true;

            return !CityBelong.IsPlayerSelfOwned && !LRecon.CanPorprotionScoutOrAttack(town.level);
        }
    }

    /// <summary>Always false for other players' walls, because the server doesn't send their state.</summary>
    bool IsBurning
    {
        get
        {
            if (!CityBelong.IsPlayerSelfOwned) return false;

            var wall = LBuildingManager.I.GetSelfBuildingBaseByConfigId(CfgId).FirstOrDefault();
            return wall is LBuildingWall { IsBusy: false, WallState: LBuildingWall.EWallState.BURNING };
        }
    }

    public override void Refresh()
    {
        base.Refresh();
        ShowShield(IsShielded ? SHIELD_EFFECT_SCALE_UNIT * LMapEntityManager.I.GetBlockRadius(Info) : null);
        UpdateEffectBurning();
        RefreshFireEffect();
    }

    protected override void OnDestroyed() => EventMgr.UnregisterEvent(this);

    /// <summary>The fire is only visible from close up.</summary>
    public void ShowFire(bool near)
    {
        if (isNear == near) return;

        isNear = near;
        RefreshFireEffect();
    }

    public void ShowExtinguishingEffect()
    {
        const float seconds = 3;
        AddEffectById(EffectEnum.WallExtinguishing, seconds, Entry, "wall_extinguishing");
    }

    void UpdateEffectBurning()
    {
        const float secondsToKindle = .5f;
        if (IsBurning)
            NTimer.CountDown(secondsToKindle, StartBurning);
        else
            RemoveEffectByKey(BurningKey, destroy: false);

        void StartBurning()
        {
            if (IsBurning) AddEffectById(EffectEnum.WallBurning, 0, Entry, BurningKey);
        }
    }

    void RefreshFireEffect()
    {
        bool isDamaged = Info?.PlayerCity is { armor: >= 0 } city && city.armor < MetaConfig.CastleDurabilityValue;
        bool isOnFire = isNear && isDamaged;
        if (isOnFire)
            AddEffectById(EffectConst.CITY_FIRE_EFFECT, 0, "", FireKey);
        else
            RemoveEffectByKey(FireKey, destroy: false);

        if (wasOnFire && isNear && !isDamaged) ShowExtinguishingEffect();
        wasOnFire = isOnFire;
    }
}
