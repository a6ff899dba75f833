using Skeln.Map;

namespace Render;

/// <summary>A building that can show its state: whether it is burning, under construction or repair, or protected by a shield.</summary>
public abstract class EntityBuilding(long id, int lastNearLod, int lastLod = int.MaxValue) : EntityWithSign(id, lastNearLod, lastLod)
{
    /// <summary>The effects that <see cref="EffectOf"/> can return.</summary>
    static readonly int[] stateEffects = [EffectConst.CITY_FIRE_EFFECT, EffectConst.FORT_BUILD_EFFECT, EffectConst.FORT_REPAIRING_EFFECT];

    readonly ActorWrapper effects = new(id, $"{id}-effects");

    /// <summary>The area that responds to taps. It is the same for all buildings, whatever their size.</summary>
    internal override TapArea Body => new(Width: 5, Height: 5, Feet: 1.5f);

    public override void OnLodChange(int lod, float cameraHeight)
    {
        base.OnLodChange(lod, cameraHeight);
        effects.SetActive(IsNearViewShown);
    }

    protected virtual bool IsShielded(EntityInfo info) => false;

    protected virtual float ShieldScale(int radius) => ActorWrapper.SHIELD_EFFECT_SCALE_UNIT * radius;

    /// <summary>Returns the id of the effect that shows the building's state, or 0.</summary>
    protected virtual int EffectOf(EntityInfo info) => 0;

    protected override void OnLoad()
    {
        base.OnLoad();
        effects.Load();
    }

    protected override void OnRefresh(EntityInfo info)
    {
        base.OnRefresh(info);
        effects.Position = info.Position;
        ShowEffect(EffectOf(info));
        effects.ShowShield(IsShielded(info) ? ShieldScale(LMapEntityManager.I.GetOccupyRadius(info)) : null);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        effects.Destroy();
    }

    void ShowEffect(int newEffect)
    {
        foreach (int effect in stateEffects)
        {
            if (effect == newEffect)
                effects.AddEffectById(effect, 0, "", $"{effect}");
            else
                effects.RemoveEffectByKey($"{effect}", destroy: false);
        }
    }
}

/// <summary>A building that an alliance has built on its territory.</summary>
public abstract class EntityTerritoryBuilding(long id) : EntityBuilding(id, lastNearLod: 3, lastLod: 8)
{
    internal override string NearModel => Building?.ModelPath ?? "";
    internal override string ClothColor => TerritoryUtils.GetClothColor(EntityInfo?.owner?.ID ?? 0);

    protected abstract ITerritoryBuilding? Building { get; }

    protected override int EffectOf(EntityInfo info) => Building?.state switch
    {
        FortStateBeAttacking => EffectConst.CITY_FIRE_EFFECT,
        FortStateBuilding => EffectConst.FORT_BUILD_EFFECT,
        FortStateRepairing => EffectConst.FORT_REPAIRING_EFFECT,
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

/// <summary>The central building of an area that alliances fight over. Its holder is protected for a while.</summary>
public sealed class EntityAllianceWarBuilding(long id) : EntityBuilding(id, lastNearLod: 6)
{
    internal override string NearModel => EntityInfo?.CentralCity?.ModelPath ?? "";
    internal override string FarModel => $"{Signs}Nest-{EntityInfo?.CentralCity?.Level ?? 1}.template";

    protected override bool HasFarWidget => EntityInfo?.CentralCity?.IsHeldOrTakenByUs == true;

    public override void OnLodChange(int lod, float cameraHeight) => base.OnLodChange(MapVisionTile.Debug ? 0 : lod, cameraHeight);

    /// <summary>Shows or hides the building, to debug <see cref="MapVisionTile"/>.</summary>
    public void SetVisable(bool shown) => Picture.Alive?.Active = shown;

    protected override void OnRefresh(EntityInfo info)
    {
        const float debugSize = 1.3f;
        base.OnRefresh(info);
        if (!IsNearViewShown) return;

        Picture.Alive?.Transform.LocalScale = new(MapVisionTile.Debug ? debugSize : 1);
        SetVisable(!MapVisionTile.Debug || MapVisionTile.IsInViewRange(info.Position));
    }

    protected override bool IsShielded(EntityInfo info) => info.CentralCity?.protectEndTs > GameTime.Time;

    protected override void OpenWindow(EntityInfo info) => PopupManager.I.ShowPanel<UIAllianceWarBuilding>(info.CentralCity);
}

public sealed class EntityAltarBuilding(long id) : EntityBuilding(id, lastNearLod: 6, lastLod: 8)
{
    internal override string NearModel => EntityInfo?.ClientAltar?.ModelPath ?? "";
    internal override string FarModel => EntityInfo?.ClientAltar?.IconPath is { Length: > 0 } icon ? $"{Signs}{icon}.template" : "";

    protected override void OpenWindow(EntityInfo info) =>
        PopupManager.I.ShowPanel<UIAltarBuilding>(new UIAltarBuildingData { entityId = Id });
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

    protected override bool IsShielded(EntityInfo info) => info.ThroneCity is { actStatus: not ThroneActStatusBattle };

    /// <summary>Leaves some space between the shield and the roofs.</summary>
    protected override float ShieldScale(int radius) => base.ShieldScale(radius) + .3f;

    protected override void OpenWindow(EntityInfo info) => PopupManager.I.ShowPanel<UIThroneWarBuilding>(info.ThroneCity);
}

/// <summary>One of the towers around the throne, which are only visible from close up.</summary>
public sealed class EntityThroneWarTower(long id) : EntityBuilding(id, lastNearLod: 3)
{
    internal override string NearModel => EntityInfo?.ThroneTower?.ModelPath ?? "";
    internal override string FarModel => "";

    protected override bool IsShielded(EntityInfo info) => info.ThroneTower is { status: not ThroneStatusContesting };

    /// <summary>The tower is narrow compared to its ground.</summary>
    protected override float ShieldScale(int radius) => base.ShieldScale(radius) / 2;

    protected override void OpenWindow(EntityInfo info) => UIHelper.PopTips(LocalizationMgr.Get("Social_Media_Activity_More"));
}
