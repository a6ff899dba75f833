using ThroneWarGameData = Game.Data.ThroneWarGameData;

namespace Render;

/// <summary>
/// Something on the map that alliances build or fight over: itself from near, a sign from higher up. It shows whether it burns, is worked at, or
/// stands under a shield.
/// </summary>
/// <param name="lastNearLod">The highest level of the map at which the building itself is seen.</param>
/// <param name="lastLod">From higher up it isn't seen at all.</param>
public abstract class EntityBuilding(long id, int lastNearLod, int lastLod = int.MaxValue) : Entity(id)
{
    protected const string Signs = "Assets/q5/Res/Map/EntityLod/";

    const int Near = 0, Far = 1;
    const int ClickSound = 15220030;
    const string ShieldKey = "wall_shield";

    /// <summary>For each unit of the radius that the building takes.</summary>
    const float SHIELD_EFFECT_SCALE_UNIT = .23333333f;

    readonly EntityLodControl<EntityBuilding> lodControl = new();
    readonly ActorWrapper effects = new(id, $"{id}-effects");

    public override bool IsHitBy(Vector3 ground) => lodControl.CurrentState?.IsHitBy(ground) ?? false;

    public override void OnClick()
    {
        GameAudio.PlayAudio(ClickSound);
        RMap.LookAt(Position, () =>
        {
            // It may have gone while the camera flew.
            if (LMapEntityManager.I.GetEntityInfo(Id) is { } info) OpenWindow(info);
        });
    }

    public override void OnLodChange(int lod, float cameraHeight)
    {
        lodControl.ChangeToLod(lod > lastLod ? EntityLodControl<EntityBuilding>.Nothing : lod > lastNearLod ? Far : Near);
        effects.SetActive(lod <= lastNearLod);
    }

    /// <summary>"" for a building without a picture.</summary>
    internal abstract string NearModel { get; }

    /// <inheritdoc cref="NearModel"/>
    internal abstract string FarModel { get; }

    /// <summary>The colour of its cloth; null for a building that has none.</summary>
    internal virtual string? Cloth => null;

    protected virtual bool IsShielded(EntityInfo info) => false;

    /// <summary>The row of what is to be seen at the building, or 0.</summary>
    protected virtual int EffectOf(EntityInfo info) => 0;

    protected abstract void OpenWindow(EntityInfo info);

    protected override void OnLoad()
    {
        Position = EntityInfo?.Position ?? default;
        lodControl.AddLodState(Near, new EntityBuildingLod(this, isNear: true));
        lodControl.AddLodState(Far, new EntityBuildingLod(this, isNear: false));
        effects.Load();
        UIMapWidgets.Instance.AddWidget(this, isForce: EntityInfo?.CentralCity is { } city && (city.IsSlefAllianceOccupy || city.IsSelfAllianceOccupying));
    }

    protected override void OnRefresh(EntityInfo info)
    {
        Position = effects.Position = info.Position;
        lodControl.Refresh();
        ShowEffect(EffectOf(info));

        effects.RemoveEffectByKey(ShieldKey, destroy: false);
        if (IsShielded(info))
            effects.AddEffectById(EffectEnum.CityShield, 0, "", ShieldKey)?.LocalScale = new(SHIELD_EFFECT_SCALE_UNIT * LMapEntityManager.I.GetOccupyRadius(info));
    }

    protected override void OnDestroy()
    {
        UIMapWidgets.Instance.RemoveWidget(Id);
        lodControl.Destroy();
        effects.Destroy();
    }

    void ShowEffect(int wanted)
    {
        foreach (int effect in (ReadOnlySpan<int>)[EffectConst.CITY_FIRE_EFFECT, EffectConst.FORT_BUILD_EFFECT, EffectConst.FORT_REPAIRING_EFFECT])
        {
            if (effect == wanted)
                effects.AddEffectById(effect, 0, "", $"{effect}");
            else
                effects.RemoveEffectByKey($"{effect}", destroy: false);
        }
    }
}

sealed class EntityBuildingLod(EntityBuilding building, bool isNear) : EntityLodState<EntityBuilding>(building, isNear ? 0 : 1, isShowFilter: !isNear)
{
    /// <summary>Of the smallest buildings, so that a tap beside a larger one meets the ground.</summary>
    static readonly Vector2 size = new(5, 5);

    public override string AssetPath => isNear ? Owner.NearModel : Owner.FarModel;

    public override bool IsHitBy(Vector3 ground) => isNear ? Covers(ground, size, feet: 1.5f) : IsSignHitBy(ground);

    public override void Refresh()
    {
        base.Refresh();
        if (Owner.Cloth is { } cloth) Actor?.Model.Alive?.FindBelow<OwnerPicture>(inactive: true)?.Show(cloth);
    }

    protected override void OnLoaded() => Refresh();
}

/// <summary>What an alliance has built on its land.</summary>
public abstract class EntityTerritoryBuilding(long id) : EntityBuilding(id, lastNearLod: 3, lastLod: 8)
{
    internal override string NearModel => Building?.ModelPath ?? "";
    internal override string Cloth => TerritoryUtils.GetCloth(EntityInfo?.owner?.ID ?? 0);

    protected abstract ITerritoryBuilding? Building { get; }

    protected override int EffectOf(EntityInfo info) => Building?.state switch
    {
        FortState.FortStateBeAttacking => EffectConst.CITY_FIRE_EFFECT,
        FortState.FortStateBuilding => EffectConst.FORT_BUILD_EFFECT,
        FortState.FortStateRepairing => EffectConst.FORT_REPAIRING_EFFECT,
        _ => 0,
    };

    protected override void OpenWindow(EntityInfo info) =>
        PopupManager.I.ShowPanel<UIAllianceWarFortress>(new UIAllianceWarFortressData { entityId = Id });
}

public sealed class EntityAllianceFortress(long id) : EntityTerritoryBuilding(id)
{
    internal override string FarModel => $"{Signs}Fort-{Building?.Cfg?.Level ?? 1}.template";

    protected override ITerritoryBuilding? Building => EntityInfo?.FortressInfo;
}

public sealed class EntityAllianceFlag(long id) : EntityTerritoryBuilding(id)
{
    internal override string FarModel => $"{Signs}Flag-1.template";

    protected override ITerritoryBuilding? Building => EntityInfo?.FlagInfo;
}

/// <summary>The middle of a region. Who holds it is safe for a while.</summary>
public sealed class EntityAllianceWarBuilding(long id) : EntityBuilding(id, lastNearLod: 6)
{
    internal override string NearModel => EntityInfo?.CentralCity?.ModelPath ?? "";
    internal override string FarModel => $"{Signs}Nest-{EntityInfo?.CentralCity?.Level ?? 1}.template";

    protected override bool IsShielded(EntityInfo info) => info.CentralCity?.protectEndTs > GameTime.Time;

    protected override void OpenWindow(EntityInfo info) => PopupManager.I.ShowPanel<UIAllianceWarBuilding>(info.CentralCity);
}

public sealed class EntityAltarBuilding(long id) : EntityBuilding(id, lastNearLod: 6, lastLod: 8)
{
    internal override string NearModel => EntityInfo?.ClientAltar?.ModelPath ?? "";
    internal override string FarModel => EntityInfo?.ClientAltar?.IconPath is { Length: > 0 } icon ? $"{Signs}{icon}.template" : "";

    protected override void OpenWindow(EntityInfo info) => PopupManager.I.ShowPanel<UIAltarBuilding>(new UIAltarBuildingData { entityId = Id });
}

public sealed class EntityThroneWarBuilding(long id) : EntityBuilding(id, lastNearLod: 8)
{
    internal override string NearModel => EntityInfo?.ThroneCity?.ModelPath ?? "";
    internal override string FarModel => $"{Signs}LaunchPadLod-1.template";

    protected override void OnRefresh(EntityInfo info)
    {
        base.OnRefresh(info);
        if (info.ThroneCity is { } throne) ThroneWarGameData.I.UpdateThroneWarCityInfo(throne);
    }

    protected override bool IsShielded(EntityInfo info) => info.ThroneCity is { actStatus: not ThroneActStatus.ThroneActStatusBattle };

    protected override void OpenWindow(EntityInfo info) => PopupManager.I.ShowPanel<UIThroneWarBuilding>(info.ThroneCity);
}

/// <summary>From afar only its name tells of it.</summary>
public sealed class EntityThroneWarTower(long id) : EntityBuilding(id, lastNearLod: 3)
{
    internal override string NearModel => EntityInfo?.ThroneTower?.ModelPath ?? "";
    internal override string FarModel => "";

    protected override bool IsShielded(EntityInfo info) => info.ThroneTower is { status: not ThroneStatus.ThroneStatusContesting };

    protected override void OpenWindow(EntityInfo info) => UIHelper.PopTips(LocalizationMgr.Get("Social_Media_Activity_More"));
}
