namespace Render;

/// <summary>A building of a city as it stands on the map.</summary>
public abstract class RBuilding(EntityCity city, int cfgId) : ActorWrapper(city.Id, $"{city.Id}_{cfgId}")
{
    /// <summary>The kinds that stand on the map; the others are seen in the city only.</summary>
    public const int MainBuildingId = CfgBuildingId.BaseHall, WallId = CfgBuildingId.Wall;

    public int CfgId => cfgId;

    public EntityCity CityBelong => city;

    /// <summary>Effects at the building hang here.</summary>
    public SceneObject? AnchorEffect => Actor?.ActorNode;

    public override bool IsUseCache => true;
    public override bool IsAsyncLoad => false;

    protected EntityInfo? Info => city.EntityInfo;

    public override void Refresh()
    {
        Load();
        Position = city.Position;
    }
}

/// <summary>The castle with its houses. It grows with its level, and its roofs tell whose it is.</summary>
public sealed class RBuildingGuildhall : RBuilding
{
    const string CONSTRUCTION_ASSET_PATH = "Assets/q5/Res/Map/CityBuilding/Misc/BuildingConstructionEffect.template";

    /// <summary>At the castle's foot, and a little nearer to the camera, or it might be drawn behind it.</summary>
    static readonly Vector3 scaffoldPlace = new(0, -.12f, -.16f);

    /// <summary>Null for other players' cities, whose work isn't seen.</summary>
    readonly BuildingEffectMgr? buildingEffect;

    string shownModel = "";
    BuildingConstructionCtrl? buildingConstructionCtrl;

    public RBuildingGuildhall(EntityCity city) : base(city, MainBuildingId)
    {
        if (!city.IsPlayerSelfOwned) return;

        buildingEffect = new(this);
        EventMgr.RegisterEvent(TEventType.BuildingUpdate, RefreshBuildingUnderConstructionEffect, this);
    }

    public override string AssetPath => shownModel;

    public override void Refresh()
    {
        string model = ModelOf(Id);
        if (model == "") return;

        if (IsLoaded && model != shownModel) Actor!.ChangeDisplay(model);
        shownModel = model;
        base.Refresh();
        Actor!.Model.Alive?.FindBelow<OwnerPicture>(inactive: true)?.Show(MapOwner.Of(Info), MapOwner.DyeOf(Info));
        RefreshBuildingUnderConstructionEffect();
    }

    /// <summary>The template of a city as it looks now; "" for one without a picture.</summary>
    public static string ModelOf(long cityId) =>
        CH<CR8Model>.I(LMapEntityManager.I.GetEntityModule<LMapEntityPlayerCity>()?.GetDisplayKey(cityId) ?? 0)?.Str ?? "";

    /// <summary>Shows or hides the effects at the castle, also those that stand beside it on the map.</summary>
    public void ToggleBuildingEffect(bool shown)
    {
        if (shown)
            buildingEffect?.ShowAllInUseBEffect();
        else
            buildingEffect?.HideAllInUseBEffect();
    }

    protected override void OnDestroyed()
    {
        EventMgr.UnregisterEvent(this);
        buildingEffect?.Destroy();
    }

    /// <summary>Puts a scaffold round the castle while that grows, and lets one hear the hammers.</summary>
    void RefreshBuildingUnderConstructionEffect()
    {
        if (buildingEffect == null || AnchorEffect.Alive is not { } anchor) return;

        var building = LBuildingManager.I.GetSelfBuildingBaseByConfigId(CfgId).FirstOrDefault();
        bool grows = building is { IsBusy: true };
        if (grows == (buildingConstructionCtrl.Alive != null)) return;

        if (grows)
        {
            PutUpScaffold(anchor, building!.PosRect.Width);
            string dust = buildingEffect.ShowBuildingEffect(EffectConst.FORT_BUILD_EFFECT, lifeTime: 0);
            buildingEffect.AddTimeLineData(dust, new() { invockTime = 5, cycle = true, callBack = PlayHammer });
        }
        else
        {
            buildingConstructionCtrl.Alive?.DeInit();
            buildingConstructionCtrl = null;
            buildingEffect.HideBuildingEffect(EffectConst.FORT_BUILD_EFFECT);
        }
    }

    /// <param name="width">In cells.</param>
    void PutUpScaffold(SceneObject castle, int width)
    {
        buildingConstructionCtrl = ResourceMgr.LoadSceneObject(CONSTRUCTION_ASSET_PATH)!.Get<BuildingConstructionCtrl>();
        buildingConstructionCtrl.Init(castle.Transform, width, EntityCity.GridCellSize);
        buildingConstructionCtrl.Transform.LocalPosition = scaffoldPlace;
    }

    void PlayHammer()
    {
        if (CityBelong.IsSeen) GameAudio.PlayAudio(AudioID.BattlePrepareTroopsDrop, volume: .3f);
    }
}

/// <summary>
/// The ground within the wall. Here a shield stands over the city, and fires tell that it was beaten. The player also sees his wall burn.
/// </summary>
public sealed class RBuildingWall : RBuilding
{
    const string ShieldKey = "wall_shield";
    const string FireKey = "city_fire";
    const string BurningKey = "wall_burning";
    const string Entry = "BuildingWallEntry";

    /// <summary>The size of the shield for each unit of the radius that marches go around.</summary>
    const float SHIELD_EFFECT_SCALE_UNIT = .23333333f;

    bool isNear = true;
    bool wasOnFire;
    Effect? shield;

    public RBuildingWall(EntityCity city) : base(city, WallId)
    {
        if (!city.IsPlayerSelfOwned) return;

        EventMgr.RegisterEvent(TEventType.WallCombustionStateNtf, UpdateEffectBurning, this);
        EventMgr.RegisterEvent(TEventType.WallCityDefenseAck, UpdateEffectBurning, this);
    }

    public override string AssetPath => "Assets/q5/Res/Map/Building/WallCity/Wall_test.template";

    /// <summary>The owner has set up a shield, or the player may not attack a city of its level.</summary>
    bool IsShielded
    {
        get
        {
            if (Info?.PlayerCity is not { } town) return false;
            if (town.ShieldOpen) return true;

            return !CityBelong.IsPlayerSelfOwned && !LRecon.CanPorprotionScoutOrAttack(town.level);
        }
    }

    /// <summary>False for other players' walls, of which the server tells nothing.</summary>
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
        UpdateEffectShield();
        UpdateEffectBurning();
        RefreshFireEffect();
    }

    protected override void OnDestroyed()
    {
        EventMgr.UnregisterEvent(this);
        shield = null;
    }

    /// <summary>Fire is seen from near only.</summary>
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

    void UpdateEffectShield()
    {
        if (!IsShielded)
        {
            RemoveEffectByKey(ShieldKey, destroy: false);
            shield = null;
            return;
        }

        float scale = SHIELD_EFFECT_SCALE_UNIT * LMapEntityManager.I.GetBlockRadius(Info);
        shield ??= AddEffectById(EffectEnum.CityShield, 0, "", ShieldKey);
        shield?.LocalScale = new(scale);
    }

    void UpdateEffectBurning()
    {
        const float secondsToKindle = .5f;
        if (IsBurning)
            NTimer.CountDown(secondsToKindle, Kindle);
        else
            RemoveEffectByKey(BurningKey, destroy: false);

        void Kindle()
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
