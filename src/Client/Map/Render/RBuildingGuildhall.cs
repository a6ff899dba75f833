namespace Render;

/// <summary>The castle with its houses. It grows with its level, and the colour of its roofs shows the owner.</summary>
public sealed class RBuildingGuildhall : RBuilding
{
    const string CONSTRUCTION_ASSET_PATH = "Assets/q5/Res/Map/CityBuilding/Misc/BuildingConstructionEffect.template";

    /// <summary>At the foot of the castle and slightly closer to the camera. Otherwise the scaffold might be drawn behind it.</summary>
    static readonly Vector3 scaffoldPosition = new(0, -.12f, -.16f);

    /// <summary>Null for other players' cities, where construction isn't shown.</summary>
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
        Actor!.Model.Alive?.FindBelow<OwnerPicture>(inactive: true)?.Show(MapOwner.Of(Info), MapOwner.TintOf(Info));
        RefreshBuildingUnderConstructionEffect();
    }

    /// <summary>Returns the template for a city's current look, or "" if it has no picture.</summary>
    public static string ModelOf(long cityId) =>
        CH<CR8Model>.I(LMapEntityManager.I.GetEntityModule<LMapEntityPlayerCity>()?.GetDisplayKey(cityId) ?? 0)?.Str ?? "";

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

    /// <summary>Shows a scaffold around the castle and plays hammer sounds while it is being upgraded.</summary>
    void RefreshBuildingUnderConstructionEffect()
    {
        if (buildingEffect == null || AnchorEffect.Alive is not { } anchor) return;

        var building = LBuildingManager.I.GetSelfBuildingBaseByConfigId(CfgId).FirstOrDefault();
        bool grows = building is { IsBusy: true };
        if (grows == (buildingConstructionCtrl.Alive != null)) return;

        if (grows)
        {
            CreateScaffold(anchor, building!.PosRect.Width);
            string dust = buildingEffect.ShowBuildingEffect(EffectConst.FORT_BUILD_EFFECT, lifeTime: 0);
            buildingEffect.AddTimeLineData(dust, new() { invockTime = 5, cycle = true, callBack = PlayHammerSound });
        }
        else
        {
            buildingConstructionCtrl.Alive?.DeInit();
            buildingConstructionCtrl = null;
            buildingEffect.HideBuildingEffect(EffectConst.FORT_BUILD_EFFECT);
        }
    }

    /// <param name="width">In cells.</param>
    void CreateScaffold(SceneObject castle, int width)
    {
        buildingConstructionCtrl = ResourceMgr.LoadSceneObject(CONSTRUCTION_ASSET_PATH)!.Get<BuildingConstructionCtrl>();
        buildingConstructionCtrl.Init(castle.Transform, width, EntityCity.GridCellSize);
        buildingConstructionCtrl.Transform.LocalPosition = scaffoldPosition;
    }

    void PlayHammerSound()
    {
        if (CityBelong.IsInView) GameAudio.PlayAudio(AudioID.BattlePrepareTroopsDrop, volume: .3f);
    }
}
