namespace Render;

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

    /// <summary>Shows or hides the effects at the castle, including those that stand beside it on the map.</summary>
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
